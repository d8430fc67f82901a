#pragma once

#include "screens/tutorial/BaseTutorial.h"

namespace quellan {

// The tutorials about the habitat's buildings.

class TutorialUpgradeBank : public BaseTutorial {
public:
    TutorialUpgradeBank() : BaseTutorial(Tutorial::UPGRADE_BANK) {}

protected:
    void setUp() override;
};

class TutorialUpgradeHangar : public BaseTutorial {
public:
    TutorialUpgradeHangar() : BaseTutorial(Tutorial::UPGRADE_HANGAR) {}

protected:
    void setUp() override;
};

class TutorialUpgradeComCenter : public BaseTutorial {
public:
    TutorialUpgradeComCenter() : BaseTutorial(Tutorial::UPGRADE_COM_CENTER) {}

protected:
    void setUp() override;
};

class TutorialChangeProductionIntervall : public BaseTutorial {
public:
    TutorialChangeProductionIntervall() : BaseTutorial(Tutorial::CHANGE_PRODUCTION_INTERVALL) {}

protected:
    void setUp() override;
};

class TutorialBuildYard : public BaseTutorial {
public:
    TutorialBuildYard() : BaseTutorial(Tutorial::BUILD_YARD) {}

protected:
    void setUp() override;
};

class TutorialBuildRefinery : public BaseTutorial {
public:
    TutorialBuildRefinery() : BaseTutorial(Tutorial::BUILD_REFINERY) {}

protected:
    void setUp() override;
};

class TutorialCollectProduction : public BaseTutorial {
public:
    TutorialCollectProduction() : BaseTutorial(Tutorial::COLLECT_PRODUCTION) {}

protected:
    void setUp() override;
};

} // namespace quellan
