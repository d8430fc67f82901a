/*
 * Fills the detail panel of one transporter and runs its buttons. setID switches the panel to
 * another transporter, registers for its events and shows its mesh, while onDataUpdate rewrites
 * the figures and lights the route anew. The lit tracks are remembered in a list, because they
 * have to be put out before another route is lit and when the panel closes or is disposed of.
 * Actions meant for the owner pass through onOwnersClick, which checks at each click whose
 * transporter is shown.
 */
#include "screens/transporter/TransporterSelector.h"

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/Notices.h"
#include "game/data/TransporterTypes.h"
#include "game/plugins/InventoryManager.h"
#include "game/plugins/Item.h"
#include "game/profile/ProfileManager.h"
#include "game/schedule/ScheduleManager.h"
#include "game/utils/GoodUtils.h"
#include "game/world/data/TrackManager.h"
#include "game/world/entities/EntityManager.h"
#include "game/world/entities/Transporter.h"
#include "screens/ChatLink.h"
#include "screens/EnterText.h"
#include "screens/PopUp.h"
#include "screens/Root.h"
#include "screens/TextFitting.h"
#include "screens/location/EconomyDisplay.h"
#include "screens/map/TurningModel.h"
#include "screens/transporter/BuyTransporter.h"
#include "screens/transporter/items/TransporterItemScreen.h"
#include "support/Numbered.h"
#include "system/UI/XButton.h"
#include "system/UI/XRendererHook.h"
#include "system/dwh/TrackingManager.h"
#include "system/locale/Loca.h"

namespace quellan {
namespace {

constexpr double MODEL_SCALE = 0.3;

void track(std::string_view action) {
    TrackingManager::instance().trackEvent("transporter", action, "selector");
}

} // namespace

// The result can be null: setID then closes the panel and onDataUpdate returns. The show methods
// and highlightRoute do not test it, so they may run only while a transporter is shown.
Transporter* TransporterSelector::transporter() const {
    return as<Transporter>(entity());
}

void TransporterSelector::setUp() {
    BaseSelector::setUp();
    load("TransporterSelector.xml");
    listenToButtons();
}

void TransporterSelector::onLoadComplete() {
    // setID uses mModel without a test, so the model has to exist before the base class finishes
    // loading and anything can ask for a transporter.
    mModel = registerObject(make<TurningModel>(find<XRendererHook>("uiHook")));
    BaseSelector::onLoadComplete();
}

void TransporterSelector::setID(int transporterId) {
    // Choosing the transporter already shown would otherwise register the listeners and build the
    // mesh a second time.
    if (entity() && entity()->id() == transporterId) {
        return;
    }
    BaseSelector::setID(transporterId);
    Transporter* shown = transporter();
    if (!shown) {
        close();
        return;
    }
    registerXEventListener(shown, Transporter::START_ROUTE, &TransporterSelector::showSpeed);
    registerXEventListener(shown, Transporter::WAIT, &TransporterSelector::showSpeed);
    registerXEventListener(shown, Transporter::ITEM_CHANGE_EVENT, &TransporterSelector::onDataUpdate);
    // An open plugin screen follows the panel to the next transporter instead of being opened
    // anew.
    if (mItemScreen) {
        // Another player's plugins are not the player's to change.
        shown->playerTransporter() ? mItemScreen->setReceiver(*shown) : mItemScreen->close();
    }
    setGoodGroup(findImage("uiImgGoodGroup"), shown->goodGroupType());
    mModel->show(shown->createMesh(MODEL_SCALE));
}

void TransporterSelector::close() {
    // The tracks outlive the panel, so their highlight would stay on the map if it were not taken
    // off here.
    unhighlightRoute();
    BaseSelector::close();
}

void TransporterSelector::onDispose() {
    // Covers a disposal that did not go through close. After a close it does nothing, because the
    // list of tracks is already empty.
    unhighlightRoute();
    BaseSelector::onDispose();
}

void TransporterSelector::onDataUpdate() {
    const Transporter* shown = transporter();
    // An update that arrives after close must stop here, or highlightRoute would light the route
    // again with nothing left to put it out until disposal.
    if (!shown || isClosed()) {
        return;
    }
    XDisplayObject& nameBlock = findSafe("uiNameBlock");
    nameBlock.setData(chatLink(ChatDataTypes::TRANSPORTER, shown->id()));
    nameBlock.setText("uiTxtType", shown->typeName());
    showShortened(nameBlock, "uiTxtName", shown->name());

    setVisible("uiSell", !shown->isBonus());
    setVisible("uiImgBoosted", shown->boost());
    setText("uiTxtHourlyRevenue", Loca::currency(shown->profitHour()));
    setText("uiTxtCondition", Loca::percentage(shown->condition()));
    setText("uiTxtMaintenance", Loca::translate("SID_MAINTENANCE", {shown->repairCosts()}));
    setText("uiTxtCapacity", Loca::number(shown->capacity()));
    // Reliability and efficiency are fractions and are scaled for display, so 0.85 is passed on as
    // 85. The condition above goes in as it is.
    setText("uiTxtReliability", Loca::percentage(shown->reliability() * 100));
    setText("uiTxtEfficiency", Loca::percentage(shown->efficiency() * 100));
    showSpeed();
    showPluginColors(findSafe("uiMiniInfoBlock"), *shown);
    showLeg();
    showLoad();
    setItem(shown->slots().front());
    highlightRoute();
}

void TransporterSelector::highlightRoute() {
    // The stops may have changed since the last update, so the old route is put out before the new
    // one is lit.
    unhighlightRoute();
    const std::vector<ScheduleEntry>& stops = transporter()->stops();
    // The modulo closes the circle: stops at 3, 7 and 9 give the pairs 3-7, 7-9 and 9-3. A pair
    // without a track is skipped, and with no stops the loop does not run.
    for (std::size_t i = 0; i < stops.size(); ++i) {
        const int next = stops[(i + 1) % stops.size()].locationId;
        if (Track* track = TrackManager::instance().getTrack(stops[i].locationId, next)) {
            track->setHighlight(true);
            mHighlightedTracks.emplace_back(track);
        }
    }
}

void TransporterSelector::unhighlightRoute() {
    // The exchange empties the member before the loop, so a repeated call finds nothing to do. The
    // references are weak, and a track that has gone in the meantime is passed over.
    for (const Weak<Track>& track : std::exchange(mHighlightedTracks, {})) {
        if (track) {
            track->setHighlight(false);
        }
    }
}

void TransporterSelector::showSpeed() {
    setText("uiTxtSpeed", Loca::speed(transporter()->currentSpeed() * TransporterTypes::speedFactor()));
}

void TransporterSelector::showLeg() {
    const int origin = transporter()->origin();
    const int destination = transporter()->destination();
    // A leg needs two positive ids that differ. From 4 to 9 counts as under way, while 4 to 4, or
    // an id of 0 on either side, shows the parked text instead.
    const bool underWay = origin > 0 && destination > 0 && origin != destination;
    setText("uiTxtOrigin", underWay ? EntityManager::instance().getName(origin) : "");
    setText("uiTxtDestination", underWay ? EntityManager::instance().getName(destination) : "");
    setVisible("uiLeg", underWay);
    setVisible("uiTxtParked", !underWay);
}

void TransporterSelector::showLoad() {
    const GoodType good = transporter()->currentGoodType();
    const bool loaded = good != NO_GOOD;
    XDisplayObject& hold = findSafe("uiImgCurrentGood");
    hold.setVisible("uiImgCurrentGoodIcon", loaded);
    hold.setTooltip(loaded ? GoodUtils::getName(good) : "");
    // The glow marks a load that isGoodGood turns down. An empty hold gets the empty animation
    // name, which also replaces a glow left from the load before.
    hold.setAnimation(loaded && !transporter()->isGoodGood(good) ? "glow" : "");
    setText("uiTxtCurrentGoodAmount", Loca::number(transporter()->currentGoodAmount()));
    // NO_GOOD has no icon to look up here. The previous picture stays in place, but it was hidden
    // above.
    if (loaded) {
        hold.setImage("uiImgCurrentGoodIcon", GoodUtils::getIcon(good));
    }
}

void TransporterSelector::setItem(int itemId) {
    // An id without an item gives null, which is the empty slot: the plain background and the "no
    // plugin" text show, and the item's parts are hidden. Both cases set every visibility, so
    // nothing lingers from the item shown before.
    const Item* item = InventoryManager::instance().getItem(itemId);
    XDisplayObject& slot = findSafe("uiPluginBlock");
    slot.setImage("uiBtPlugin", item ? item->bg() : "bt_round_plugin");
    for (const std::string_view part : {"uiImgPlugin", "uiImgItemLevel", "uiImgItemBonus"}) {
        slot.setVisible(part, item != nullptr);
    }
    slot.setVisible("uiTxtNoPlugin", !item);
    if (item) {
        slot.setImage("uiImgIcon", item->icon());
        slot.setText("uiTxtItemLevel", levelText(item->level()));
        slot.setText("uiTxtItemBonus", item->bonusText());
        slot.findSafe("uiTxtItemBonus").applyTemplate(numbered("tItemColor", enumValue(item->rarity())));
    }
}

void TransporterSelector::listenToButtons() {
    onOwnersClick("uiBtPlugin", &TransporterSelector::openPlugins);
    onOwnersClick("uiBtBoost", &TransporterSelector::toggleBoost);
    onOwnersClick("uiBtSell", &TransporterSelector::askToSell);
    onOwnersClick("uiBtName", &TransporterSelector::askForName);
    onOwnersClick("uiBtSchedule", &TransporterSelector::editRoute);
    // Repair and paging are registered without the owner's check, so they also work on another
    // player's transporter.
    onClick("uiBtMaintenance", [this](XButton& button) {
        track("repair");
        transporter()->repair(&button);
    });
    onClick("uiBtNext", [this] { setID(transporter()->next().id()); });
    onClick("uiBtPrevious", [this] { setID(transporter()->previous().id()); });
}

void TransporterSelector::onOwnersClick(std::string_view button, void (TransporterSelector::*action)()) {
    // Ownership is tested at the click and not at registration, because the same buttons serve
    // whichever transporter setID shows later.
    onClick(button, [this, action] {
        if (transporter()->playerTransporter()) {
            (this->*action)();
        } else {
            Notices::toast("SID_SI_TRANSPORTER_NOT_ACCESSIBLE", "bt_round_watchtransport");
        }
    });
}

void TransporterSelector::openPlugins() {
    track("plugin");
    // Only one plugin screen may be open. The listener below clears the pointer when that screen
    // closes, which is what lets the next click open a new one.
    if (mItemScreen) {
        return;
    }
    mItemScreen = addChild(make<TransporterItemScreen>(transporter()));
    translateScreenState(STATE_PLUGIN);
    registerXEventListener(mItemScreen, SCREEN_CLOSED, [this] {
        mItemScreen = nullptr;
        translateScreenState(STATE_NORMAL);
    });
}

void TransporterSelector::toggleBoost() {
    track("toggleBoost");
    transporter()->toggleBoost(findButton("uiBtBoost"));
}

void TransporterSelector::askToSell() {
    // The reference is fixed when the question is asked, so paging to another transporter before
    // the answer does not change which one is sold.
    Transporter& offered = *transporter();
    const auto onAnswer = [&offered](int result) {
        if (result == PopUp::RESULT_A) {
            track("sell");
            offered.sell();
        } else if (result == PopUp::RESULT_B) {
            // Replacing sells nothing here: it opens the purchase screen with the offered
            // transporter passed along. Any result other than A or B leaves everything as it was.
            Root::addScreen(make<BuyTransporter>(ProfileManager::instance().homeColonyId(), &offered));
        }
    };
    const std::string question = Loca::translate("SID_SELL_TRANSPORTER_MESSAGE", {offered.name(), offered.sellPrice()});
    Root::addScreen(PopUp::createABPopUp("SID_SELL_TRANSPORTER", question, "SID_SELL", "SID_REPLACE",
                                         {&offered, onAnswer}, offered.icon()));
}

void TransporterSelector::askForName() {
    const auto onAnswer = [this](const std::optional<std::string>& name) {
        // No name or an empty one changes nothing. The transporter is tested again because it may
        // have gone while the dialog was open.
        if (name && !name->empty() && transporter()) {
            track("rename");
            transporter()->rename(*name, findButton("uiBtName"));
        }
    };
    addChild(make<EnterText>("SID_RENAME_TRANSPORTER_TITLE", "SID_RENAME_TRANSPORTER_MESSAGE", transporter()->name(),
                             EnterText::ResultCallback{this, onAnswer}, transporter()->icon()));
}

void TransporterSelector::editRoute() {
    track("schedule");
    // Closing first takes the highlight off the route before the schedule editor starts. The id is
    // read afterwards, so close has to leave it in place.
    close();
    ScheduleManager::instance().start(entityId());
}

} // namespace quellan
