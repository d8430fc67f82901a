/*
 * Keeps an animation's clock and hands out its values: each getter calls update, which lets
 * compute run once per timer value and announces the end from there.
 */
#include "system/UI/animation/XAnimation.h"

#include <cmath>

#include "support/Numbers.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

constexpr double MAX_STAGGER_MS = 2000;

} // namespace

void XAnimation::setUp() {
    XEventDispatcher::setUp();
    start(mTiming == Timing::Staggered ? toInt(Utils::random() * MAX_STAGGER_MS) : 0);
}

bool XAnimation::update() {
    if (mLastUpdateTime == Utils::timer()) {
        return false;
    }
    // Noted before stop and compute, so a getter called from an end listener does not start a
    // second update.
    mLastUpdateTime = Utils::timer();
    if (getProgress() >= 1) {
        stop();
    }
    compute();
    return true;
}

const M3D& XAnimation::getCurrentTransform() {
    update();
    return mTransformMatrix;
}

const M3D& XAnimation::getCurrentColor() {
    update();
    return mColorMatrix;
}

double XAnimation::getCurrentAlpha() {
    update();
    return mAlpha;
}

double XAnimation::getProgress() const {
    const double progress = mDuration > 0 ? getTimeSinceStart() / mDuration : 1;
    // Loops keep only the fraction, also before a delayed start: -0.3 becomes 0.7. They stay below
    // 1 and so never announce an end.
    return mTiming == Timing::Once ? progress : progress - std::floor(progress);
}

double XAnimation::getTimeSinceStart() const {
    return static_cast<double>(Utils::timer() - mStartTime);
}

void XAnimation::start(int offsetMs) {
    mStartTime = Utils::timer() + offsetMs;
    dispatchSimpleXEvent(START_EVENT);
}

void XAnimation::stop() {
    dispatchSimpleXEvent(END_EVENT);
}

} // namespace quellan
