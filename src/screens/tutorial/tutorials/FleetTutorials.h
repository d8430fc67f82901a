#pragma once

#include "screens/tutorial/BaseTutorial.h"

namespace quellan {

class Transporter;

// The tutorials about buying transporters and keeping them at work.

class TutorialBuyTransporter : public BaseTutorial {
public:
    TutorialBuyTransporter() : BaseTutorial(Tutorial::FREE_TRANSPORTER_SLOT) {}

protected:
    void setUp() override;
};

class TutorialBadCondition : public BaseTutorial {
public:
    TutorialBadCondition() : BaseTutorial(Tutorial::BAD_CONDITION) {}

    /// The first worn transporter, if possible one whose repair the player can pay for; null when all are in order.
    static const Transporter* wornTransporter();

protected:
    void setUp() override;
};

class TutorialApplyTransporterPlugin : public BaseTutorial {
public:
    TutorialApplyTransporterPlugin() : BaseTutorial(Tutorial::UNUSED_TRANSPORTER_ITEM) {}

protected:
    void setUp() override;
};

class TutorialLowTransporterLoad : public BaseTutorial {
public:
    TutorialLowTransporterLoad() : BaseTutorial(Tutorial::LOW_TRANSPORTER_LOAD) {}

protected:
    void setUp() override;
};

} // namespace quellan
