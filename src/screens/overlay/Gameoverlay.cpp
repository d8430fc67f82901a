/*
 * Runs the display that lies over the game: it connects the buttons to screens, game modes and
 * camera, and adds the blocks at the edges once the layout has loaded. Each frame, update() brings
 * the controls into line with the current view, colours the money and turns the compass, while
 * tick() looks after the browser's title. State updates drive the endgame's look and open the
 * final rankings a single time. The system message is stored first and drawn when the ticker
 * exists, so it may be set before loading.
 */
#include "screens/overlay/Gameoverlay.h"

#include <fmt/core.h>

#include <cmath>
#include <string_view>
#include <utility>

#include "game/controller/CameraController.h"
#include "game/controller/Controller3D.h"
#include "game/habitat/HabitatManager.h"
#include "game/manager/StateManager.h"
#include "game/profile/ProfileManager.h"
#include "game/profile/ProfileSettings.h"
#include "game/tutorial/TutorialManager.h"
#include "screens/Root.h"
#include "screens/TextFitting.h"
#include "screens/info/Welcome.h"
#include "screens/mtx/IngameShop.h"
#include "screens/mtx/LostAndFound.h"
#include "screens/overlay/AvatarBlock.h"
#include "screens/overlay/BonusText.h"
#include "screens/overlay/Endgame.h"
#include "screens/overlay/GuildMotto.h"
#include "screens/overlay/LeftBlock.h"
#include "screens/overlay/RightBlock.h"
#include "screens/stats/Statistics.h"
#include "screens/tutorial/TED.h"
#include "system/UI/XUIManager.h"
#include "system/app/BaseApp.h"
#include "system/app/BrowserUtil.h"
#include "system/app/Stage.h"
#include "system/config/ConfigManager.h"
#include "system/gamemode/GameModeManager.h"
#include "system/math/MathUtil.h"

namespace quellan {

namespace {

constexpr double PHONE_TOP_SCALE = 1.3;
constexpr double COUNTERS_HEIGHT = 96;
constexpr double PLUS_TIME_GAP = 16;
/// They move inward with the block.
constexpr double LEFT_TABS_WIDTH = 264;
constexpr double ZOOM_STEP = 15;
/// How far the compass stands above the bottom edge: the habitat's and the research's controls need room.
constexpr double COMPASS_ON_MAP = -10;
constexpr double COMPASS_INDOORS = -220;
/// The cosine of the angle within which the view counts as facing north.
constexpr double FACING_NORTH = 0.99;
constexpr V3D ENDGAME_TINT{2, 1.1, 0.3};

// Compares with 4:3 by multiplying crosswise, which needs no division. Exactly 4:3 is not wide:
// 1280 by 960 gives 3840 on both sides.
bool isWideScreen() {
    return 3 * Stage::instance().width() > 4 * Stage::instance().height();
}

/// Whether the guide leaves room for the plus account's time beside the counters.
bool hasRoomBesideCounters() {
    // True from 3:2 upwards, the limit included: 1500 by 1000 gives 3000 on both sides.
    return 2 * Stage::instance().width() >= 3 * Stage::instance().height();
}

void openShop() {
    Root::addScreen(make<IngameShop>());
}

} // namespace

void Gameoverlay::setUp() {
    VeskScreen::setUp();
    load("Gameoverlay.xml");
    onClick("uiBtMoney", [] { Root::addScreen(make<Statistics>()); });
    onClick("uiBtLostAndFound", [] { Root::addScreen(make<LostAndFound>()); });
    onClick("uiBtShop", [] { openShop(); });
    onClick("uiBtPlusAccountBlock", [] { openShop(); });
    onClick("uiBtOpenMap", [] { gameModes().showMap(); });
    onClick("uiBtCloseHabitat", [] { gameModes().showMap(); });
    onClick("uiBtOpenHabitat", [] { gameModes().showHabitat(ProfileManager::instance().id()); });
    onClick("uiBtResearchMode", [] { gameModes().showResearch(); });
    // A negative step zooms in, a positive one out.
    onClick("uiBtZoomIn", [] { Controller3D::instance().deltaZoom(-ZOOM_STEP); });
    onClick("uiBtZoomOut", [] { Controller3D::instance().deltaZoom(ZOOM_STEP); });
    onClick("uiBtCompass", &Gameoverlay::resetView);
}

void Gameoverlay::onLoadComplete() {
    trackPageView();
    VeskScreen::onLoadComplete();
    setVisible("uiBtZoomIn", !smartPhone());
    setVisible("uiBtZoomOut", !smartPhone());
    setVisible("uiIconPlus", !ProfileManager::instance().kongregate());
    mCompass = find("uiBtCompass");
    registerXEventListener(XUIManager::instance(), XUIManager::RESIZE_EVENT, &Gameoverlay::onResize);
    registerXEventListener(GameModeManager::instance(), GameModeChangeEvent::CHANGE_EVENT,
                           &Gameoverlay::onGameModeChange);
    startCounters();
    // Draws a message that was set before the layout had loaded and could only be stored then.
    showSystemMessage();
    // A ticket that is due arrives as a pushed resource, and none being due is no failure to speak of.
    call("lottery/freeticket", Value::object(), {}, [] {});
    addBlocks();
    registerXEventListener(StateManager::instance(), StateManager::UPDATE, &Gameoverlay::updateEndgameDisplay);
    // The listener reports only later changes, so the present state is applied by hand. The same
    // goes for onResize() below.
    updateEndgameDisplay();
    ClockManager::instance().addTickObject(this);
    onResize();
    welcomeBack();
}

void Gameoverlay::addBlocks() {
    addChild(make<AvatarBlock>());
    mRightBlock = addChild(make<RightBlock>());
    mLeftBlock = addChild(make<LeftBlock>());
    addChild(make<GuildMotto>());
    addChild(&TED::instance());
}

void Gameoverlay::welcomeBack() {
    // The screen opens only if the welcome tutorial has been counted at least once, the player has
    // not switched it off, and the round has not ended. A setting that was never stored counts as
    // switched on.
    if (TutorialManager::instance().getTutorialCount(Tutorial::WELCOME) > 0 &&
        ProfileManager::instance().getSetting(ProfileSettings::SHOW_WELCOME, true).truthy() &&
        !StateManager::instance().ended()) {
        Root::addScreen(make<Welcome>());
    }
}

LeftBlock* Gameoverlay::leftBlock() const {
    return mLeftBlock;
}

double Gameoverlay::leftSide() {
    const Gameoverlay* overlay = existing();
    // The sum follows the block's position: at x = 0 the side takes 264, at x = 300 it takes 564.
    return overlay && overlay->mLeftBlock ? overlay->mLeftBlock->x() + LEFT_TABS_WIDTH : 0;
}

RightBlock* Gameoverlay::rightBlock() const {
    return mRightBlock;
}

void Gameoverlay::update() {
    // The controls change only after the arrival in the new view is over. Comparing with mControls
    // limits the work to real changes, and its initial NONE makes the first view get its controls
    // too.
    if (screenLoaded() && !gameModes().arriving() && mControls != gameModes().view()) {
        showControlsOf(gameModes().view());
    }
    updateMoneyColor();
    turnCompass();
    VeskScreen::update();
}

void Gameoverlay::tick() {
    // The title is written only while the application is inactive. With something to collect in
    // the player's own habitat the mark stands on both sides, as in "!Title!"; otherwise it is
    // empty.
    if (!BaseApp::current().active()) {
        const HabitatView& habitat = HabitatManager::instance().ownView();
        const std::string_view mark = habitat.collectableTP() || habitat.collectableMoney() ? "!" : "";
        BrowserUtil::instance().setBrowserTitle(fmt::format("{0}{1}{0}", mark, translate("SID_TITLE")));
    }
}

void Gameoverlay::onResize() {
    findSafe("uiTopCenterBlock").setScale(smartPhone() && isWideScreen() ? PHONE_TOP_SCALE : 1);
    // Below the counters, toasts cover it.
    XDisplayObject& plusTime = findSafe("uiImgSettlerAccountDuration");
    // Beside the counters, a width of 200 gives x = 216 and y = 8. Without that room it goes to x
    // = 0 and y = 104, just below them.
    plusTime.setX(hasRoomBesideCounters() ? plusTime.width() + PLUS_TIME_GAP : 0);
    plusTime.setY(hasRoomBesideCounters() ? PLUS_TIME_GAP / 2 : COUNTERS_HEIGHT + PLUS_TIME_GAP / 2);
}

void Gameoverlay::onGameModeChange() {
    // They stay in view until the scene is there, and show meanwhile that it is on its way.
    setEnabled("uiBtOpenHabitat", gameModes().view() != GameView::HABITAT);
    setEnabled("uiBtResearchMode", gameModes().view() != GameView::RESEARCH);
}

void Gameoverlay::showControlsOf(GameView view) {
    mControls = view;
    setVisible("uiModeHabitat", view == GameView::HABITAT);
    setVisible("uiModeMap", view == GameView::MAP);
    // The switch is hidden in any view other than map and habitat, research for example.
    setVisible("uiModeSwitch", view == GameView::MAP || view == GameView::HABITAT);
    setVisible("uiImgSettlerAccountDuration", view == GameView::MAP || isWideScreen());
    findSafe("uiCompass").setY(view == GameView::MAP ? COMPASS_ON_MAP : COMPASS_INDOORS);
}

void Gameoverlay::turnCompass() {
    if (CameraController* rig = gameModes().cameraController(); rig && mCompass) {
        // Uses the smoothed heading, so the needle turns along with the camera instead of jumping.
        // Only x and z count: a heading of x = 0, z = -1 has the angle -90 and gives a rotation of
        // 0, while x = 1, z = 0 gives 90.
        const V3D& heading = rig->smoothTargetBase().fw;
        mCompass->setRotation(MathUtil::DEG(std::atan2(heading.z, heading.x)) + 90);
    }
}

void Gameoverlay::resetView() {
    if (CameraController* rig = gameModes().cameraController()) {
        // Reads the target heading, not the smoothed one, so a click during a turn is judged by
        // where the camera will end up. For unit vectors, 0.99 allows about 8 degrees of
        // deviation. Within it the position is reset along with the zoom; outside it resetZoom()
        // is called instead.
        const bool facesNorth = dot(rig->targetBase().fw, CameraController::HOME_HEADING) > FACING_NORTH;
        facesNorth ? Controller3D::instance().resetPosZoom() : Controller3D::instance().resetZoom();
    }
}

void Gameoverlay::updateEndgameDisplay() {
    const StateManager& state = StateManager::instance();
    // The exchange stands last, so mEnded is set only when both other conditions hold. Later state
    // updates find it set and don't open the screen again.
    if (state.endgame() && state.ended() && !std::exchange(mEnded, true)) {
        Root::addScreen(make<Endgame>());
        findSafe("uiBtLostAndFound").setClickable(false);
        setVisible("uiBtShop", false);
    }
    setVisible("uiEndgame", state.endgame());
    // Called outside the endgame as well, because the same method also restores the normal
    // colours.
    setEndgameColor(find("uiDeco"));
    setEndgameColor(find("uiHeadline"));
    if (state.endgame()) {
        setTooltip("uiTxtMultiplyer",
                   translate("SID_TT_ENDGAME", {ConfigManager::settings()["misc"]["endgameLengthDays"]}));
        setText("uiTxtEndgameFactorMoney", bonusText(state.goodPriceFactor()));
        setText("uiTxtEndgameFactorResearch", bonusText(state.researchPointsFactor()));
    }
}

void Gameoverlay::setEndgameColor(XDisplayObject* element) {
    if (!element) {
        return;
    }
    const V3D tint = StateManager::instance().endgame() ? ENDGAME_TINT : V3D{1, 1, 1};
    element->setBlue(0);
    M3D& colors = element->requireColorMatrix();
    // The tint goes on the matrix diagonal, scaling each channel by itself: red by 2, green by
    // 1.1, blue by 0.3. Ones leave the channels as they are.
    colors.m11 = tint.x;
    colors.m22 = tint.y;
    colors.m33 = tint.z;
}

void Gameoverlay::setSystemMessage(std::string_view text) {
    const Gameoverlay* overlay = existing();
    // Without an overlay the text is compared with an empty one, so clearing a message that was
    // never set doesn't reach for the instance.
    if (text != (overlay ? overlay->mSystemMessage : "")) {
        instance().mSystemMessage = text;
        instance().showSystemMessage();
    }
}

void Gameoverlay::showSystemMessage() {
    // Before the layout has loaded there is no ticker; the text then waits in mSystemMessage for
    // onLoadComplete().
    if (XDisplayObject* ticker = find("uiTicker")) {
        // The old line goes first, so the ticker holds one message at most, and none when the text
        // is empty.
        ticker->removeChildren();
        if (!mSystemMessage.empty()) {
            ticker->addElement(*templateLayout("tTicker"))->setText("uiTxtSystemMessage", mSystemMessage);
            shortenToFit(ticker->findText("uiTxtSystemMessage"));
        }
    }
}

} // namespace quellan
