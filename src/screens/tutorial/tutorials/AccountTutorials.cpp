/*
 * Sets up the tutorials for the welcome, the rankings and the registration. The welcome opens a
 * screen and adds no steps, while the others add steps that name the button to mark.
 */
#include "screens/tutorial/tutorials/AccountTutorials.h"

#include "screens/Root.h"
#include "screens/tutorial/TutorialWelcomeScreen.h"
#include "screens/user/Register.h"

namespace quellan {

namespace {

// The button is looked up only while the register block is found; without it the step has no
// target.
class PressRegisterStep : public TutorialStep {
public:
    explicit PressRegisterStep(int step) : TutorialStep(step, "uiBtFb", LEFT) {}
    XDisplayObject* target() override { return ui().find("uiRegisterBlock") ? TutorialStep::target() : nullptr; }
};

} // namespace

void TutorialWelcome::setUp() {
    Root::addScreen(make<TutorialWelcomeScreen>());
}

void TutorialRanking::setUp() {
    addStep<StrictTutorialStep>(1, "uiBtPlayerRanking");
    addStep<StrictTutorialStep>(2, "uiBtGuildRankingTab", TutorialStep::RIGHT);
    addStep<StrictTutorialStep>(3, "uiBtColonyRankingTab", TutorialStep::RIGHT);
}

void TutorialRegister::setUp() {
    // Closing the form resets the best step, which offers this one again.
    addStep<StrictTutorialStep>(1, "uiBtAvatar");
}

bool TutorialRegister::isWaiting() const {
    return XScreen::isScreenOpen<Register>();
}

void TutorialRegisterFB::setUp() {
    addStep(1, "uiBtAvatar");
    addStep<PressRegisterStep>(3);
}

} // namespace quellan
