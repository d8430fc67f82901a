/*
 * Pages through the welcome slides. Loading shows the first, uiBtFinish the next, and going past
 * the last solves the tutorial.
 */
#include "screens/tutorial/TutorialWelcomeScreen.h"

#include <fmt/core.h>

#include "game/tutorial/TutorialManager.h"

namespace quellan {

void TutorialWelcomeScreen::setUp() {
    VeskScreen::setUp();
    block();
    load("TutorialWelcome.xml");
    onClick("uiBtFinish", &TutorialWelcomeScreen::nextStep);
    // Leaves without solving, so the welcome hint can come up again.
    onClick("uiBtClose", [this] {
        TutorialManager::instance().startTutorial(nullptr);
        close();
    });
}

void TutorialWelcomeScreen::onLoadComplete() {
    VeskScreen::onLoadComplete();
    mContent = find("uiWelcomeContent");
    nextStep();
}

void TutorialWelcomeScreen::nextStep() {
    // The page starts at 0 and loading makes it 1. Five presses reach page 6; the sixth makes it 7
    // and ends the show.
    if (++mPage > LAST_STEP) {
        TutorialManager::instance().solve(Tutorial::WELCOME);
        close();
        return;
    }
    mContent->turnTo(createElementFromXML(*templateLayout(fmt::format("tScreen{:02}", mPage))));
}

} // namespace quellan
