/*
 * Guides the player through a route from a salt mine to a food factory and on to the home colony.
 * setUp() picks the first transporter and the two factories and adds nine steps; check() then
 * moves the map to wherever the next stop is due, judged by the route in the editor. At the end
 * either the purchase of licences or the acceptance is marked.
 */
#include "screens/tutorial/tutorials/TutorialDeliveryChain.h"

#include <cstddef>

#include "game/data/TransporterView.h"
#include "game/manager/TransporterManager.h"
#include "game/profile/ProfileManager.h"
#include "game/schedule/ScheduleManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/world/entities/Colony.h"
#include "game/world/entities/Factory.h"
#include "game/world/entities/Transporter.h"
#include "screens/tutorial/steps/BaseSelectTransporterStep.h"
#include "screens/tutorial/steps/CommonSteps.h"
#include "screens/tutorial/steps/RouteStopStep.h"

namespace quellan {

namespace {

constexpr int CLEAR_STEP = 3;
constexpr int BUY_STEP = 8;
constexpr int ACCEPT_STEP = 9;
// Four loading and unloading steps make three stops, since the food factory both takes the salts
// and gives the food.
constexpr std::size_t CHAIN_STOPS = 3;

class SelectLocationStep : public RouteStopStep {
public:
    using RouteStopStep::RouteStopStep;
    // The step's own turn is tested first, so a button on the marker is not offered early.
    XDisplayObject* target() override { return stepOk() ? RouteStopStep::target() : nullptr; }
};

/// Once the chain is complete: buying the licences that it lacks, or else accepting it. The server refuses a route
/// without licences, so accepting is not offered while they are being bought.
class FinishChainStep : public TutorialStep {
public:
    using TutorialStep::TutorialStep;
    XDisplayObject* target() override {
        const ScheduleManager& editor = ScheduleManager::instance();
        // Decides which of the two steps is due, never both. With 2 licences missing at a cost of
        // 50, a player with 80 gets the buy step; one with 40 gets the accept step, as does one
        // who lacks none.
        const bool buys =
            editor.missingContainerAmount() > 0 && editor.missingContainerCosts() <= ProfileManager::instance().money();
        const bool due = editor.schedule().size() == CHAIN_STOPS && step() == (buys ? BUY_STEP : ACCEPT_STEP);
        return due ? TutorialStep::target() : nullptr;
    }
};

/// A parked transporter has no route to clear, and the strict steps would wait for that press for ever.
void skipClearingIfParked() {
    TutorialManager& manager = TutorialManager::instance();
    const Transporter* edited = ScheduleManager::instance().transporter();
    // Acts only when the best step is exactly 2, so it neither sets progress back nor jumps over
    // earlier steps.
    if (manager.bestStep() == CLEAR_STEP - 1 && edited && edited->parking()) {
        manager.setBestStep(CLEAR_STEP);
    }
}

/// The last factory of the type that a track joins to the home colony, or 0.
int factoryNextDoor(LocationType type) {
    int found = 0;
    if (const Colony* home = Colony::find(ProfileManager::instance().homeColonyId())) {
        for (const int id : home->getConnectedLocations()) {
            if (const Factory* factory = Factory::find(id); factory && factory->locationType() == type) {
                found = id;
            }
        }
    }
    return found;
}

} // namespace

void TutorialDeliveryChain::setUp() {
    const TransporterView* fleet = TransporterManager::instance().view();
    // Without a transporter no steps are added and the ids stay 0.
    if (!fleet || fleet->transporters().empty()) {
        return;
    }
    mTransporterId = fleet->transporters().front()->id();
    // Either id is 0 if no such factory is connected to the home colony.
    mSourceLocationId = factoryNextDoor(LocationType::SALT_MINE);
    mDestinationLocationId = factoryNextDoor(LocationType::FOOD_FACTORY);

    addStep<OpenTransporterListStep>(1);
    addStep<BaseSelectTransporterStep>(2, "uiBtListSchedule", mTransporterId);
    addStep<StrictTutorialStep>(CLEAR_STEP, "uiBtDeleteAll");
    addStep<SelectLocationStep>(4, RouteStopStep::LOAD, mSourceLocationId, GoodType::SALTS);
    addStep<SelectLocationStep>(5, RouteStopStep::UNLOAD, mDestinationLocationId, GoodType::SALTS);
    addStep<SelectLocationStep>(6, RouteStopStep::LOAD, mDestinationLocationId, GoodType::FOOD);
    addStep<SelectLocationStep>(7, RouteStopStep::UNLOAD, ProfileManager::instance().homeColonyId(), GoodType::FOOD);
    addStep<FinishChainStep>(BUY_STEP, "uiBtBuyMissingContainer");
    addStep<FinishChainStep>(ACCEPT_STEP, "uiBtAcceptSchedule");
}

void TutorialDeliveryChain::check() {
    if (const ScheduleManager& editor = ScheduleManager::instance(); editor.active()) {
        // No stops lead to the mine and one stop to the food factory. With two, the map stays at
        // the food factory until a good is being loaded there, then goes home. With three it is
        // left alone.
        const std::size_t stops = editor.schedule().size();
        if (stops == 0) {
            skipClearingIfParked();
            showOnMap(mSourceLocationId);
        } else if (stops < CHAIN_STOPS) {
            const bool foodLoaded = stops == 2 && editor.currentLoadType() != ScheduleManager::NOT_LOADING;
            showOnMap(foodLoaded ? ProfileManager::instance().homeColonyId() : mDestinationLocationId);
        }
    }
    // Comes last, because the best step may just have been raised above.
    BaseTutorial::check();
}

void TutorialDeliveryChain::onNewStep(int step) {
    // The route is complete, so the map returns from the last stop to the transporter.
    if (step == ACCEPT_STEP) {
        showOnMap(mTransporterId);
    }
}

} // namespace quellan
