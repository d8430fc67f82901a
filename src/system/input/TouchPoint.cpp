/*
 * Keeps a finger's present and previous positions, both turned into whole pixels, so that a step
 * is a whole number of pixels along each axis, and counts its lifetime from construction.
 */
#include "system/input/TouchPoint.h"

#include <cmath>
#include <utility>

#include "support/Numbers.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

Point wholePixels(Point position) {
    return {static_cast<double>(toInt(position.x)), static_cast<double>(toInt(position.y))};
}

} // namespace

// Both positions start out equal, so a new finger has a step of zero.
TouchPoint::TouchPoint(std::int64_t id, Point position)
    : mId(id), mPosition(wholePixels(position)), mOldPosition(mPosition), mStartTime(Utils::timer()) {}

void TouchPoint::setPos(Point position) {
    mOldPosition = std::exchange(mPosition, wholePixels(position));
}

double TouchPoint::deltaLength() const {
    return std::hypot(delta().x, delta().y);
}

std::int64_t TouchPoint::getLifeTime() const {
    return Utils::timer() - mStartTime;
}

} // namespace quellan
