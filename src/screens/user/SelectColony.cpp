/*
 * Offers the active colonies of the chosen server both as rows of a list and as pins on a map, and
 * starts the game in the selected one. The answer to "location/players" fills both through
 * addColony(), which ties row and pin together in mOffers under the colony's id. Taps on either
 * lead to selectColony(), so the two views stay in step. The start itself is left to ServerScreen.
 */
#include "screens/user/SelectColony.h"

#include <string>
#include <utility>

#include "game/profile/ProfileManager.h"
#include "screens/user/NewServer.h"
#include "screens/user/SelectColonyContainer.h"
#include "screens/user/StartFlow.h"
#include "system/UI/XButton.h"
#include "system/dwh/TrackingManager.h"
#include "system/network/NetRequest.h"
#include "system/utils/Globals.h"

namespace quellan {

namespace {

// From world units to the units of "uiMap", measured from its centre.
constexpr double MAP_SCALE = 0.5;
/// A pin stands on its colony with its tip.
constexpr double PIN_LIFT = 15;
constexpr double SELECTED_PIN_SCALE = 2;

} // namespace

void SelectColony::setUp() {
    ServerScreen::setUp();
    trackPageView();
    load("SelectColony.xml");
    onClick("uiBtOk", &SelectColony::startInSelectedColony);
    // One handler serves the pins of all colonies: addColony() gives them this same name, and the
    // pin's data tells which colony is meant.
    onClick("uiBtColony", &SelectColony::onMarkerTapped);
    onClick("uiBtClose", [] { StartFlow::show(make<NewServer>()); });
}

void SelectColony::onLoadComplete() {
    ServerScreen::onLoadComplete();
    setVisible("uiHelpBlock", !smartPhone());
    setVisible("uiHelpBlockSmart", smartPhone());
    mList = findList("uiList");
    registerXEventListener(mList, XList::CONTAINER_SELECTED, &SelectColony::onRowTapped);
    // Asked for after the layout has loaded, since the answer is put into "uiList" and "uiMap".
    call("location/players", Value::object(), &SelectColony::showColonies);
}

void SelectColony::showColonies(NetRequest& request) {
    const Value& answer = request.data();
    // The number of players from which a colony counts as full. With 500, a colony of 500 players
    // is full and one of 499 is not; if the answer has no such number, none is marked.
    const Value& fullFrom = answer["full"];
    // The colonies come either under "colonies" or as the answer itself.
    for (Value colony : (answer.has("colonies") ? answer["colonies"] : answer).items()) {
        if (colony["active"].truthy()) {
            addColony(colony.set("full", fullFrom.isSet() && colony["players"].toInt() >= fullFrom.toInt()));
        }
    }
    preselect();
}

void SelectColony::addColony(const Value& colony) {
    SelectColonyContainer* row = mList->addContainer(make<SelectColonyContainer>(this, colony));
    XButton* marker = findSafe("uiMap").addChild(make<XButton>(this, templateLayout("tColonyPin")));
    marker->setName("uiBtColony");
    marker->setX(colony["pos"]["x"].toNumber(0) * MAP_SCALE);
    // The map's y axis runs against that of the world, and the lift is in map units, so it is not
    // scaled. A colony at x 100, y 40 gets its pin at x 50, y -35.
    marker->setY(-colony["pos"]["y"].toNumber(0) * MAP_SCALE - PIN_LIFT);
    marker->setTooltip(row->nameKey());
    marker->setData(row->id());
    mOffers[row->id()] = {marker, row};
}

void SelectColony::preselect() {
    // Without a single active colony there is no first row to take.
    if (mOffers.empty()) {
        return;
    }
    SelectColonyContainer* row = mList->rows<SelectColonyContainer>().front();
    const Globals& launch = Globals::instance();
    if (const Value invitedTo = launch.getValue("colony"); invitedTo.isSet()) {
        TrackingManager::instance().trackEvent("rlFriendInvite", launch.getValue("u").toText(),
                                               std::to_string(ProfileManager::instance().accountId()));
        // The invitation wins over the first row only if its colony is on offer; an inactive one
        // was left out by showColonies(). The event above is tracked in both cases.
        if (const auto offer = mOffers.find(invitedTo.toInt()); offer != mOffers.end()) {
            row = offer->second.row;
        }
    }
    row->setRecommended(true);
    selectColony(row->id());
    mList->rearrange();
    mList->centerOn(row);
}

void SelectColony::selectColony(int id) {
    // The old selection is cleared before the new one is shown, so a tap on the selected colony
    // leaves it selected. From 3 to 5, the exchange returns 3 to be cleared and stores 5.
    showSelection(std::exchange(mSelectedId, id), false);
    showSelection(id, true);
}

void SelectColony::showSelection(int id, bool selected) {
    // An id without an offer is passed over, as with the initial 0 of mSelectedId when no colony
    // has that id.
    if (const auto offer = mOffers.find(id); offer != mOffers.end()) {
        offer->second.marker->setScale(selected ? SELECTED_PIN_SCALE : 1);
        offer->second.marker->applyTemplate(selected ? "tPinTaken" : "tPinOpen");
        offer->second.row->setSelected(selected);
    }
}

void SelectColony::onRowTapped(XEvent& event) {
    if (const auto* row = event.subjectAs<SelectColonyContainer>()) {
        selectColony(row->id());
    }
}

void SelectColony::onMarkerTapped(XButton& marker) {
    selectColony(marker.data().toInt());
    // The row may be scrolled out of view when the choice is made on the map. The lookup cannot
    // miss, since addColony() stores an offer for the id of each pin.
    mList->centerOn(mOffers.at(mSelectedId).row);
}

void SelectColony::startInSelectedColony() {
    const auto* row = ChoiceRow::firstSelected<SelectColonyContainer>(*mList);
    if (!row) {
        return;
    }
    // Without a token there is no account to start with, so the player begins as a guest.
    if (ProfileManager::instance().token().empty()) {
        startAnon(row->id());
    } else {
        start(row->id());
    }
}

} // namespace quellan
