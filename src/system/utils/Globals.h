#pragma once

#include <string_view>
#include <utility>

#include "system/basic/BaseObject.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// Process-wide values by name: the launch parameters, the chosen server, the device profile, the lighting constants.
class Globals : public BaseObject, public Singleton<Globals> {
public:
    void setValue(std::string_view key, Value value) { mValues.set(key, std::move(value)); }

    /// The fallback only when the key is absent; a stored null is returned as it is.
    Value getValue(std::string_view key, const Value& fallback = nullptr) const {
        return mValues.has(key) ? mValues[key] : fallback;
    }

    /// Only the boolean true counts, so this is not for launch parameters, which are texts.
    bool getBool(std::string_view key, bool fallback = false) const { return getValue(key, fallback) == true; }

private:
    Value mValues;
};

} // namespace quellan
