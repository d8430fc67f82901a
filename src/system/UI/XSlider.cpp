/*
 * Turns touches on the rail into a clamped value and keeps the knob at the matching place. A press
 * takes exclusive input and starts listening to the input manager, whose events then carry the
 * drag until the touch ends. Each step goes through `moveTo`, which makes a share of the rail's
 * width from the point, and `setValue`, which clamps, places the knob and reports.
 */
#include "system/UI/XSlider.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "system/UI/XControlListener.h"
#include "system/UI/XUIManager.h"
#include "system/UI/events/XUITouchAction.h"
#include "system/input/InputEvent.h"
#include "system/input/InputManager.h"

namespace quellan {

XDisplayObject* XSlider::marker() {
    // Looked up on first use, and again on later calls while the weak reference is empty.
    if (!mMarker) {
        mMarker = find("uiMarker");
    }
    return mMarker.get();
}

XDisplayObject* XSlider::rail() {
    if (!mRail) {
        mRail = find("uiRail");
    }
    return mRail.get();
}

void XSlider::setValue(double value, bool notify) {
    // NaN fails the comparison and so becomes the minimum. In a range of 0 to 100, 130 becomes
    // 100.
    const double clamped = value >= mMinValue ? std::min(value, mMaxValue) : mMinValue;
    const bool changed = std::exchange(mValue, clamped) != clamped;
    // 25 in a range of 0 to 100 gives 0.25; an empty range gives 0 instead of a division by zero.
    mMarkerShare = mMaxValue > mMinValue ? (mValue - mMinValue) / (mMaxValue - mMinValue) : 0;
    placeMarker();
    if (XControlListener* listener = notify && changed ? controlListener() : nullptr) {
        listener->onSliderChange(*this);
    }
}

void XSlider::setRange(double min, double max) {
    mMinValue = min;
    mMaxValue = max;
}

void XSlider::setup(double value, double min, double max, bool notify) {
    setRange(min, max);
    setValue(value, notify);
}

void XSlider::update() {
    XDisplayObject::update();
    placeMarker(); // The rail may have changed its width.
}

/// At either end of the rail, half of the knob stands out of the box.
bool XSlider::testHit(double x, double y) {
    // With a knob 20 wide, a point 8 left of the box still hits, since x + 10 lies inside.
    const double reach = marker() ? mMarker->bounds().width / 2 : 0;
    return XDisplayObject::testHit(x - reach, y) || XDisplayObject::testHit(x + reach, y);
}

void XSlider::onTouchAction(const XUITouchAction& action, bool notifyParent) {
    if (action.type == XUITouchAction::PRESS && rail()) {
        XUIManager::instance().setExclusiveElement(this);
        registerXEventListener(InputManager::instance(), InputEvent::TOUCH_MOVE_EVENT, &XSlider::onTouchMove);
        registerXEventListener(InputManager::instance(), InputEvent::TOUCH_FINISHED_EVENT, &XSlider::onTouchFinished);
        moveTo({action.globalX, action.globalY});
    }
    XDisplayObject::onTouchAction(action, notifyParent);
}

void XSlider::placeMarker() {
    if (!marker() || !rail()) {
        return;
    }
    // Centres the knob on its share: a rail of 200, a share of 0.25 and a knob of 20 give 40, so
    // the centre is at 50.
    const double x = mRail->bounds().width * mMarkerShare - mMarker->bounds().width / 2;
    if (std::isfinite(x)) {
        mMarker->setX(x);
    }
}

void XSlider::moveTo(Point onCanvas) {
    const double share = rail() ? canvasToBox(onCanvas).x / mRail->bounds().width : UNSET;
    // A rail without width gives no finite share, and the value stays.
    if (std::isfinite(share)) {
        setValue(mMinValue + share * (mMaxValue - mMinValue));
    }
}

void XSlider::onTouchMove(InputEvent& event) {
    giveUpExclusiveInput();
    moveTo(XUIManager::instance().toCanvas(event.position()));
}

void XSlider::onTouchFinished() {
    giveUpExclusiveInput();
    releaseXEventListeners(&InputManager::instance());
}

void XSlider::giveUpExclusiveInput() {
    // Leaves the hold alone if another element has it by now.
    if (XUIManager& root = XUIManager::instance(); root.exclusiveElement() == this) {
        root.setExclusiveElement(nullptr);
    }
}

} // namespace quellan
