#pragma once

#include "screens/tutorial/BaseTutorial.h"

namespace quellan {

// The tutorials about the shop and the lottery.

class TutorialBuyPlugin : public TutorialFor<Tutorial::BUY_PLUGIN> {
public:
    /// The random plugin that is sold for money.
    static constexpr int SHOP_ITEM = 10004;

protected:
    void setUp() override;
};

class TutorialFreeSettlerAccount : public TutorialFor<Tutorial::FREE_SETTLER_ACCOUNT> {
protected:
    void setUp() override;
};

/// Seeing the package solves it; nothing has to be bought.
class TutorialStarterPackage : public TutorialFor<Tutorial::STARTER_PACKAGE> {
protected:
    void setUp() override;
};

class TutorialFreeLottery : public TutorialFor<Tutorial::FREE_LOTTERY> {
protected:
    void setUp() override;
};

} // namespace quellan
