#pragma once

#include <vector>

#include "enums/GoodType.h"
#include "screens/tutorial/TutorialStep.h"

namespace quellan {

/// While a route is edited, marks the button on a location's map marker that loads a good, or that unloads.
class RouteStopStep : public TutorialStep {
public:
    enum Action { LOAD, UNLOAD };

    RouteStopStep(int step, Action action, int locationId, GoodType good)
        : TutorialStep(step), mAction(action), mLocationId(locationId), mGood(good) {}

    /// The names of the location and of the good.
    std::vector<Value> textParams() const override;
    XDisplayObject* target() override;

private:
    Action mAction;
    int mLocationId;
    GoodType mGood;
};

/// Marks the editor's button that buys the licences which the route lacks, while the player can pay for them.
class BuyLicencesStep : public TutorialStep {
public:
    explicit BuyLicencesStep(int step) : TutorialStep(step, "uiBtBuyMissingContainer") {}
    XDisplayObject* target() override;
};

} // namespace quellan
