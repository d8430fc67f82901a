#pragma once

#include "enums/Tutorial.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

/// A guided walk-through as the `TutorialManager` runs it. The tutorials themselves know the screens, and live there.
class ITutorial : public XEventDispatcher {
public:
    virtual Tutorial id() const = 0;
    virtual void setStep(int step) = 0;
    /// Finds the step whose target is on screen, and moves the marker there.
    virtual void check() = 0;
    /// Ends the checks and takes the marker away.
    virtual void solve() = 0;
    /// What its hint asks for is still to be done.
    virtual bool isDue() = 0;
    /// It has had nothing to point at for a while, as when the player looks elsewhere.
    virtual bool isOutOfSight() const = 0;
};

} // namespace quellan
