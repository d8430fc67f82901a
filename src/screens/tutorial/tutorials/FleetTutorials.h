#pragma once

#include "screens/tutorial/BaseTutorial.h"

namespace quellan {

class Transporter;

// The tutorials about buying transporters and keeping them at work.

class TutorialBuyTransporter : public TutorialFor<Tutorial::FREE_TRANSPORTER_SLOT> {
protected:
    void setUp() override;
};

class TutorialBadCondition : public TutorialFor<Tutorial::BAD_CONDITION> {
public:
    /// The first worn transporter, if possible one whose repair the player can pay for; null when all are in order.
    static const Transporter* wornTransporter();

protected:
    void setUp() override;
};

class TutorialApplyTransporterPlugin : public TutorialFor<Tutorial::UNUSED_TRANSPORTER_ITEM> {
protected:
    void setUp() override;
};

class TutorialLowTransporterLoad : public TutorialFor<Tutorial::LOW_TRANSPORTER_LOAD> {
protected:
    void setUp() override;
};

} // namespace quellan
