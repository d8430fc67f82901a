#pragma once

namespace quellan::platform {

/// Works out how long to sleep between frames to hold a frame rate. A late frame is not made up
/// for with a burst of quick ones.
class FramePacer {
public:
    /// Call it once at the end of every frame. Times are in milliseconds.
    double timeToNextFrame(double now, int framesPerSecond);

private:
    double mFrameStart = 0;
};

} // namespace quellan::platform
