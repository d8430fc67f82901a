/*
 * Adds three buttons to the player row, and colours and sorts it by whether the player is a
 * friend.
 */
#include "screens/player/FriendPlayerContainer.h"

#include <string>
#include <string_view>

#include "game/chat/ChatManager.h"
#include "game/manager/FriendManager.h"
#include "game/manager/TransporterManager.h"
#include "game/profile/ProfileManager.h"
#include "screens/GameModes.h"

namespace quellan {

void FriendPlayerContainer::setUp() {
    PlayerContainer::setUp();
    onClick("uiBtChat",
            [this] { ChatManager::instance().createPrivateChat(ProfileManager::instance().id(), playerId()); });
    onClick("uiBtWatchHabitat", [this] { gameModes().showHabitat(playerId()); });
    onClick("uiBtWatchTransporter", [this] { TransporterManager::instance().createView(playerId()); });
}

void FriendPlayerContainer::setContainerData(const Value& entry) {
    // First, since it sets the player id that isFriend asks about; a reused row would otherwise
    // still hold the last one.
    PlayerContainer::setContainerData(entry);
    for (const std::string_view part : {"uiBtPlayer", "uiPlayer"}) {
        findSafe(part).applyTemplate(isFriend() ? "tNormalColor" : "tGray");
    }
}

std::string FriendPlayerContainer::getSortValue(std::string_view /*tag*/) const {
    // These lie on both sides of BETWEEN_GROUPS: "-1" comes before "0", and "1" after it.
    return isFriend() ? "-1" : "1";
}

bool FriendPlayerContainer::isFriend() const {
    return FriendManager::instance().isFriend(playerId());
}

} // namespace quellan
