/*
 * Keeps a screen of rows in step with the player's fleet view. New transporters wait in a queue
 * that the next update turns into rows as one batch, and data changes only raise a flag that the
 * next update answers with one refresh of the totals. A tick counter sorts the rows again at
 * intervals. The list element exists only once loading has finished, and without a fleet view no
 * listener or button is connected.
 */
#include "screens/transporter/TransporterList.h"

#include <utility>
#include <vector>

#include "game/data/TransporterView.h"
#include "game/manager/TransporterManager.h"
#include "game/profile/BonusManager.h"
#include "game/profile/ProfileManager.h"
#include "game/world/entities/Transporter.h"
#include "screens/PopUp.h"
#include "screens/Root.h"
#include "screens/transporter/BuyTransporter.h"
#include "screens/transporter/TransporterContainer.h"
#include "system/UI/XButton.h"
#include "system/UI/XList.h"
#include "system/UI/XText.h"
#include "system/clock/ClockManager.h"
#include "system/locale/Loca.h"

namespace quellan {

namespace {

/// Revenues and conditions drift, and the order follows them.
constexpr unsigned TICKS_PER_SORT = 60;

} // namespace

void TransporterList::setUp() {
    VeskScreen::setUp();
    disableTransitions();
    ClockManager::instance().addTickObject(this);
    load("TransporterList.xml");
}

void TransporterList::onLoadComplete() {
    VeskScreen::onLoadComplete();
    mList = findList("uiListTransporter");
    mRevenueText = findText("uiTxtOverallRevenue");
    mRepairButton = find("uiBtRepairAll");
    mFleet = TransporterManager::instance().view();
    if (!mFleet) {
        return;
    }
    registerXEventListener(mFleet, TransporterView::NEW_TRANSPORTER, &TransporterList::onNewTransporter);
    registerXEventListener(mFleet, TransporterView::REMOVED_TRANSPORTER, &TransporterList::onRemovedTransporter);
    registerXEventListener(BonusManager::instance(), BonusManager::ATTRIB_EVENT, &TransporterList::showFreeSlot);
    onClick("uiBtBuy", [] { Root::addScreen(make<BuyTransporter>(ProfileManager::instance().homeColonyId())); });
    onClick("uiBtRepairAll", &TransporterList::askToRepairAll);
    onClick("uiBtBoostAll", &TransporterList::boostAll);
    onClick("uiBtSort", [this] {
        TransporterContainer::SORTING.advance();
        sortRows();
    });

    // The fleet that already exists takes the same path as later arrivals. The direct call below
    // shows it at once, and with an empty fleet it still fills in the totals, the free slot and
    // the sort label.
    mFleet->transporters().forEach([this](Transporter& transporter) { addTransporter(transporter); });
    showArrivals();
}

void TransporterList::addTransporter(Transporter& transporter) {
    // Many transporters can report in the same frame, so the flag folds their reports into a
    // single showTotals in update.
    registerXEventListener(transporter, WorldEntity::DATA_UPDATE, [this] { mTotalsOutdated = true; });
    mArrivals.add(&transporter);
}

void TransporterList::onNewTransporter(XEvent& event) {
    addTransporter(*event.subjectAs<Transporter>());
}

void TransporterList::onRemovedTransporter(XEvent& event) {
    auto* transporter = event.subjectAs<Transporter>();
    releaseXEventListeners(transporter);
    // A transporter that goes before its row was made has to leave the queue too, or showArrivals
    // would still try to make one.
    mArrivals.remove(transporter);
    showTotals();
    showFreeSlot();
}

void TransporterList::showArrivals() {
    std::vector<Ref<XContainer>> rows;
    mArrivals.forEach([&](Transporter& arrival) { rows.emplace_back(TransporterContainer::create(this, arrival)); });
    // Without this, the next update would make a second row for each of them.
    mArrivals.clear();
    mList->addContainers(rows);
    showTotals();
    showFreeSlot();
    sortRows();
}

void TransporterList::showTotals() {
    if (!mFleet) {
        return;
    }
    // The exchange stores the new value and returns the old one, so the text is rebuilt only on a
    // change. The initial -1 lets a first result of 0 through: -1 differs from 0 and is shown,
    // while the next 0 equals the stored 0 and is skipped.
    if (const int costs = mFleet->repairCosts(); std::exchange(mRepairCosts, costs) != costs) {
        mRepairButton->setTooltip(Loca::translate("SID_TT_REPAIR_ALL", {costs}));
    }
    if (const int revenue = toInt(mFleet->overallRevenue()); std::exchange(mOverallRevenue, revenue) != revenue) {
        mRevenueText->setText(Loca::currency(revenue));
    }
}

void TransporterList::showFreeSlot() {
    // The comparison is strict: with a limit of 5, the offer shows at 4 normal transporters and is
    // hidden at 5. The top margin makes room for it above the rows and falls back to 0 with it.
    const bool free = mFleet && TransporterManager::transporterLimit() > mFleet->numNormalTransporter();
    XDisplayObject& offer = findSafe("uiImgBuyButton");
    offer.setVisible(free);
    mList->setMarginTop(free ? offer.height() + mList->gap() : 0);
    mList->invalidateContainer();
}

void TransporterList::sortRows() {
    setText("uiTxtSortType", TransporterContainer::SORTING.label());
    mList->sort(TransporterContainer::SORTING.tag());
}

void TransporterList::update() {
    if (!mArrivals.empty()) {
        showArrivals();
    }
    if (std::exchange(mTotalsOutdated, false)) {
        showTotals();
    }
    VeskScreen::update();
}

void TransporterList::tick() {
    // Ticks start in setUp, before the layout has loaded, hence the test of mList. The counter
    // rises first, so the first sort falls on tick 60, not on tick 0.
    if (++mTickCount % TICKS_PER_SORT == 0 && mList) {
        sortRows();
    }
}

void TransporterList::askToRepairAll(XButton& button) {
    if (mFleet) {
        // The answer may come after the button has gone, so the button is held weakly. The price
        // in the question is the one that showTotals stored last.
        const auto repair = [fleet = mFleet.get(), handler = Weak<IRequestHandler>(&button)] {
            fleet->repairAll(handler);
        };
        Root::addScreen(PopUp::createOkPopUp("SID_REPAIR_ALL_TITLE",
                                             Loca::translate("SID_REPAIR_ALL_MESSAGE", {mRepairCosts}),
                                             PopUp::whenConfirmed({mFleet.get(), repair})));
    }
}

void TransporterList::boostAll(XButton& button) {
    const Transporter* first = mFleet ? mFleet->transporters().front() : nullptr;
    if (!first) {
        return;
    }
    // The first transporter's state is copied before the loop, because toggling it would change
    // what the others are compared with. With boosts on, off, on, the first and third are toggled
    // and the second, already different, is left alone. Only the first toggle is not quiet.
    mFleet->transporters().forEach([&, boosted = first->boost()](Transporter& transporter) {
        if (transporter.boost() == boosted) {
            transporter.toggleBoost(&button, /*quiet=*/&transporter != first);
        }
    });
}

} // namespace quellan
