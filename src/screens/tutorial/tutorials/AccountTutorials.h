#pragma once

#include "screens/tutorial/BaseTutorial.h"

namespace quellan {

// The tutorials about the player and the account.

/// A slideshow in place of steps.
class TutorialWelcome : public TutorialFor<Tutorial::WELCOME> {
public:
    void check() override {}

protected:
    void setUp() override;
};

class TutorialRanking : public TutorialFor<Tutorial::RANKING> {
protected:
    void setUp() override;
};

/// It shows no marker while the player fills in the form.
class TutorialRegister : public TutorialFor<Tutorial::REGISTER> {
protected:
    void setUp() override;
    bool isWaiting() const override;
};

/// Nothing solves it; the player closes its marker.
class TutorialRegisterFB : public TutorialFor<Tutorial::REGISTER_FB> {
protected:
    void setUp() override;
};

} // namespace quellan
