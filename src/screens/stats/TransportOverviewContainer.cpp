/*
 * Shows one location with the goods that the fleet loads and unloads there. The owner first calls
 * add for each stop, which sums the amounts by good; updateDisplay then rebuilds the areas from
 * these sums, and does so again when the location reports new data. The total also forms the sort
 * key, so the adds must come before the list is sorted.
 */
#include "screens/stats/TransportOverviewContainer.h"

#include <algorithm>
#include <string>
#include <string_view>

#include "game/utils/GoodUtils.h"
#include "game/world/WorldScene.h"
#include "game/world/entities/Factory.h"
#include "screens/guild/GuildLogo.h"
#include "system/locale/Loca.h"

namespace quellan {

namespace {

constexpr double GOOD_GAP = 20;

} // namespace

// The id must belong to an existing location, as setUp and the display methods use it directly.
// Whether it is a factory decides the template, the image and the sort group.
TransportOverviewContainer::TransportOverviewContainer(XLibrary* context, int locationId)
    : XContainer(context, templateLayout(Factory::find(locationId) ? "tFactoryContainer" : "tLocationContainer")),
      mLocation(Location::find(locationId)),
      mIsFactory(Factory::find(locationId) != nullptr) {}

void TransportOverviewContainer::setUp() {
    XContainer::setUp();
    // Kept before addGood can make the row taller, as it is the distance between lines of goods.
    mLineHeight = height();
    setText("uiTxtLocationName", mLocation->name());
    setText("uiTxtLocationType", mLocation->typeName());
    setImage("uiImgLocation", mIsFactory ? "bt_round_white_production" : "bt_round_white_habitat");
    registerXEventListener(mLocation, Location::DATA_UPDATE, &TransportOverviewContainer::updateDisplay);
    onClick("uiBtLocation", &TransportOverviewContainer::locate);
}

void TransportOverviewContainer::add(GoodType load, GoodType unload, int amount) {
    // A stop may only load or only unload; the side without a good adds nothing.
    if (load > NO_GOOD) {
        mLoads[load] += amount;
        mSum += amount;
    }
    if (unload > NO_GOOD) {
        mUnloads[unload] += amount;
        mSum += amount;
    }
}

std::string TransportOverviewContainer::getSortValue(std::string_view /*tag*/) const {
    // "B" sorts before "D", so factories follow the other places; within a group the larger sum
    // comes first.
    return (mIsFactory ? "D" : "B") + descendingSortKey(mSum);
}

void TransportOverviewContainer::updateData() {
    mLocation->updateData();
}

void TransportOverviewContainer::updateDisplay() {
    // The area is optional in the template. It belongs only in that of factories, because
    // showLoads reads the waiting time from a Factory.
    if (XDisplayObject* area = find("uiContentLoad")) {
        showLoads(*area);
    }
    showUnloads(findSafe("uiContentUnload"));
    find<GuildLogo>("uiIconGuild")->setGuildId(mLocation->guildId());
}

void TransportOverviewContainer::showLoads(XDisplayObject& area) {
    // addGood places each good by the number of children, so old ones must go first.
    area.removeChildren();
    const std::string wait = Loca::time(as<Factory>(mLocation)->waitTime());
    for (const auto& [good, amount] : mLoads) {
        addGood(area, "tLoadContainer", good, amount).setText("uiTxtTime", wait);
    }
}

void TransportOverviewContainer::showUnloads(XDisplayObject& area) {
    area.removeChildren();
    const int capacity = mLocation->capacity();
    for (const auto& [good, amount] : mUnloads) {
        XDisplayObject& element = addGood(area, "tUnloadContainer", good, amount);
        const int stored = mLocation->getStorageValue(good);
        // The 1 prevents a division by zero. The bar is capped, but the tooltip is not: 150 of 100
        // fills it just once.
        const double fillLevel = static_cast<double>(stored) / std::max(1, capacity);
        element.findSafe("uiImgProgress").setRelativeWidth(std::clamp(fillLevel, 0.0, 1.0));
        element.setTooltip("uiImgProgressBG",
                           translate("SID_X_OF_Y_STRING", {Loca::amount(stored), Loca::amount(capacity)}));
        element.setText("uiTxtPrice", Loca::currency(mLocation->getPrice(good)));
    }
}

/// Goods that do not fit beside each other go on in a further line, by which the row grows.
XDisplayObject& TransportOverviewContainer::addGood(XDisplayObject& area, std::string_view templateName, GoodType good,
                                                    int amount) {
    // Taken before the new element is added, so the first good has index 0.
    const int index = area.numChildren();
    XDisplayObject& element = *area.addElement(*templateLayout(templateName));
    const double pitch = element.width() + GOOD_GAP;
    // The last good in a line needs no gap after it, hence the extra one in the sum: an area of
    // 200 with goods 50 wide gives 220 / 70, so 3 per line. An area narrower than one good still
    // takes one.
    const int perLine = std::max(1, toInt((area.width() + GOOD_GAP) / pitch));
    const int line = index / perLine;
    element.setX(index % perLine * pitch);
    element.setY(line * mLineHeight);
    // The row only grows here, so the area with more lines sets its height.
    if (const double needed = (line + 1) * mLineHeight; needed > height()) {
        setHeight(needed);
        invalidateRow();
    }

    element.setImage("uiImgIcon", GoodUtils::getIcon(good));
    element.findSafe("uiImgBG").setGreen(GoodUtils::getGoodColor(good));
    // Factories never show the mark of a primary good.
    element.setVisible("uiImgPrimary", !mIsFactory && mLocation->isPrimaryGood(good));
    element.setText("uiTxtAmount", Loca::amount(amount));
    return element;
}

void TransportOverviewContainer::locate() {
    WorldScene::get().setCameraTarget(mLocation->id());
    mLocation->openSelector();
}

} // namespace quellan
