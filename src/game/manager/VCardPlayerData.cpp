#include "game/manager/VCardPlayerData.h"

#include "game/manager/VCardManager.h"
#include "system/utils/Utils.h"

namespace quellan {

VCardPlayerData::VCardPlayerData(const Value& entry)
    : mId(entry["id"].toInt()),
      mName(entry["name"].toText()),
      mGuildId(entry["guildId"].toInt()),
      mIsMale(entry["isMale"].truthy()),
      mAvatar(entry["avatar"]),
      mBestRank(entry["bestRank"].toInt()),
      mProfits(entry["profits"]),
      mOnlineTime(entry["onlineTime"].toInt()),
      mMadeAt(Utils::timer()) {}

int VCardPlayerData::lastOnline() const {
    return toInt(mOnlineTime - Utils::secondsSince(mMadeAt));
}

bool VCardPlayerData::online() const {
    return VCardManager::instance().isPlayerOnline(mId);
}

} // namespace quellan
