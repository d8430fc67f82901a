#pragma once

#include "screens/tutorial/BaseTutorial.h"

namespace quellan {

// The tutorials about the shop and the lottery.

class TutorialBuyPlugin : public BaseTutorial {
public:
    TutorialBuyPlugin() : BaseTutorial(Tutorial::BUY_PLUGIN) {}

    /// The random plugin that is sold for money.
    static constexpr int SHOP_ITEM = 10004;

protected:
    void setUp() override;
};

class TutorialFreeSettlerAccount : public BaseTutorial {
public:
    TutorialFreeSettlerAccount() : BaseTutorial(Tutorial::FREE_SETTLER_ACCOUNT) {}

protected:
    void setUp() override;
};

/// Seeing the package solves it; nothing has to be bought.
class TutorialStarterPackage : public BaseTutorial {
public:
    TutorialStarterPackage() : BaseTutorial(Tutorial::STARTER_PACKAGE) {}

protected:
    void setUp() override;
};

class TutorialFreeLottery : public BaseTutorial {
public:
    TutorialFreeLottery() : BaseTutorial(Tutorial::FREE_LOTTERY) {}

protected:
    void setUp() override;
};

} // namespace quellan
