/*
 * Pairs a fixed location with a partner for one good and offers transporters to run between them.
 * With `mFetch` the good is an output of the location and the partner is the destination;
 * otherwise it is an input and the partner is the origin. Control runs one way: a new good
 * rebuilds the partners in `displayLocations`, which ends in `choose`, and that renews the
 * transporters, the lit way and the accept button. Map markers of this screen's tag are hidden
 * from `setUp` until it closes.
 */
#include "screens/transporter/route/MiniSchedule.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "game/data/TransporterView.h"
#include "game/manager/LocationManager.h"
#include "game/manager/ScoutManager.h"
#include "game/manager/TransporterManager.h"
#include "game/utils/GoodUtils.h"
#include "game/world/WorldScene.h"
#include "game/world/data/TrackManager.h"
#include "game/world/entities/Location.h"
#include "game/world/entities/Transporter.h"
#include "game/world/ground/TrackHighlight.h"
#include "screens/location/EconomyDisplay.h"
#include "screens/map/UIMapContainer.h"
#include "screens/transporter/route/MiniScheduleLocationContainer.h"
#include "screens/transporter/route/MiniScheduleTransporterContainer.h"
#include "system/UI/XList.h"

namespace quellan {

MiniSchedule::MiniSchedule(int locationId, GoodType good, bool fetch)
    : mLocationId(locationId), mGood(good), mFetch(fetch) {}

void MiniSchedule::setUp() {
    VeskScreen::setUp();
    trackPageView();
    showMarkers(false);
    load("MiniSchedule.xml");
}

void MiniSchedule::onLoadComplete() {
    VeskScreen::onLoadComplete();
    // Both lists are looked up before the early close below, because `onDispose` recycles them
    // once the screen has loaded.
    mLocationList = findList("uiLocationEntries");
    mTransporterList = findList("uiTransporterEntries");
    mLocation = Location::find(mLocationId);
    if (!mLocation) {
        close();
        return;
    }
    registerXEventListener(mLocation, WorldEntity::REMOVED, &MiniSchedule::close);
    registerXEventListener(TrackManager::instance(), TrackManager::NEW_LOCATION_EVENT, &MiniSchedule::onNewConnection);
    onClick("uiBtNext", [this] { stepGood(1); });
    onClick("uiBtPrevious", [this] { stepGood(-1); });
    onClick("uiBtGood", [this] { WorldScene::get().setCameraTarget(mLocationId); });
    onClick("uiBtSelectAll", &MiniSchedule::selectAll);
    onClick("uiBtMiniScheduleConnect", &MiniSchedule::connectLocation);
    onClick("uiBtMiniScheduleOk", &MiniSchedule::placeOrder);
    showHeader();
    displayLocations();
}

void MiniSchedule::close() {
    showMarkers(true);
    kill(mHighlight); // Later it would darken what the next screen has lit.
    VeskScreen::close();
}

void MiniSchedule::onDispose() {
    // Covers a disposal without `close`. After a `close` this call changes nothing, as
    // `showMarkers` remembers its state.
    showMarkers(true);
    if (screenLoaded()) {
        mLocationList->recycleContainer();
        mTransporterList->recycleContainer();
    }
    VeskScreen::onDispose();
}

// Acts only when the state changes, so repeated calls switch the tag once. Showing asks for a
// container that exists already and does nothing if there is none, whereas hiding uses `instance`.
void MiniSchedule::showMarkers(bool shown) {
    UIMapContainer* markers = shown ? UIMapContainer::existing() : &UIMapContainer::instance();
    if (std::exchange(mHidesMarkers, !shown) == shown && markers) {
        markers->enableTag(UIMapContainer::TAG_MINI_SCHEDULE, shown);
    }
}

void MiniSchedule::showHeader() {
    XDisplayObject& header = findSafe("uiHeader");
    header.setText("uiTxtName", mLocation->name());
    header.setText("uiTxtType", mLocation->typeName());
    header.setText("uiTxtLevel", levelText(mLocation->level()));
    header.setText("uiTxtTimer", waitText(*mLocation));
    setText("uiTxtLocationLabel", mFetch ? "SID_DESTINATION" : "SID_ORIGIN");
}

void MiniSchedule::stepGood(int step) {
    Location::Goods goods = mFetch ? mLocation->output() : mLocation->input();
    // Goods whose phase does not fit are left out. If none remain, the good and the rows stay as
    // they are.
    std::erase_if(goods, [](GoodType good) { return !GoodUtils::isGoodPhaseOk(good); });
    if (!goods.empty()) {
        // With 3 goods, stepping back from index 0 gives (0 - 1 + 3) % 3 = 2. A good that is not
        // in the list gets index 3, and the modulo still brings the result into range.
        const auto index = std::ranges::find(goods, mGood) - goods.begin();
        mGood = goods[(index + step + std::ssize(goods)) % std::ssize(goods)];
        displayLocations();
    }
}

void MiniSchedule::displayLocations() {
    setText("uiTxtGood", GoodUtils::getName(mGood));
    setTooltip("uiBtGood", GoodUtils::getName(mGood));
    setImage("uiGoodIcon", GoodUtils::getIcon(mGood));
    setImage("uiImgGood", mFetch ? "bt_round_matrix_good" : "bt_emblem_matrix_good");
    setColor("uiImgGood", GoodUtils::getGoodColor(mGood));

    mLocationList->recycleContainer();
    MiniScheduleLocationContainer* preselected = nullptr;
    for (const NearbyLocation& candidate : ScoutManager::getNextLocations(mLocationId, mGood, !mFetch)) {
        MiniScheduleLocationContainer* row = mLocationList->addContainer(
            MiniScheduleLocationContainer::create(this, *candidate.location, toInt(candidate.distance), mGood));
        LocationManager::instance().addOneTimeRequest(*candidate.location);
        releaseXEventListeners(row); // It may have been in this list before.
        registerXEventListener(row, MiniScheduleLocationContainer::SELECTION_EVENT, [this, row] { choose(row); });
        // The first candidate is taken at first, then gives way to a connected one as long as the
        // held one is not accessible. With A unconnected and B and C connected, B replaces A and,
        // being accessible, is kept over C.
        if (!preselected || (candidate.connected && !preselected->getLocationData()->isAccessible())) {
            preselected = row;
        }
    }
    // Without candidates this passes null, which clears the former partner.
    choose(preselected);
}

void MiniSchedule::choose(MiniScheduleLocationContainer* chosen) {
    for (MiniScheduleLocationContainer* row : mLocationList->rows<MiniScheduleLocationContainer>()) {
        row->setSelected(row == chosen);
    }
    // Must happen before `mChosen` is replaced, or the former partner's updates would still reach
    // the button. It names the handler, so other listeners on that location stay.
    releaseXEventListener(mChosen, WorldEntity::DATA_UPDATE, &MiniSchedule::updateAcceptButton);
    mChosen = chosen ? chosen->getLocationData() : nullptr;
    mDistance = chosen ? chosen->distance() : 0;
    // Whether it is built may be known only when its data arrives.
    registerXEventListener(mChosen, WorldEntity::DATA_UPDATE, &MiniSchedule::updateAcceptButton);
    showTransporters();
    showWay();
    updateAcceptButton();
}

void MiniSchedule::showTransporters() {
    using Row = MiniScheduleTransporterContainer;
    TransporterView* fleet = TransporterManager::instance().view();
    if (!fleet) {
        return;
    }
    // Origin first, then destination: the good leaves `mLocation` when `mFetch` is set and arrives
    // there otherwise.
    const Row::Run run{mFetch ? mLocation : mChosen, mFetch ? mChosen : mLocation, mGood,
                       static_cast<double>(mDistance)};
    const Transporter* firstParked = fleet->firstParkingTransporter();
    fleet->transporters().forEach([&](Transporter& transporter) {
        // A transporter keeps its row when the partner changes, and the row just gets the new run.
        // The listener is therefore registered at creation only and does not pile up.
        Row* row = as<Row>(mTransporterList->getContainer(&transporter));
        if (row) {
            row->setContainerData(transporter, run);
        } else {
            row = mTransporterList->addContainer(Row::create<Row>(this, transporter, run));
            registerXEventListener(row, Row::UPDATE_EVENT, &MiniSchedule::updateAcceptButton);
        }
        // Each new partner resets the selection to the first parked transporter, dropping what the
        // player had marked; if none is parked, no row is selected.
        row->setSelected(&transporter == firstParked);
    });
    mTransporterList->sort();
}

void MiniSchedule::showWay() {
    // The old highlight goes first, since its end darkens tracks that the new one may share.
    kill(mHighlight);
    if (mChosen) {
        // If both ends are accessible, the way keeps to the player's own tracks. Otherwise it may
        // use any track, so that a way can be shown before the two are connected.
        const bool isWithinReach = mLocation->isAccessible() && mChosen->isAccessible();
        const int tracks = isWithinReach ? TrackManager::OWN_TRACKS : TrackManager::ALL_TRACKS;
        mHighlight = registerObject(make<TrackHighlight>(mLocationId, mChosen->id(), tracks));
    }
}

// A new connection can make either end accessible, which affects both the choice of tracks in
// `showWay` and which button is offered.
void MiniSchedule::onNewConnection() {
    showWay();
    updateAcceptButton();
}

void MiniSchedule::selectAll() {
    const auto rows = mTransporterList->rows<ScheduleTransporterContainer>();
    // The first row decides for the whole list: if it is unselected, all become selected,
    // otherwise all are cleared. With the first on and the second off, both end up off.
    const bool selected = !rows.empty() && !rows.front()->selected();
    for (ScheduleTransporterContainer* row : rows) {
        row->setSelected(selected);
    }
}

// Runs again after a change of partner, data, connection or transporter row. The text names the
// first obstacle in the order reachable, built, selected; having no partner counts as not
// reachable, and level 0 as not built.
void MiniSchedule::updateAcceptButton() {
    const bool reachable = mLocation && mLocation->isAccessible() && mChosen && mChosen->isAccessible();
    const bool built = mChosen && mChosen->level() != 0;
    const bool anySelected = std::ranges::any_of(mTransporterList->rows<ScheduleTransporterContainer>(),
                                                 &ScheduleTransporterContainer::selected);
    setText("uiTxtAcceptSchedule", !reachable     ? "SID_LOCATION_NOT_CONNECTED"
                                   : !built       ? "SID_SI_LOCATION_NOT_BUILD"
                                   : !anySelected ? "SID_NO_TRANSPORTER_SELECTED"
                                                  : "SID_ACCEPT_SCHEDULE");
    // The two buttons exclude each other: connecting is offered until both ends are accessible,
    // and accepting from then on, though enabled only with a built partner and a selected
    // transporter.
    setVisible("uiBtMiniScheduleConnect", !reachable);
    setVisible("uiBtMiniScheduleOk", reachable);
    setEnabled("uiBtMiniScheduleOk", built && anySelected);
}

} // namespace quellan
