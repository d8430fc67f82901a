#pragma once

#include <string_view>

#include "system/UI/PooledRow.h"

namespace quellan {

/// A guild's row in a ranking: place, emblem, name, points, level and members. A tap opens the guild's info.
class GuildContainer : public PooledRow<GuildContainer> {
public:
    explicit GuildContainer(XLibrary* context, std::string_view look = "tGuildContainer") : PooledRow(context, look) {}

    void setContainerData(const Value& entry);
    int guildId() const { return mGuildId; }

    void update() override;

private:
    void setGuildData(XEvent& event);
    /// The name gets the part of its line that the points leave.
    void fitName();

    int mGuildId = 0;
    bool mNameIsNew = false;
};

} // namespace quellan
