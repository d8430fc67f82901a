#pragma once

#include "screens/tutorial/BaseTutorial.h"

namespace quellan {

// The tutorials about the map and its locations.

class TutorialConnectRandomLocation : public TutorialFor<Tutorial::CONNECT_RANDOM_LOCATION> {
protected:
    void setUp() override;
};

class TutorialInvest : public TutorialFor<Tutorial::INVEST> {
public:
    static bool canPay();
    /// The wait at the factory, which the hint also goes by, changes from minute to minute.
    bool isDue() override { return canPay(); }

protected:
    void setUp() override;
};

class TutorialClickHelp : public TutorialFor<Tutorial::CLICK_HELP_FOR_HELP> {
protected:
    void setUp() override;
};

/// To the nearest colony by the mini map, and home again by the compass.
class TutorialUseMap : public TutorialFor<Tutorial::USE_MAP> {
protected:
    void setUp() override;
};

} // namespace quellan
