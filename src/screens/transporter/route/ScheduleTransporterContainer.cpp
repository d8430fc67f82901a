/*
 * Adds a tick and an hourly revenue to a transporter's row. With a factory as source and a
 * destination, updateDisplay() works the revenue out and repeats that when either end changes;
 * otherwise the figure comes from setProfit(). Taps arrive through the list, and setSelected()
 * tells listeners about each change. Rows can be reused, so forgetRun() drops the old run before a
 * new one is set.
 */
#include "screens/transporter/route/ScheduleTransporterContainer.h"

#include <utility>

#include "game/data/Haul.h"
#include "game/world/entities/Factory.h"
#include "game/world/entities/Transporter.h"
#include "screens/location/EconomyDisplay.h"
#include "support/TimeUnits.h"
#include "system/UI/XList.h"
#include "system/locale/Loca.h"

namespace quellan {

namespace {

/// How many times longer the loaded way takes with a good that the transporter is not built for.
constexpr double BAD_GOOD_FACTOR = 4;

} // namespace

void ScheduleTransporterContainer::setUp() {
    TransporterContainer::setUp();
    // A new row counts as unselected, and setSelected(false) returns early on it, so the mark has
    // to be cleared here.
    showCheckMark(findSafe("uiImgSelectTransporter"), false);
}

void ScheduleTransporterContainer::setContainerData(Transporter& transporter, const Run& run) {
    TransporterContainer::setContainerData(transporter);
    forgetRun();
    // A source that is not a factory becomes null, and updateDisplay() then works out nothing.
    mSource = as<Factory>(run.source);
    mDestination = run.destination;
    mGood = run.good;
    mDistance = run.distance;
    registerXEventListener(mSource, WorldEntity::DATA_UPDATE, &ScheduleTransporterContainer::updateDisplay);
    registerXEventListener(mDestination, WorldEntity::DATA_UPDATE, &ScheduleTransporterContainer::updateDisplay);
    setSelected(false);
    updateDisplay();
}

void ScheduleTransporterContainer::forgetRun() {
    releaseXEventListeners(std::exchange(mSource, nullptr));
    releaseXEventListeners(std::exchange(mDestination, nullptr));
    mExpectedRevenue.reset();
    setText("uiTxtExpectedRevenue", "SID_NA");
}

void ScheduleTransporterContainer::updateDisplay() {
    const Transporter* hauler = transporter();
    if (!hauler || !mSource || !mDestination) {
        return;
    }
    const double wait = Haul::waitTimeAt(*mSource) * (1 - hauler->efficiency());
    const double loadedWay = mDistance * (hauler->isGoodGood(mGood) ? 1 : BAD_GOOD_FACTOR);
    // A round is the wait, the empty way and the loaded way. With distance 600, speed 10, a wait
    // of 100 and efficiency 0.2, it takes 80 + 1200 / 10 = 200 seconds. If 10 containers sell at
    // 50 each, that earns 500 a round, or 9000 an hour. An unsuited good stretches the round to 80
    // + 3000 / 10 = 380 seconds.
    const double round = wait + (mDistance + loadedWay) / hauler->speed();
    const double perRound = static_cast<double>(hauler->capacity()) * mDestination->getPrice(mGood);
    setProfit(round > 0 ? perRound * SECONDS_PER_HOUR / round : 0);
    setVisible("uiTxtExpectedRevenue", mSource->level() > 0);
}

void ScheduleTransporterContainer::setProfit(double revenuePerHour) {
    mExpectedRevenue = revenuePerHour;
    setText("uiTxtExpectedRevenue", Loca::currency(revenuePerHour));
}

void ScheduleTransporterContainer::setSelected(bool selected) {
    // The new value is stored before the events go out, so listeners that ask selected() get the
    // new state.
    if (std::exchange(mSelected, selected) == selected) {
        return;
    }
    showCheckMark(findSafe("uiImgSelectTransporter"), selected);
    setVisible("uiImgChosen", selected);
    dispatchSimpleXEvent(UPDATE_EVENT);
    if (selected) {
        dispatchSimpleXEvent(SELECTION_EVENT);
    }
}

void ScheduleTransporterContainer::onAddedToList(XList& list) {
    TransporterContainer::onAddedToList(list);
    registerXEventListener(list, XList::CONTAINER_SELECTED, [this](XEvent& event) {
        // The list reports taps on any of its rows, so each row picks out its own.
        if (event.subject == this) {
            setSelected(!mSelected);
        }
    });
}

void ScheduleTransporterContainer::onRemovedFromList() {
    // Undoes what onAddedToList() registered, so that a reused row listens only to the list it is
    // in.
    releaseXEventListeners(parentList());
    TransporterContainer::onRemovedFromList();
}

void ScheduleTransporterContainer::recycle() {
    forgetRun();
    TransporterContainer::recycle();
}

} // namespace quellan
