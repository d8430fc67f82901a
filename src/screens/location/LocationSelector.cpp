/*
 * Fills the panel of a location and moves it between a normal state, with the goods taken and
 * made, and the ranking for one chosen good. The good travels as button data: showInputs and
 * showOutputs write it, and the click handlers read it back and pass it to goodChosen, which
 * remembers the choice, changes the state and requests the entries that onTransports lists. Data
 * events and ticks run through the same methods again, and can come at a time when location() is
 * null. The visible blocks follow from the screen state once a transition has finished.
 */
#include "screens/location/LocationSelector.h"

#include <fmt/core.h>
#include <algorithm>
#include <iterator>
#include <string>
#include <string_view>
#include <vector>

#include "game/Notices.h"
#include "game/manager/StateManager.h"
#include "game/world/data/TrackManager.h"
#include "game/world/entities/Colony.h"
#include "game/world/entities/Factory.h"
#include "screens/ChatLink.h"
#include "screens/Root.h"
#include "screens/guild/GuildInfo.h"
#include "screens/location/EconomyDisplay.h"
#include "screens/location/PlayerTransportsContainer.h"
#include "screens/overlay/Gameoverlay.h"
#include "screens/transporter/route/MiniSchedule.h"
#include "support/Numbered.h"
#include "system/UI/XButton.h"
#include "system/UI/XList.h"
#include "system/UI/XUIManager.h"
#include "system/clock/Countdown.h"
#include "system/locale/Loca.h"
#include "system/network/NetRequest.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

// Positions in mHelpParams. setUp creates one empty string for each, so that both can be assigned
// by index; a further value here needs a further string there.
enum HelpParam { HELP_PLACE, HELP_GOOD };

std::string goodTooltip(GoodType good) {
    return fmt::format("{}\n{}\n{}", GoodUtils::getName(good), Loca::translate("SID_TT_TRANSPORT_LIST"),
                       Loca::translate("SID_TT_TRANSPORT_GOOD"));
}

/// A connection at such a factory would open no further track.
bool isEnclosedFactory(Location& location) {
    // all_of is also true for an empty range, so a factory without connected locations counts as
    // enclosed too.
    const auto isConnected = [](int id) { return TrackManager::instance().isUserLocation(id); };
    return as<Factory>(&location) && std::ranges::all_of(location.getConnectedLocations(), isConnected);
}

} // namespace

// Looked up at each call instead of being kept, and null is a possible answer: onLoadComplete
// closes the panel on it, and the event handlers skip the work that needs a location.
Location* LocationSelector::location() const {
    return as<Location>(entity());
}

void LocationSelector::setUp() {
    BaseSelector::setUp();
    mHelpParams = {"", ""};
    listenToButtons();
}

// The handlers read the good when the button is clicked, not when they are bound, so a slot can be
// given another good without binding it again. Names in the layout count from 1, hence uiBtGoodIn1
// to uiBtGoodIn4.
void LocationSelector::listenToButtons() {
    for (int number = 1; number <= GOOD_SLOTS; ++number) {
        onClick(numbered("uiBtGoodIn", number),
                [this](XButton& button) { goodChosen(GoodType{button.data().toInt()}, false); });
        onClick(numbered("uiBtOutput", number),
                [this](XButton& button) { goodChosen(GoodType{button.data().toInt()}, true); });
    }
    onClick("uiBtGuild", [this] { Root::addScreen(make<GuildInfo>(location()->guildId())); });
    onClick("uiBtConnect", [this] {
        // Asked again at the click, since the button's visibility dates from the last data update.
        if (location()->isAccessible()) {
            TrackManager::instance().startBuyDialog(entityId());
        }
    });
    // With a truthy "back" in its data this button goes one step back, which still closes a panel
    // that was opened on a preselected good.
    onClick("uiBtClose", [this](XButton& button) { button.data()["back"].truthy() ? goBack() : close(); });
    onClick("uiBtBack", &LocationSelector::goBack);
    onClick("uiBtTransportGood", &LocationSelector::openQuickSend);
}

void LocationSelector::onLoadComplete() {
    mTransportList = findList("uiListTransports");
    mGoodsList = findList("uiListAllGoods");
    BaseSelector::onLoadComplete();
    // Has to come before the listeners and the preselection, which dereferences the location.
    if (!location()) {
        close();
        return;
    }
    StateManager& state = StateManager::instance();
    // isEnclosedFactory depends on which locations TrackManager counts as the user's, so the
    // connect button has to be decided again when one is added.
    registerXEventListener(TrackManager::instance(), TrackManager::NEW_LOCATION_EVENT, &LocationSelector::onDataUpdate);
    registerXEventListener(state, StateManager::NEW_LOCATION_TICK_TIME, &LocationSelector::onLocationTick);
    registerXEventListener(state, StateManager::NEW_SCORE_TICK_TIME, &LocationSelector::onScoreTick);
    restartCountdown(mLocationTick, state.nextLocationTick(), "uiTxtTick");
    restartCountdown(mScoreTick, state.nextScoreTick(), "uiTxtScoreTick");
    // A click knows from its button whether the good is an output; here that has to be looked up.
    // At level 0 goodChosen returns after its toast, and the panel stays in the normal state set
    // just before.
    if (mPreselection > 0) {
        forceScreenState(STATE_NORMAL);
        goodChosen(GoodType{mPreselection}, location()->isOutputGood(GoodType{mPreselection}));
    }
}

void LocationSelector::setID(int locationId) {
    // Comes first because location() goes by the entity that belongs to the id.
    BaseSelector::setID(locationId);
    if (Location* shown = location()) {
        shown->updateData();
        mHelpParams[HELP_PLACE] = shown->typeName() + " " + shown->name();
    }
}

void LocationSelector::update() {
    // Not only at the opening: the marker also comes when the camera arrives from afar.
    if (Location* shown = location(); shown && shown->miniInfo()) {
        shown->showMiniInfo(false);
    }
    BaseSelector::update();
}

// Moves the panel right just far enough for its leftmost part to clear the left side, but not past
// the right margin. With a canvas of 1000, a left side of 300 and a reach of 250 the centre should
// be at 550, so x grows by 50. If the panel is 800 wide and the right margin 50, the limit is 1000
// - 50 - 400 = 550, and a larger left side moves it no further.
void LocationSelector::setX(double x) {
    double reach = 0; // from the panel's centre to the left, which grows with a list
    for (const std::string_view name : {"uiNameBlock", "uiBtGoodIn1"}) {
        const XDisplayObject& element = findSafe(name);
        reach = std::max(reach, element.width() / 2 - element.x());
    }
    const double canvas = XUIManager::instance().bounds().width;
    const double centre = std::min(Gameoverlay::leftSide() + reach, canvas - Gameoverlay::RIGHT_SIDE - width() / 2);
    // x is an offset from the middle of the canvas. The 0 keeps the panel from moving left when
    // the middle already leaves enough room.
    BaseSelector::setX(x + std::max(0.0, centre - canvas / 2));
}

void LocationSelector::onDispose() {
    // Not when it closes, since the marker would show through the fading panel.
    if (Location* shown = location()) {
        shown->refresh();
    }
    if (mTransportList) {
        mTransportList->recycleContainer();
    }
    BaseSelector::onDispose();
}

// The former countdown has to end first, or two of them would write to the same text.
void LocationSelector::restartCountdown(Ref<Countdown>& countdown, int seconds, std::string_view text) {
    kill(countdown);
    countdown = registerObject(make<Countdown>(seconds, true, findText(text)));
}

void LocationSelector::onLocationTick() {
    if (location()) {
        location()->updateData();
    }
    restartCountdown(mLocationTick, StateManager::instance().nextLocationTick(), "uiTxtTick");
}

// Choosing the remembered good again is what refreshes an open ranking. In the normal state only
// the countdown starts anew.
void LocationSelector::onScoreTick() {
    if (screenState() == STATE_HIGHSCORE) {
        goodChosen(mSelectedGood, mSelectedFetch);
    }
    restartCountdown(mScoreTick, StateManager::instance().nextScoreTick(), "uiTxtScoreTick");
}

void LocationSelector::onDataUpdate() {
    if (!location()) {
        return;
    }
    findSafe("uiNameBlock").setData(chatLink(ChatDataTypes::LOCATION, entityId()));
    showInputs();
    showOutputs();
    showConnectButton();
}

XDisplayObject& LocationSelector::inputHolder() {
    XDisplayObject* holder = find("uiInButtonContainer");
    return holder ? *holder : *this;
}

void LocationSelector::showInputs() {
    const Location::Goods& goods = location()->primary();
    for (int slot = 0; slot < GOOD_SLOTS; ++slot) {
        // Searched for inside the holder because fillGoodsList gives the rows of the list the same
        // names.
        XDisplayObject& button = inputHolder().findSafe(numbered("uiBtGoodIn", slot + 1));
        // With two goods, slots 0 and 1 are shown while 2 and 3 are hidden. The visibility then
        // guards goods[slot] against an index past the end.
        button.setVisible(location()->phaseOk() && slot < std::ssize(goods));
        if (button.visible()) {
            showInput(button, goods[slot]);
        }
    }
    if (mGoodsList) {
        // Each row has carried its good as data since fillGoodsList made it, so prices and stocks
        // are renewed without building the rows again.
        for (XContainer* row : mGoodsList->rows<XContainer>()) {
            showInput(*row, GoodType{row->data().toInt()});
        }
    }
}

// Serves the fixed buttons and the rows of the list alike. The good has to be in the data, since
// that is where the click handlers and the refresh in showInputs find it.
void LocationSelector::showInput(XDisplayObject& button, GoodType good) {
    const Location& shown = *location();
    button.setData(good);
    button.setTooltip(goodTooltip(good));
    button.setText("uiTxtGood", GoodUtils::getName(good));
    button.setText("uiTxtPrice", Loca::currency(shown.getPrice(good)));
    button.setTooltip("uiImgProgressBG",
                      Loca::translate("SID_X_OF_Y", {shown.getStorageValue(good), shown.capacity()}));
    showGood(button, good, "uiImgButton");
    showStock(button, Utils::fSat(fillOf(shown, good)), shown.getStorageDelta(good) > 0);
}

void LocationSelector::showOutputs() {
    const Location::Goods& goods = location()->output();
    // The layout decides how many blocks there are: the loop ends at the first number that is not
    // found, so the numbers must have no gap. Clicks are bound for the first GOOD_SLOTS of them.
    for (int slot = 0; XDisplayObject* block = find(numbered("uiOutput", slot + 1)); ++slot) {
        // The index is tested before the good is read. A good whose phase is not reached hides its
        // own block, and those after it keep their places.
        block->setVisible(slot < std::ssize(goods) && GoodUtils::isGoodPhaseOk(goods[slot]));
        if (block->visible()) {
            XDisplayObject& button = block->findSafe(numbered("uiBtOutput", slot + 1));
            button.setData(goods[slot]);
            button.setTooltip(goodTooltip(goods[slot]));
            block->setText("uiTxtGood", GoodUtils::getName(goods[slot]));
            showGood(*block, goods[slot], "uiImgButton");
        }
    }
}

void LocationSelector::showConnectButton() {
    Location& shown = *location();
    setVisible("uiBtConnect", !shown.connected() && shown.isAccessible() && !isEnclosedFactory(shown));
}

void LocationSelector::goodChosen(GoodType good, bool fetch) {
    if (!location()) {
        return;
    }
    if (location()->level() == 0) {
        Notices::toast("SID_SI_FACTORY_NOT_BUILD_YET");
        return;
    }
    mSelectedGood = good;
    mSelectedFetch = fetch;
    mHelpParams[HELP_GOOD] = GoodUtils::getName(good);
    // Filled at the first choice and then kept. Once there are rows, the test also prevents a
    // second listener, which would choose a good twice per click.
    if (mGoodsList && mGoodsList->length() == 0) {
        fillGoodsList();
    }
    highlightGood(good);
    enterState(STATE_HIGHSCORE, "uiTransportsBlock");
    findSafe("uiTransportsBlock").setText("uiTxtMenu", GoodUtils::getName(good));
    kill(mTransportsRequest); // Its answer could otherwise overtake this one's.
    mTransportsRequest =
        call("location/transports", {{"locationId", entityId()}, {"goodType", good}}, &LocationSelector::onTransports);
}

void LocationSelector::fillGoodsList() {
    for (const GoodType good : location()->input()) {
        const auto row = make<XContainer>(this, templateLayout("tBtGoodIn"));
        // The row is not in the list yet, so the first one meets a length of 0 and becomes
        // uiBtGoodIn1.
        row->setName(numbered("uiBtGoodIn", mGoodsList->length() + 1));
        showInput(*row, good);
        mGoodsList->addContainer(row);
    }
    registerXEventListener(mGoodsList, XList::CONTAINER_SELECTED, [this](XEvent& event) {
        goodChosen(GoodType{event.subjectAs<XContainer>()->data().toInt()}, false);
    });
}

// A rank that is present stays and does not advance the counter: 7, none, none becomes 7, 1, 2.
std::vector<Value> LocationSelector::withRanks(const Value& entries) {
    std::vector<Value> ranked(entries.items().begin(), entries.items().end());
    int unranked = 0;
    for (Value& entry : ranked) {
        if (!entry["rank"].truthy()) {
            entry.set("rank", ++unranked);
        }
    }
    return ranked;
}

void LocationSelector::onTransports(NetRequest& request) {
    const Colony* colony = as<Colony>(location());
    // mSelectedGood belongs to this answer, because goodChosen ends the former request whenever it
    // sets another good.
    const bool earnsPoints = colony && colony->isPrimaryGood(mSelectedGood);
    mTransportList->recycleContainer();
    for (Value& entry : withRanks(request.data())) {
        if (!earnsPoints) {
            // Without a score the entry reads as 0 in showEntry, which then hides the points.
            entry.erase("score");
        }
        mTransportList->addContainer(PlayerTransportsContainer::create(this, entry));
    }
    setVisible("uiTxtNoTransports", mTransportList->length() == 0);
}

// Shows the incoming block only. The outgoing one stays until onScreenTransititonFinished hides
// it, so that it can still be seen during the transition.
void LocationSelector::enterState(std::string_view state, std::string_view block) {
    translateScreenState(state);
    setVisible(block, true);
}

void LocationSelector::onScreenTransititonFinished() {
    const bool ranking = screenState() == STATE_HIGHSCORE;
    setVisible("uiDefaultBlock", screenState() == STATE_NORMAL);
    setVisible("uiTransportsBlock", ranking);
    setVisible("uiInButtonContainer", !ranking);
    setVisible("uiListAllGoods", ranking);
}

// The input buttons replace the list before the transition begins. On the way to the ranking they
// are exchanged only when it has finished.
void LocationSelector::restoreNormalState() {
    setVisible("uiInButtonContainer", true);
    setVisible("uiListAllGoods", false);
    enterState(STATE_NORMAL, "uiDefaultBlock");
    highlightGood(NO_GOOD);
}

void LocationSelector::goBack() {
    mPreselection > 0 ? close() : restoreNormalState();
}

void LocationSelector::openQuickSend() {
    if (!isScreenOpen<MiniSchedule>()) {
        close();
        Root::addScreen(make<MiniSchedule>(entityId(), mSelectedGood, mSelectedFetch));
    }
}

} // namespace quellan
