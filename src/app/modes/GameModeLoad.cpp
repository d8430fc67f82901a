/*
 * Leads from the login to the map, each step being started by the end of the one before. The
 * configuration comes first, as the later steps build on it; the event channel and the tutorial
 * then load together, followed by two batches of assets and the player's record. The state is
 * requested alongside the main batch, so its answer may come before or after the player's. Two
 * flags record the answers, and whichever comes second enters the map.
 */
#include "app/modes/GameModeLoad.h"

#include <string_view>
#include <utility>
#include <vector>

#include "app/modes/GameModeMap.h"
#include "app/modes/MainAssets.h"
#include "game/Notices.h"
#include "game/config/ConfigUtil.h"
#include "game/manager/ServerEventManager.h"
#include "game/manager/SessionControl.h"
#include "game/manager/StateManager.h"
#include "game/newsfeed/NewsFeedManager.h"
#include "game/plugins/InventoryManager.h"
#include "game/profile/ProfileManager.h"
#include "game/research/ResearchManager.h"
#include "game/tutorial/TutorialManager.h"
#include "screens/PopUp.h"
#include "screens/Root.h"
#include "screens/loading/Loading.h"
#include "screens/location/EconomyScreens.h"
#include "screens/overlay/Gameoverlay.h"
#include "screens/player/Avatar.h"
#include "screens/tutorial/TutorialScreens.h"
#include "support/Hook.h"
#include "system/app/BaseApp.h"
#include "system/dwh/TrackingManager.h"
#include "system/gamemode/GameModeManager.h"
#include "system/gfx/RenderManager.h"
#include "system/gfx/texture/TextureCube.h"
#include "system/load/BatchLoader.h"
#include "system/load/LoadingManager.h"
#include "system/load/ParallelTasks.h"
#include "system/network/CopyKeeper.h"
#include "system/network/ServerManager.h"
#include "system/sound/SoundManager.h"

namespace quellan {
namespace {

/// What the batches measure their progress against on a first start.
constexpr double MAIN_BATCH_BYTES = 1690278;
constexpr double SECOND_BATCH_BYTES = 169278;

// The id is how playSound finds the stream just created, so each loop needs one of its own.
void playLoop(std::string_view path, std::string_view id, std::string_view group) {
    SoundManager::instance().createStreamSound(path, id, group);
    SoundManager::instance().playSound(id, SoundManager::ENDLESS);
}

// The runner is not handed back, so the caller learns of the end only through onFinished. New
// tasks and singletons can be passed alike.
void runSideBySide(std::vector<Ref<Task>> tasks, Callback<> onFinished) {
    make<ParallelTasks>(std::move(tasks), std::move(onFinished))->startTask();
}

// The overlay is attached before the mode changes. The logout button comes last, so that a logout
// cannot be started from it before there is a map mode to leave.
void enterMap() {
    Root& root = Root::instance();
    root.findSafe("uiGameoverlay").addChild(&Gameoverlay::instance());
    GameModeManager::instance().setGameMode(make<GameModeMap>());
    root.setEnabled("uiBtLogoutButton", true);
}

} // namespace

void GameModeLoad::setUp() {
    GameMode::setUp();
    Loading::instance().showBlock(true);
}

void GameModeLoad::onEnter() {
    // Registered ahead of the first request, so that a refusal during any of the later steps is
    // noticed.
    registerXEventListener(ServerManager::instance(), ServerManager::UNAUTHORIZED, &GameModeLoad::onUnauthorized);
    EconomyScreens::instance();

    TutorialScreens::instance();
    runSideBySide({make<ConfigUtil>()}, {this, &GameModeLoad::onConfigTaskFinished});
}

void GameModeLoad::onConfigTaskFinished() {
    InventoryManager::instance().sortItemList();
    runSideBySide({&ServerEventManager::instance(), &TutorialManager::instance()},
                  {this, &GameModeLoad::onInitTasksFinished});
}

void GameModeLoad::onInitTasksFinished() {
    // The listener stands before init() asks, so the first answer cannot be missed. Further
    // updates do no harm, as onAnswer passes over repeats.
    registerXEventListener(StateManager::instance(), StateManager::UPDATE, [this] { onAnswer(mHasState); });
    StateManager::instance().init(); // It asks again until it gets an answer.

    const auto batch = make<BatchLoader>("main-load", MAIN_BATCH_BYTES);
    registerXEventListener(batch, Task::FINISHED_EVENT, &GameModeLoad::onLoadFinished);
    // This sky was loaded by the boot batch, so it need not wait for the batch that is about to
    // start.
    RenderManager::instance().setTexDefaultEnvMap(LoadingManager::instance().getTextureCube(MainAssets::BARREN_SKY));
    MainAssets::addLoaders(*batch);
    batch->startTask();
}

void GameModeLoad::onLoadFinished(XEvent& event) {
    event.target->dispose();
    // Has to wait for the main batch, since it writes into the meshes and takes regions from the
    // atlases which that batch has loaded.
    MainAssets::bindTextures();

    // For what depends on the main assets. There is nothing of the kind at present, so it finishes at once.
    const auto batch = make<BatchLoader>("subload", SECOND_BATCH_BYTES);
    registerXEventListener(batch, Task::FINISHED_EVENT, &GameModeLoad::onMeshAssetsLoadFinished);
    batch->startTask();
}

void GameModeLoad::onMeshAssetsLoadFinished(XEvent& event) {
    event.target->dispose();
    if (ResearchView* research = ResearchManager::instance().ownView()) {
        CopyKeeper::instance().follow([research] { research->updateData(); });
    }
    playLoop("sound/loop1.mp3", "opener", SoundManager::SOUND_GROUP_MUSIC);
    playLoop("sound/atmo_loop1.mp3", "atmo", SoundManager::SOUND_GROUP_DEFAULT);
    if (ProfileManager::instance().firstStart()) {
        TrackingManager::instance().trackEvent("account", "firstTime", "loading play music");
    }
    Avatar::init();
    NewsFeedManager::instance().init();
    fetchPlayer();
}

void GameModeLoad::fetchPlayer() {
    // Success sets the flag; failure calls this method again after the delay, with no limit on the
    // attempts.
    ProfileManager::instance().updateData(
        {this, [this] { onAnswer(mHasPlayer); }},
        {this, [this] { addDelay(ConfigUtil::RETRY_DELAY_MS, &GameModeLoad::fetchPlayer); }});
}

/// The session has ended since the login, as it does with its round. Asking again would never help.
void GameModeLoad::onUnauthorized() {
    // More than one request can be refused, but only one message is shown at a time: the weak
    // reference stays set while the pop-up exists.
    if (!mRefusal) {
        const auto quit = [] { Hook<SessionControl>::get().endSession(); };
        const auto popUp = registerObject(
            PopUp::createOkPopUp("SID_LOAD_FAILED", "SID_LOAD_FAILED_SESSION", {this, quit}, Notices::INFO_ICON));
        mRefusal = popUp;
        Root::instance().findSafe("uiRootLoading").addChild(popUp);
    }
}

void GameModeLoad::onAnswer(bool& arrived) {
    // The exchange returns the old value, so a repeated answer stops here. If the state comes
    // first, mHasPlayer is still false and nothing happens; the player's answer then finds both
    // set and enters the map. A later state update finds its flag already true, so the map is not
    // entered twice.
    if (!std::exchange(arrived, true) && mHasState && mHasPlayer) {
        enterMap();
    }
}

void GameModeLoad::onExit() {
    BaseApp::current().setKeepAwake(false);
    Root::instance().enableButtons();
}

} // namespace quellan
