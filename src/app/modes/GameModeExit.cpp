/*
 * Ends a player's game in one pass and hands over to the start flow, all within onEnter, so the
 * mode is only a passage. Screens and tracking are closed and the logout is made while the
 * managers still stand; after that they are disposed of group by group. Disposal goes by type, so
 * a new singleton that holds a player's data has to be added to these lists, or it would outlive
 * the logout.
 */
#include "app/modes/GameModeExit.h"

#include "app/WorldArrival.h"
#include "app/modes/GameModeStartFlow.h"
#include "game/chat/ChatManager.h"
#include "game/data/TransporterReplacement.h"
#include "game/guild/GuildManager.h"
#include "game/habitat/HabitatManager.h"
#include "game/manager/ContainerManager.h"
#include "game/manager/FriendManager.h"
#include "game/manager/ServerEventManager.h"
#include "game/manager/TransporterManager.h"
#include "game/manager/VCardManager.h"
#include "game/newsfeed/NewsFeedManager.h"
#include "game/plugins/InventoryManager.h"
#include "game/profile/BonusManager.h"
#include "game/profile/ProfileManager.h"
#include "game/research/ResearchManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/world/World.h"
#include "game/world/entities/EntityManager.h"
#include "screens/Root.h"
#include "screens/habitat/HabitatRenderer.h"
#include "screens/map/UIMapContainer.h"
#include "screens/overlay/Gameoverlay.h"
#include "screens/research/ResearchRenderer.h"
#include "system/basic/DisposeExisting.h"
#include "system/dwh/TrackingManager.h"
#include "system/gamemode/GameModeManager.h"

namespace quellan {

void GameModeExit::onEnter() {
    Root& root = Root::instance();
    root.removeScreens();
    TrackingManager::instance().stopSession();
    // Stays off until GameModeLoad enters the map for the next login.
    root.setEnabled("uiBtLogoutButton", false);
    disposeExisting<Gameoverlay>();
    ProfileManager::instance().logout();

    disposeExisting<TransporterReplacement, TransporterManager, EntityManager, TutorialManager, HabitatManager>();
    disposeExisting<HabitatRenderer>();
    // WorldArrival has to go along with the world: its repeated check asks for World::instance().
    disposeExisting<ServerEventManager, UIMapContainer, WorldArrival, World>();
    disposeExisting<ContainerManager, GuildManager, FriendManager>();
    disposeExisting<VCardManager, BonusManager, InventoryManager, NewsFeedManager, ResearchManager>();
    disposeExisting<ResearchRenderer>();
    disposeExisting<ChatManager>();

    GameModeManager::instance().setGameMode(make<GameModeStartFlow>());
}

} // namespace quellan
