/*
 * Takes a screen from loading to disposal. `load` fetches the layout, `readScreen` has its
 * libraries read, and `readScreenPart` then builds the elements. The screen stays undrawn until
 * `appear` finds its arrival over and starts the opening animation, and `close` plays the closing
 * one before handing the screen to the dispose manager. Meanwhile `update` blends between named
 * states by the clock. A registry shared by all screens knows the newest one of each class and
 * passes on failures and disposals to listeners.
 */
#include "system/UI/XScreen.h"

#include <algorithm>
#include <cmath>
#include <exception>
#include <typeindex>
#include <unordered_map>
#include <utility>

#include "system/UI/XButton.h"
#include "system/UI/XTextInput.h"
#include "system/UI/XUIManager.h"
#include "system/UI/animation/XFadeInAnimation.h"
#include "system/UI/animation/XFadeOutAnimation.h"
#include "system/UI/layout/AttribValue.h"
#include "system/UI/layout/LayoutFile.h"
#include "system/clock/DisposeManager.h"
#include "system/dwh/TrackingManager.h"
#include "system/hardware/Device.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

constexpr std::string_view BLOCKER = R"(
    <image name="uiClickBlocker" width="20000" height="20000" halign="center" valign="center">
        <image image="compress/blue_grid.atf" width="100%" height="100%" texScaleX="1" texScaleY="2500" alpha="0.7"/>
        <image image="black_box" width="100%" height="100%" alpha="0.3"/>
    </image>)";

class ScreenRegistry : public XEventDispatcher, public Singleton<ScreenRegistry> {
public:
    // Weak, so that an entry does not keep its screen alive.
    std::unordered_map<std::type_index, Weak<XScreen>> newest;
};

template <class Animation>
Ref<XAnimation> makeTransition() {
    return make<Animation>();
}

} // namespace

XScreen::XScreen(bool singleton)
    : mDefaultInTransitionClass(makeTransition<XFadeInAnimation>),
      mDefaultOutTransitionClass(makeTransition<XFadeOutAnimation>),
      mSingleton(singleton) {}

// The class is looked up here and not in the constructor, where `typeid(*this)` would still name
// XScreen. Without `mSingleton` the former screen stays open, but `newestOf` no longer finds it.
void XScreen::setUp() {
    // Registered before the former screen goes, so that its class counts as open throughout.
    XScreen* former = std::exchange(ScreenRegistry::instance().newest[typeid(*this)], this);
    if (former && mSingleton) {
        former->dispose();
    }
    setContext(this);
    setClickable(false);
    XLibrary::setUp();
}

XScreen* XScreen::newestOf(const std::type_info& type) {
    XScreen* screen = ScreenRegistry::instance().newest[type];
    return screen && screen->valid() ? screen : nullptr;
}

XEventDispatcher& XScreen::staticDispatcher() {
    return ScreenRegistry::instance();
}

void XScreen::load(std::string_view file) {
    invalidate();
    // Marks the screen as arriving from the request on, so nothing of it is drawn while the layout
    // is fetched.
    mArrival.emplace();
    fetchLayout(file);
}

void XScreen::readScreen(const LayoutFile& layout) {
    mArrival.emplace(); // Layouts can be read without `load`, too.
    mXMLData = layout.screen;
    readLibXML(layout, {this, &XScreen::readScreenPart});
}

void XScreen::readScreenPart() {
    if (mClosed) {
        return; // It goes at the end of the frame.
    }
    try {
        // Taking the tag out of the member ensures that it is read only once.
        if (const LayoutRef tag = std::exchange(mXMLData, nullptr)) {
            readXML(*tag);
        }
    } catch (const std::exception& error) {
        // Elements read before the error are removed, so no half-built screen remains.
        removeChildren();
        fail(error.what());
        return;
    }
    invalidate();
    try {
        onLoadComplete();
    } catch (...) {
        mArrival.reset(); // Shown as far as it is filled, it can be closed. Unseen, it would keep all taps.
        throw;
    }
    appear();
}

void XScreen::appear() {
    // Loading may have disposed the screen. If the arrival is not over yet, `update` tries again
    // each frame.
    if (!valid() || !mArrival->isOver(*this)) {
        return;
    }
    mArrival.reset();
    onArrival();
    if (mDefaultInTransitionClass) {
        playOnce(mDefaultInTransitionClass(), &XScreen::onInAnimationComplete);
    } else {
        // Without an animation the completion is still reported, so code that waits for it runs
        // either way.
        onInAnimationComplete();
    }
}

void XScreen::fail(std::string_view reason) {
    unblock(); // There will be no button with which to close the screen.
    XLibrary::fail(reason);
    mArrival.reset();
    staticDispatcher().dispatchSimpleXEvent(XLIBRARY_FAILED, this);
}

void XScreen::onLoadComplete() {
    // Sent first, so a listener can still set the start state or the scale that are read below.
    dispatchSimpleXEvent(SCREEN_LOADED);
    if (!mScreenStartState.empty()) {
        translateScreenState(mScreenStartState);
    }
    // NaN means that no such scale was set.
    if (!std::isnan(mSmartScale) && smartPhone()) {
        setScale(mSmartScale);
    }
    mScreenLoaded = true;
}

void XScreen::translateScreenState(std::string_view state) {
    if (state != mScreenState) {
        // The former target becomes the start of the new transition, even if it had not been
        // reached yet.
        mScreenLastState = std::exchange(mScreenState, std::string(state));
        mScreenTransitionTime = Utils::timer() + mScreenTransitionDuration;
    }
}

void XScreen::forceScreenState(std::string_view state) {
    // A transition still under way would otherwise overwrite the forced state at the next update.
    mScreenTransitionTime.reset();
    mScreenState = state;
    forceState(state);
}

bool XScreen::inTransition() const {
    return arriving() || mScreenTransitionTime || hasAnimation<XFadeInAnimation>() || hasAnimation<XFadeOutAnimation>();
}

void XScreen::update() {
    if (mScreenLoaded && arriving()) {
        appear(); // Before the update of what it holds, so that screens within it appear in the same frame.
    }
    if (mScreenLoaded && mScreenTransitionTime) {
        stepScreenState();
    }
    XLibrary::update();
}

void XScreen::stepScreenState() {
    const double remaining = static_cast<double>(*mScreenTransitionTime - Utils::timer());
    // With a duration of 400 and 100 remaining, t is 0.75. Once time is up t is exactly 1, which
    // the test below relies on. The lower limit of 1 prevents a division by zero.
    const double t = remaining <= 0 ? 1 : 1 - remaining / std::max(mScreenTransitionDuration, 1);
    // t is negative when the duration was shortened midway: 300 remaining of 200 gives -0.5, and
    // the blend waits.
    if (t >= 0) {
        lerpState(mScreenLastState, mScreenState, t);
    }
    if (t == 1) {
        // Cleared before the callback, so that the callback can start another transition.
        mScreenTransitionTime.reset();
        onScreenTransititonFinished();
    }
}

void XScreen::draw() {
    if (!arriving()) {
        XLibrary::draw();
    }
}

void XScreen::close() {
    // The exchange comes first, so a second call finds the flag set and sends no second event.
    if (std::exchange(mClosed, true) || !valid()) {
        return;
    }
    setEnabled(false);
    if (mDefaultOutTransitionClass && !arriving()) {
        playOnce(mDefaultOutTransitionClass(), &XScreen::onFadedOut);
    } else {
        // Disposal is deferred because the call can come from the click of a button on this very
        // screen. A screen that never appeared has nothing to fade.
        DisposeManager::instance().add(this);
    }
    dispatchSimpleXEvent(SCREEN_CLOSED);
}

void XScreen::onFadedOut() {
    DisposeManager::instance().add(this);
    // Keeps the screen invisible until the dispose manager gets to it.
    setAlpha(0);
}

void XScreen::onDispose() {
    dispatchSimpleXEvent(SCREEN_DISPOSED);
    if (ScreenRegistry* registry = ScreenRegistry::existing()) {
        registry->dispatchSimpleXEvent(SCREEN_DISPOSED, this);
    }
    XLibrary::onDispose();
}

void XScreen::block() {
    XTextInput::closeOpenField();
    if (!mBlocker) {
        mBlocker = createElementFromXML(*inlineLayout(BLOCKER));
        addChild(mBlocker);
        XUIManager::instance().coverWith(mBlocker);
    }
}

void XScreen::unblock() {
    removeChild(mBlocker);
}

void XScreen::superSizeScreen() {
    const Rectangle& canvas = XUIManager::instance().bounds();
    // A canvas of 960 by 640 and a screen of 480 by 400 give 2 and 1.6, so 1.6 fits both ways. If
    // both sides are zero the result is not finite, and the scale stays as it is.
    const double fitting = std::min(canvas.width / width(), canvas.height / height());
    if (std::isfinite(fitting)) {
        setScale(fitting);
    }
}

bool XScreen::smartPhone() {
    return Device::isSmartPhone();
}

void XScreen::trackPageView() const {
    TrackingManager::instance().trackPageView(className());
}

void XScreen::onButtonClick(XButton& button) {
    // A handler of its own for the close button takes precedence, and then the screen closes only
    // if that handler does it.
    if (!runClickHandler(button) && button.name() == "uiBtClose") {
        close();
    }
}

void XScreen::applyValue(Attrib key, const Value& value) {
    key == Attrib::SmartScale ? setSmartScale(attribNumber(value)) : XLibrary::applyValue(key, value);
}

Value XScreen::getAttribValue(Attrib key) const {
    return key == Attrib::SmartScale ? mSmartScale : XLibrary::getAttribValue(key);
}

} // namespace quellan
