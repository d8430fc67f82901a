/*
 * Carries a game screen from opening to closing: setUp closes the earlier screens, enters this one
 * in the shared list and remembers the camera target, and close turns the camera back. The
 * layout's "fullscreen" flag, known only after loading, turns on the slow camera movement and, on
 * phones, hides the HUD. What was hidden is shown again by close, or by onDispose for a screen
 * that was never closed.
 */
#include "screens/VeskScreen.h"

#include <string>
#include <string_view>

#include "game/Notices.h"
#include "game/utils/GoodUtils.h"
#include "screens/CloseableScreens.h"
#include "screens/Help.h"
#include "support/Numbered.h"
#include "support/Text.h"
#include "system/UI/XButton.h"
#include "system/UI/XUIManager.h"
#include "system/clock/ClockManager.h"
#include "system/hardware/Device.h"
#include "system/locale/Loca.h"

namespace quellan {

namespace {

constexpr double CAMERA_DEGREES_PER_SECOND = 2;

// "screens::Root" gives "Root". Without a colon, rfind returns npos, which plus 1 wraps to 0, so
// the whole name is kept.
std::string_view withoutPackage(std::string_view className) {
    return className.substr(className.rfind(':') + 1);
}

} // namespace

VeskScreen::VeskScreen(ScreenTraits traits) : XScreen(traits.singleton), mTraits(traits) {}

void VeskScreen::setUp() {
    // Kept from the opening on, so that cameraTarget asks for the same view even if the game
    // changes its view meanwhile.
    mView = gameModes().view();
    // This has to come before setCloseable, or the new screen would already be in the list and
    // close itself.
    if (mTraits.closeScreens) {
        closeScreens();
    }
    setCloseable(mTraits.closeable);
    XScreen::setUp();
    onClick("uiBtHelp", &VeskScreen::openHelp);
    if (const Base3D* target = cameraTarget()) {
        mInitialCameraTarget = *target; // The screens that have just been closed have turned it back.
    }
}

void VeskScreen::closeScreens() {
    CloseableScreens::instance().oldestFirst.forEachReversed([](VeskScreen& screen) { screen.close(); });
}

void VeskScreen::setCloseable(bool closeable) {
    auto& screens = CloseableScreens::instance().oldestFirst;
    if (!closeable) {
        // May be called repeatedly: the check below keeps a screen from being listed twice.
        screens.remove(this);
    } else if (!screens.contains(this)) {
        screens.add(this);
    }
}

void VeskScreen::onFailDefault(NetRequest& request) {
    Notices::requestFailed(request);
}

RequestCallback VeskScreen::defaultFailureCallback() {
    return Notices::failureToast();
}

void VeskScreen::setGoodGroup(XImage* image, GoodGroupType group) {
    if (image) {
        image->setImage(GoodUtils::getGroupIcon(group));
        image->setTooltip(numbered("SID_TT_TRANSPORTER_TYPE", enumValue(group)));
    }
}

void VeskScreen::setMTXButton(XButton* button, double costs) {
    if (button) {
        button->setText("uiMTXAmount", Loca::number(costs));
    }
}

void VeskScreen::onLoadComplete() {
    mFullscreen = data()["fullscreen"].truthy();
    if (mFullscreen && smartPhone()) {
        superSizeScreen();
        showHud(false);
    }
    XScreen::onLoadComplete();
}

void VeskScreen::openHelp(const XButton& button) {
    // The button's own "help" entry goes before the key made from the class name.
    const std::string key = button.data()["help"].toText("SID_HELP_" + toUpperCase(withoutPackage(className())));
    addChild(make<Help>("SID_HELP", key, mHelpParams));
}

void VeskScreen::update() {
    // A closed screen no longer turns the camera, or it would spoil the heading that close has
    // just given back.
    if (Base3D* target = mFullscreen && !isClosed() ? cameraTarget() : nullptr) {
        target->rotateUp(CAMERA_DEGREES_PER_SECOND * ClockManager::instance().delta());
    }
    XScreen::update();
}

void VeskScreen::close() {
    XScreen::close();
    if (!mFullscreen) {
        return;
    }
    if (Base3D* target = mResetView ? cameraTarget() : nullptr) {
        // Taking over the present position first means that only the heading is reset, and the
        // camera does not jump back to where it was at opening.
        mInitialCameraTarget.pos = target->pos;
        *target = mInitialCameraTarget;
    }
    if (smartPhone()) {
        showHud(true);
    }
}

void VeskScreen::showHud(bool shown) {
    XUIManager::instance().setVisible("uiGameoverlay", shown);
    XUIManager::instance().setVisible("uiSystemBar", shown);
}

void VeskScreen::onDispose() {
    // The singletons may go before this screen does, so their existence is checked before anything
    // uses them.
    if (mFullscreen && !isClosed() && XUIManager::existing() && Device::existing() && smartPhone()) {
        showHud(true); // It goes with its owner, without having been closed.
    }
    XScreen::onDispose();
}

} // namespace quellan
