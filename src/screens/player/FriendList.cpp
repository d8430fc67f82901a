/*
 * Shows the player's relations as a sorted list of rows. Each update from FriendManager rebuilds
 * the list from scratch, and the sort texts of the rows put the friends first.
 */
#include "screens/player/FriendList.h"

#include "game/manager/FriendManager.h"
#include "screens/Root.h"
#include "screens/player/FriendPlayerContainer.h"
#include "screens/player/InviteRLFriendOverview.h"
#include "system/UI/XFixSortContainer.h"
#include "system/UI/XList.h"

namespace quellan {

void FriendList::setUp() {
    VeskScreen::setUp();
    disableTransitions();
    load("FriendList.xml");
    onClick("uiBtInviteFriend", [] { Root::addScreen(make<InviteRLFriendOverview>()); });
}

void FriendList::onLoadComplete() {
    VeskScreen::onLoadComplete();
    registerXEventListener(FriendManager::instance(), FriendManager::EVENT_FRIENDLIST_UPDATE, &FriendList::refresh);
    refresh();
}

void FriendList::refresh() {
    const auto& relations = FriendManager::instance().getFriends();
    setVisible("uiWarningImage", relations.empty());
    XList* list = findList("uiList");
    list->clearList(true);
    bool hasFriends = false;
    for (const auto& [playerId, state] : relations) {
        // Collected over all relations, so one confirmed friend is enough for the separator.
        hasFriends |= state == FriendStatus::CONFIRMED;
        if (state != FriendStatus::REMOVED) {
            list->addContainer(FriendPlayerContainer::create(this, Value{{"playerId", playerId}}));
        }
    }
    if (hasFriends) {
        list->addContainer(
            make<XFixSortContainer>(this, templateLayout("tSeperator"), FriendPlayerContainer::BETWEEN_GROUPS));
    }
    // Moves the separator, which was added last, between the groups: the rows sort as -1 or 1, and
    // it as 0.
    list->sort();
}

} // namespace quellan
