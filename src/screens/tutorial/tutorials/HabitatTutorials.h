/*
 * Declares one class for each habitat tutorial. The template argument ties the class to its
 * Tutorial value, and setUp() is the one method it overrides, to add its steps.
 */
#pragma once

#include "screens/tutorial/BaseTutorial.h"

namespace quellan {

// The tutorials about the habitat's buildings.

class TutorialUpgradeBank : public TutorialFor<Tutorial::UPGRADE_BANK> {
protected:
    void setUp() override;
};

class TutorialUpgradeHangar : public TutorialFor<Tutorial::UPGRADE_HANGAR> {
protected:
    void setUp() override;
};

class TutorialUpgradeComCenter : public TutorialFor<Tutorial::UPGRADE_COM_CENTER> {
protected:
    void setUp() override;
};

// Works on the powerhouse, and has the most steps of the tutorials here: five.
class TutorialChangeProductionIntervall : public TutorialFor<Tutorial::CHANGE_PRODUCTION_INTERVALL> {
protected:
    void setUp() override;
};

class TutorialBuildYard : public TutorialFor<Tutorial::BUILD_YARD> {
protected:
    void setUp() override;
};

class TutorialBuildRefinery : public TutorialFor<Tutorial::BUILD_REFINERY> {
protected:
    void setUp() override;
};

// Unlike the others, it is not tied to a building type.
class TutorialCollectProduction : public TutorialFor<Tutorial::COLLECT_PRODUCTION> {
protected:
    void setUp() override;
};

} // namespace quellan
