#include "platform/window/FramePacer.h"

#include <algorithm>

namespace quellan::platform {

double FramePacer::timeToNextFrame(double now, int framesPerSecond) {
    const double interval = 1000.0 / std::max(framesPerSecond, 1);
    // The upper bound matters after a sleep that was cut short.
    mFrameStart = std::clamp(mFrameStart + interval, now, now + interval);
    return mFrameStart - now;
}

} // namespace quellan::platform
