/*
 * Runs the start of the application behind one screen. Setting up hides the game's layers and
 * loads the layout; only when that is complete are the background, planet and tips filled in and
 * the automatic login started. Each update then refreshes the percentage and turns the planet.
 * Disposal shows the game's layers again and frees the background.
 */
#include "screens/loading/Loading.h"

#include <algorithm>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "screens/PlanetScreen.h"
#include "screens/Root.h"
#include "screens/loading/AutoLogin.h"
#include "screens/loading/VeskMesh.h"
#include "system/UI/XRendererHook.h"
#include "system/clock/ClockManager.h"
#include "system/gamemode/GameModeManager.h"
#include "system/load/LoadingManager.h"
#include "system/locale/Loca.h"
#include "system/locale/LocalisationManager.h"
#include "system/math/PerspectiveCamera.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

// What counts as 100 percent. With 11.5 MB loaded since the base was taken, the display shows 25
// percent.
constexpr double EXPECTED_BYTES = 46 * 1024 * 1024;
constexpr double PLANET_DEGREES_PER_SECOND = 10;
constexpr V3D PLANET_EYE{2, 2, 2};
constexpr int MAX_TIPS = 9999;

std::string tipKey(int number) {
    return "SID_DYK_" + Utils::ndigits(number, 4);
}

// Tips are numbered from 1, and the first gap ends the count: with tips 1, 2, 3 and 5 present, the
// result is 3.
int countTips() {
    int count = 0;
    while (count < MAX_TIPS && LocalisationManager::instance().hasTranslation(tipKey(count + 1))) {
        ++count;
    }
    return count;
}

void showGameLayers(bool show) {
    if (Root* root = Root::existing()) {
        root->setVisible("uiUIBlock", show);
    }
}

} // namespace

void Loading::setUp() {
    VeskScreen::setUp();
    disableTransitions();
    showGameLayers(false);
    load("Loading.xml");
    GameModeManager::instance().setGameMode({});
    onClick("uiBtLeft", [this] { showNewHint(-1); });
    onClick("uiBtRight", [this] { showNewHint(1); });
}

void Loading::onLoadComplete() {
    VeskScreen::onLoadComplete();
    showBackground();
    showPlanet();
    // Taken before the login starts, so that the screen's own files do not count as progress.
    mProgressBase = LoadingManager::instance().totalBytes();
    mTipCount = countTips();
    // The index is still 0, so the random step is itself the first index: 0.5 with 20 tips gives
    // index 10, shown as tip 11.
    showNewHint(toInt(Utils::random() * mTipCount));
    registerObject(make<AutoLogin>())->start();
}

void Loading::onDispose() {
    showGameLayers(true);
    VeskScreen::onDispose();
    // The name is empty if the screen goes before its layout was complete; then no background was
    // loaded.
    if (LoadingManager* cache = LoadingManager::existing(); cache && !mBackground.empty()) {
        cache->disposeData(mBackground);
        cache->disposeTex(mBackground);
    }
}

void Loading::showBlock(bool show) {
    for (const std::string_view name : {"uiLoadingBlock", "uiImgTed", "uiVeskTypo"}) {
        setVisible(name, show);
    }
    if (show) {
        PlanetScreen::hidePlanets(*this);
        trackPageView();
    }
}

void Loading::update() {
    showProgress();
    if (VeskMesh* planet = VeskMesh::existing()) {
        planet->base().rotateUp(PLANET_DEGREES_PER_SECOND * ClockManager::instance().delta());
    }
    VeskScreen::update();
}

void Loading::showBackground() {
    mBackground = Utils::random() < 0.5 ? "compress/load01.atf" : "compress/load02.atf";
    setImage("uiImgLoadingBG", mBackground);
}

void Loading::showPlanet() {
    if (auto* hook = find<XRendererHook>("uiHook")) {
        const auto camera = std::make_shared<PerspectiveCamera>();
        camera->lookAt({}, PLANET_EYE);
        hook->setExtraRenderer(&VeskMesh::instance());
        hook->setCamera(camera);
    }
}

void Loading::showProgress() {
    const std::uint32_t loaded = LoadingManager::instance().totalBytes() - mProgressBase;
    // The total is only an estimate, so the result is capped at 100.
    setText("uiTxtLoading", Loca::percentage(std::min(100.0, 100.0 * loaded / EXPECTED_BYTES)));
}

void Loading::showNewHint(int step) {
    setVisible("uiTipBox", mTipCount > 0);
    if (mTipCount > 0) {
        // Adding the count keeps a step back from going negative: from index 0 of 20, a step of -1
        // gives 19 % 20 = 19, the last tip.
        mTipIndex = (mTipIndex + step + mTipCount) % mTipCount;
        setText("uiTxtHintTitle", translate("SID_TIPP", {mTipIndex + 1}));
        setText("uiTxtHint", tipKey(mTipIndex + 1));
    }
}

} // namespace quellan
