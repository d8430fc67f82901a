#include "screens/transporter/TransporterSelector.h"

#include "game/data/TransporterTypes.h"
#include "game/plugins/InventoryManager.h"
#include "game/plugins/Item.h"
#include "game/utils/GoodUtils.h"
#include "game/world/entities/EntityManager.h"
#include "game/world/entities/Transporter.h"
#include "screens/ChatLink.h"
#include "screens/TextFitting.h"
#include "screens/location/EconomyDisplay.h"
#include "screens/map/TurningModel.h"
#include "screens/transporter/TransporterItemScreen.h"
#include "support/Numbered.h"
#include "system/UI/XRendererHook.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/locale/Loca.h"

namespace quellan {

namespace {

constexpr double MODEL_SCALE = 0.3;

} // namespace

Transporter* TransporterSelector::transporter() const {
    return as<Transporter>(entity());
}

void TransporterSelector::setUp() {
    BaseSelector::setUp();
    load("TransporterSelector.xml");
    listenToButtons();
}

void TransporterSelector::onLoadComplete() {
    mModel = registerObject(make<TurningModel>(find<XRendererHook>("uiHook")));
    BaseSelector::onLoadComplete();
}

void TransporterSelector::setID(int transporterId) {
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
    if (mItemScreen) {
        // Another player's plugins are not the player's to change.
        shown->playerTransporter() ? mItemScreen->setReceiver(*shown) : mItemScreen->close();
    }
    setGoodGroup(findImage("uiImgGoodGroup"), shown->goodGroupType());
    mModel->show(shown->createMesh(MODEL_SCALE));
}

void TransporterSelector::close() {
    mTracks.clear();
    BaseSelector::close();
}

void TransporterSelector::onDispose() {
    mTracks.clear();
    BaseSelector::onDispose();
}

void TransporterSelector::onDataUpdate() {
    const Transporter* shown = transporter();
    if (!shown || isClosed()) {
        return;
    }
    XDisplayObject& nameBlock = findSafe("uiNameBlock");
    nameBlock.setData(chatLink(ChatDataTypes::TRANSPORTER, shown->id()));
    nameBlock.setText("uiTxtType", shown->typeName());
    nameBlock.setPlainText("uiTxtName", shown->name());
    shortenToFit(nameBlock.findText("uiTxtName"));

    setVisible("uiSell", !shown->isBonus());
    setVisible("uiImgBoosted", shown->boost());
    setText("uiTxtHourlyRevenue", Loca::currency(shown->profitHour()));
    setText("uiTxtCondition", Loca::percentage(shown->condition()));
    setText("uiTxtMaintenance", Loca::translate("SID_MAINTENANCE", {shown->repairCosts()}));
    setText("uiTxtCapacity", Loca::number(shown->capacity()));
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
    mTracks.clear();
    const std::vector<RouteStop>& stops = transporter()->stops();
    for (std::size_t i = 0; i < stops.size(); ++i) {
        mTracks.addTrack(stops[i].locationId, stops[(i + 1) % stops.size()].locationId);
    }
}

void TransporterSelector::showSpeed() {
    setText("uiTxtSpeed", Loca::speed(transporter()->currentSpeed() * TransporterTypes::speedFactor()));
}

void TransporterSelector::showLeg() {
    const int origin = transporter()->origin();
    const int destination = transporter()->destination();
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
    hold.setAnimation(loaded && !transporter()->isGoodGood(good) ? "glow" : "");
    setText("uiTxtCurrentGoodAmount", Loca::number(transporter()->currentGoodAmount()));
    if (loaded) {
        hold.setImage("uiImgCurrentGoodIcon", GoodUtils::getIcon(good));
    }
}

void TransporterSelector::setItem(int itemId) {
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

} // namespace quellan
