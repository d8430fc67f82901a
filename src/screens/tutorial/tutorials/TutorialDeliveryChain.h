#pragma once

#include "screens/tutorial/BaseTutorial.h"

namespace quellan {

/// Builds a route over two factories: a raw good to the second, and its food on to the home colony.
class TutorialDeliveryChain : public TutorialFor<Tutorial::DELIVERY_CHAIN> {
public:
    void check() override;

protected:
    void setUp() override;
    void onNewStep(int step) override;

private:
    int mTransporterId = 0;
    int mSourceLocationId = 0;
    int mDestinationLocationId = 0;
};

} // namespace quellan
