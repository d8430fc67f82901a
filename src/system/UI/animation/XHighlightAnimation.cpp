/*
 * Moves a highlight level towards its target by a limited step at a time, then derives scale and
 * colour offset from that level.
 */
#include "system/UI/animation/XHighlightAnimation.h"

#include <algorithm>

#include "system/UI/XDisplayObject.h"
#include "system/clock/ClockManager.h"

namespace quellan {
namespace {

constexpr int DURATION_MS = 500;
constexpr double RISE_PER_SECOND = 40;
constexpr double FALL_PER_SECOND = 10;
constexpr double GROWTH = 6; // canvas units
constexpr double BRIGHTENING = 0.3;

} // namespace

XHighlightAnimation::XHighlightAnimation(XDisplayObject* owner)
    : XAnimation(Timing::Once, DURATION_MS), mOwner(owner) {}

void XHighlightAnimation::compute() {
    if (mCurrent == mTarget || !mOwner) {
        return;
    }
    const double seconds = ClockManager::instance().delta();
    // The target is clamped to the reach of one step: in 0.01 s, 0 rises to 0.4 and 1 falls to
    // 0.9.
    mCurrent = std::clamp(mTarget, mCurrent - FALL_PER_SECOND * seconds, mCurrent + RISE_PER_SECOND * seconds);

    const Rectangle& box = mOwner->bounds();
    // The growth is a length, not a share: at full highlight a width of 60 scales by 1.1. A size
    // of 0 keeps 1 and avoids the division.
    const auto scaleFor = [&](double size) { return size == 0 ? 1 : 1 + mCurrent * GROWTH / size; };
    mTransformMatrix = M3D::createScaleMatrix(scaleFor(box.width), scaleFor(box.height), 1);
    mColorMatrix.m41 = mColorMatrix.m42 = mColorMatrix.m43 = BRIGHTENING * mCurrent;
}

} // namespace quellan
