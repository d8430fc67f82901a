#pragma once

#include "support/Geometry.h"

#include <cstdint>

namespace quellan {

/// One finger on the screen, at whole stage pixels.
class TouchPoint {
public:
    TouchPoint(std::int64_t id, Point position);

    std::int64_t id() const { return mId; }
    Point position() const { return mPosition; }
    Point oldPosition() const { return mOldPosition; }
    /// The present position becomes the old one.
    void setPos(Point position);

    /// The last step.
    Point delta() const { return mPosition - mOldPosition; }
    double deltaLength() const;
    /// Milliseconds since the finger touched down.
    std::int64_t getLifeTime() const;

private:
    std::int64_t mId;
    Point mPosition;
    Point mOldPosition;
    std::int64_t mStartTime;
};

} // namespace quellan
