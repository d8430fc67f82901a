/*
 * Lets the route editor put several transporters on one route and take over a run that the scout
 * suggests; opening either asks for a plus account first. A tick in the fleet list reaches
 * ScheduleManager through onFleetRowChanged(), and onSelectionChanged() brings the ticks back in
 * line with the route's transporters. The list is filled when it is first needed and sorted again
 * at each toggle. A run chosen in the scout replaces the stops that were there.
 */
#include <utility>
#include <vector>

#include "game/data/TransporterView.h"
#include "game/manager/ScoutManager.h"
#include "game/manager/TransporterManager.h"
#include "game/profile/ProfileManager.h"
#include "game/schedule/ScheduleEstimation.h"
#include "game/schedule/ScheduleManager.h"
#include "game/world/entities/Transporter.h"
#include "screens/PopUp.h"
#include "screens/Root.h"
#include "screens/transporter/route/Schedule.h"
#include "screens/transporter/route/ScheduleScout.h"
#include "screens/transporter/route/ScheduleTransporterContainer.h"
#include "screens/transporter/route/ScoutRouteContainer.h"
#include "system/UI/XList.h"
#include "system/locale/Loca.h"

namespace quellan {

namespace {

/// Without one, it offers the player one.
bool requirePlusAccount() {
    const bool held = ProfileManager::instance().plusAccout();
    if (!held) {
        Root::addScreen(PopUp::createPlusAccountPopUp());
    }
    return held;
}

} // namespace

void Schedule::toggleMulti() {
    if (!requirePlusAccount()) {
        return;
    }
    ScheduleScout* scout = openScreen<ScheduleScout>();
    if (scout) {
        scout->close(); // It lies over the list, which would come or go unseen.
    }
    // With the scout open, the press only uncovers the list, so the state becomes STATE_MULTI even
    // if it was that already. Without it, the press switches between the two states.
    translateScreenState(screenState() == STATE_MULTI && !scout ? STATE_NORMAL : STATE_MULTI);
    // Shown before the transition in both directions, so that the list can be seen moving out as
    // well as in. onScreenTransititonFinished() hides it once the normal state is reached.
    setVisible("uiMulti", true);
    if (mFleetList->length() == 0) {
        fillFleet();
    }
    sortFleet();
}

void Schedule::onScreenTransititonFinished() {
    setVisible("uiMulti", screenState() == STATE_MULTI);
}

void Schedule::fillFleet() {
    TransporterView* fleet = TransporterManager::instance().view();
    if (!fleet) {
        return;
    }
    fleet->transporters().forEach([this](Transporter& transporter) {
        const auto row = ScheduleTransporterContainer::create(this, transporter, {});
        // Ticked before the listener is registered, so this first tick does not add the
        // transporter to the route a second time.
        row->setSelected(&transporter == vecTransporter().front());
        row->setProfit(transporter.profitHour());
        registerXEventListener(row, ScheduleTransporterContainer::UPDATE_EVENT, &Schedule::onFleetRowChanged);
        mFleetList->addContainer(row);
    });
    registerXEventListener(ProfileManager::instance(), ProfileManager::SETTING_CHANGED_EVENT, [this](XEvent& event) {
        if (event.data.textView() == ProfileSettings::TRANSPORTER_LIST_SORT_IDX) {
            sortFleet();
        }
    });
}

void Schedule::sortFleet() {
    mFleetList->sort(TransporterContainer::SORTING.tag());
}

void Schedule::selectAll() {
    const auto rows = mFleetList->rows<ScheduleTransporterContainer>();
    // The first press ticks all rows, whatever their state. After that the first row decides: if
    // it is ticked, all are unticked, otherwise all are ticked.
    const bool selected = !std::exchange(mSelectedAllBefore, true) || (!rows.empty() && !rows.front()->selected());
    for (ScheduleTransporterContainer* row : rows) {
        row->setSelected(selected);
    }
}

void Schedule::onFleetRowChanged(XEvent& event) {
    const auto& row = *event.targetAs<ScheduleTransporterContainer>();
    if (Transporter* transporter = row.transporter(); transporter && mEditing) {
        ScheduleManager& route = ScheduleManager::instance();
        row.selected() ? route.addTransporter(*transporter) : route.removeTransporter(*transporter);
    }
}

void Schedule::onSelectionChanged() {
    for (ScheduleTransporterContainer* row : mFleetList->rows<ScheduleTransporterContainer>()) {
        // A row that is already in the wanted state dispatches nothing, so a change that began
        // with a tap on a row does not come back from that row.
        row->setSelected(vecTransporter().contains(row->transporter()));
    }
    if (const Transporter* first = vecTransporter().front(); first && !mEstimate->isFor(*first)) {
        followFirst();
    }
    showHeader();
}

void Schedule::showBestRevenue() {
    const Transporter* first = vecTransporter().front();
    if (!first) {
        return;
    }
    if (const std::vector<ScoutRoute> best = ScoutManager::instance().getBestRoutes(*first); !best.empty()) {
        setLabel("uiBtScout", Loca::translate("SID_BEST_ROUTE_WITH", {best.front().revenue}));
    }
}

void Schedule::openScout() {
    if (requirePlusAccount()) {
        ScheduleScout* scout = addChild(make<ScheduleScout>(vecTransporter().front()));
        registerXEventListener(scout, ScheduleScout::SELECT, &Schedule::onScoutRoute);
    }
}

void Schedule::onScoutRoute(XEvent& event) {
    const auto& chosen = *event.subjectAs<ScoutRouteContainer>();
    // The old stops must go before the new ones are added, or the run would be appended to them.
    // Loading comes first, then unloading.
    deleteAll();
    ScheduleManager::instance().load(chosen.producerId(), chosen.goodType());
    ScheduleManager::instance().unload(chosen.receiverId());
}

} // namespace quellan
