#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "system/events/XEventDispatcher.h"

namespace quellan {

/// What rows and panels show of a player, from one entry of a "player/short" answer.
class VCardPlayerData : public XEventDispatcher {
public:
    explicit VCardPlayerData(const Value& entry);

    int id() const { return mId; }
    const std::string& name() const { return mName; }
    /// 0 without a guild.
    int guildId() const { return mGuildId; }
    bool isMale() const { return mIsMale; }
    /// Up to five parts, each with `id` and `colors`. The avatar display fills in missing ones and stores them here.
    const Value& avatar() const { return mAvatar; }
    void setAvatar(Value avatar) { mAvatar = std::move(avatar); }
    int bestRank() const { return mBestRank; }
    /// Hourly revenues as the server sends them.
    const Value& profits() const { return mProfits; }

    /// In seconds from now: negative for the past.
    int lastOnline() const;
    bool online() const;

private:
    int mId;
    std::string mName;
    int mGuildId;
    bool mIsMale;
    Value mAvatar;
    int mBestRank;
    Value mProfits;
    int mOnlineTime;
    std::int64_t mMadeAt;
};

} // namespace quellan
