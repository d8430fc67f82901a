#pragma once

#include <optional>

#include "game/tutorial/TutorialDisplay.h"
#include "support/Hook.h"

namespace quellan::test {

/// Keeps the tutorials out of the way while it lives: solving still counts, but no hint, slideshow or finished dialog
/// opens. Make it after the client.
class QuietGuide {
public:
    QuietGuide();

private:
    TutorialDisplay mNoTutorials;
    std::optional<Hook<TutorialDisplay>> mHook;
};

} // namespace quellan::test
