#pragma once

#include <string_view>
#include <utility>

#include "enums/Feature.h"
#include "support/Value.h"
#include "system/basic/Singleton.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

/// The game's configuration tables by name: the built-in "settings", and every table that the game server sends.
/// A table that was never stored reads as absent. References to tables last until the next `setData`.
class ConfigManager : public XEventDispatcher, public Singleton<ConfigManager> {
public:
    /// The balancing values, by section and key: `settings()["misc"]["lastEra"]`.
    static const Value& settings() { return data("settings"); }
    static const Value& data(std::string_view table) { return instance().getData(table); }

    const Value& getData(std::string_view table) const { return mTables[table]; }
    void setData(std::string_view table, Value value) { mTables.set(table, std::move(value)); }

    bool hasFeature(Feature feature) const;

protected:
    void setUp() override;

private:
    Value mTables;
};

} // namespace quellan
