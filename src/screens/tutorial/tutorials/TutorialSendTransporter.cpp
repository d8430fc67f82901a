/*
 * Plans a route for a parked transporter and builds the steps that guide the player through
 * entering it. planFor() writes the route to TutorialTargets and makes the loading and unloading
 * steps from it, so a new plan needs new steps. check() plans again while the edited schedule is
 * still empty, and moves the map along with the stops that have been entered.
 */
#include "screens/tutorial/tutorials/TutorialSendTransporter.h"

#include <algorithm>

#include "game/data/TransporterView.h"
#include "game/manager/ContainerManager.h"
#include "game/manager/TransporterManager.h"
#include "game/profile/ProfileManager.h"
#include "game/schedule/ScheduleManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/world/entities/Transporter.h"
#include "screens/transporter/route/ScheduleScout.h"
#include "screens/tutorial/TutorialTargets.h"
#include "screens/tutorial/steps/BaseSelectTransporterStep.h"
#include "screens/tutorial/steps/CommonSteps.h"
#include "screens/tutorial/steps/RouteStopStep.h"

namespace quellan {

namespace {

// planFor() gives the step this number and onNewStep() recognises it by the same one.
constexpr int ACCEPT_STEP = 6;

class SelectUnusedTransporterStep : public BaseSelectTransporterStep {
public:
    explicit SelectUnusedTransporterStep(int step) : BaseSelectTransporterStep(step, "uiBtListSchedule") {}

protected:
    bool checkTransporter(const Transporter& transporter) const override { return transporter.parking(); }
};

/// The best one whose missing licences the player can pay for, if there is one.
ScoutRoute pickRoute(const Transporter& transporter) {
    for (const ScoutRoute& route : ScoutManager::instance().getBestRoutes(transporter)) {
        const int free = ContainerManager::instance().getFreeContainer(route.goodType);
        // Only licences that free containers do not cover cost money: a capacity of 10 with 4 free
        // leaves 6 to pay for, while 12 free would give -2, which counts as 0.
        const int missing = std::max(0, transporter.capacity() - free);
        if (toInt(missing * ContainerManager::getContainerPrice(route.goodType)) <=
            ProfileManager::instance().money()) {
            return route;
        }
    }
    // No route is affordable. check() tells this by a producer of 0 and then tries again.
    return {};
}

} // namespace

void TutorialSendTransporter::setUp() {
    const TransporterView* fleet = TransporterManager::instance().view();
    planFor(fleet ? fleet->firstParkingTransporter() : nullptr);
}

void TutorialSendTransporter::planFor(const Transporter* transporter) {
    mTransporterId = transporter ? transporter->id() : 0;
    // A reference, so the assignment below changes the shared route that check() reads later.
    ScoutRoute& route = TutorialTargets::instance().route;
    route = transporter ? pickRoute(*transporter) : ScoutRoute();
    TutorialManager::instance().setDestinationLocationId(route.receiver);

    // Planning can happen more than once, and steps of an earlier plan would ask for the wrong
    // stops and goods.
    removeSteps();
    addStep<OpenTransporterListStep>(1);
    addStep<SelectUnusedTransporterStep>(2);
    addStep<RouteStopStep>(3, RouteStopStep::LOAD, route.producer, route.goodType);
    addStep<RouteStopStep>(4, RouteStopStep::UNLOAD, route.receiver, route.goodType);
    addStep(ACCEPT_STEP, "uiBtAcceptSchedule");
    addStep<BuyLicencesStep>(5); // The server refuses a route without licences.
}

bool TutorialSendTransporter::isWaiting() const {
    return XScreen::isScreenOpen<ScheduleScout>() && ScheduleManager::instance().schedule().empty();
}

void TutorialSendTransporter::check() {
    const ScheduleManager& editor = ScheduleManager::instance();
    // The player may have opened another one, which is built for other goods, or now be able to pay for a route.
    const bool planned = TutorialTargets::instance().route.producer != 0;
    // Once the schedule has a stop the plan stays as it is, so the steps do not change under a
    // player who is already following them.
    if (const Transporter* edited = editor.transporter();
        edited && editor.schedule().empty() && (!planned || edited->id() != mTransporterId)) {
        planFor(edited);
    }
    // An empty schedule shows the producer and one stop shows the receiver. From two stops on the
    // map is left alone.
    if (editor.active() && editor.schedule().size() < 2) {
        const ScoutRoute& route = TutorialTargets::instance().route;
        showOnMap(editor.schedule().empty() ? route.producer : route.receiver);
    }
    // Comes last, so that the base class works with the steps that planFor() may just have
    // rebuilt.
    BaseTutorial::check();
}

void TutorialSendTransporter::onNewStep(int step) {
    if (const Transporter* edited = ScheduleManager::instance().transporter(); edited && step == ACCEPT_STEP) {
        showOnMap(edited->id());
    }
}

} // namespace quellan
