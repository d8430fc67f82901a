#pragma once

#include <span>

#include "game/tutorial/BaseHint.h"

namespace quellan {

/// What the `TutorialManager` needs of the screens and the camera.
class TutorialDisplay {
public:
    virtual ~TutorialDisplay() = default;

    /// By rising priority.
    virtual std::span<const Ref<BaseHint>> hints() { return {}; }
    /// While the welcome screen is open, the regular scans for hints rest.
    virtual bool isWelcomeOpen() { return false; }
    /// `completed`: the player got there by following the tutorial.
    virtual void showFinished(Tutorial /*id*/, bool /*completed*/) {}
    /// Keeps the map camera close, where the markers that tutorials point at are shown.
    virtual void blockZoomOut(bool /*blocked*/) {}
};

} // namespace quellan
