#pragma once

#include <cstdint>
#include <optional>

#include "system/events/XEventDispatcher.h"
#include "system/math/M3D.h"

namespace quellan {

/// A timed effect on one element: a transform about its pivot, a colour matrix and an alpha factor.
///
/// Nothing steps an animation but the draw pass asking for its values, which are computed once a frame. Its time runs
/// on while the element is hidden. The element that holds it owns it.
class XAnimation : public XEventDispatcher {
public:
    static constexpr EventType START_EVENT = "animationStartEvent";
    /// Sent from inside the draw pass, in every frame past the end, until the owner removes the animation.
    static constexpr EventType END_EVENT = "animationEndEvent";

    /// True for the first call in a frame.
    bool update();
    const M3D& getCurrentTransform();
    const M3D& getCurrentColor();
    double getCurrentAlpha();

    /// Runs on past 1, unless the animation loops.
    double getProgress() const;
    /// In milliseconds; negative while a delayed start lies ahead.
    double getTimeSinceStart() const;
    void start(int offsetMs = 0);
    /// Only announces the end.
    void stop();

protected:
    enum class Timing {
        Once,
        Loop,
        Staggered, ///< a loop with a random phase, so that neighbours do not move in step
    };
    static constexpr int DEFAULT_DURATION_MS = 1000;

    explicit XAnimation(Timing timing, int durationMs = DEFAULT_DURATION_MS) : mTiming(timing), mDuration(durationMs) {}

    void setUp() override;
    /// Writes the values for the present time.
    virtual void compute() = 0;

    double mAlpha = 1;
    M3D mTransformMatrix;
    M3D mColorMatrix;

private:
    Timing mTiming;
    int mDuration;
    std::int64_t mStartTime = 0;
    std::optional<std::int64_t> mLastUpdateTime;
};

} // namespace quellan
