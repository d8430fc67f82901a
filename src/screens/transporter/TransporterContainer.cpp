/*
 * Shows one transporter as a list row and keeps it current. A row outlives the transporter it
 * shows: setContainerData() binds it to one, and recycle() unbinds it when that transporter is
 * removed and returns it to the pool or disposes of it. While bound, every data update of the
 * transporter runs updateData(), which refreshes the texts, goods, stats and warnings. Between the
 * two mTransporter is null, so the handlers and getSortValue() check it first. The row also
 * supplies the sort keys for its list and opens the transporter's panel or route editor.
 */
#include "screens/transporter/TransporterContainer.h"

#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

#include "game/data/TransporterTypes.h"
#include "game/plugins/InventoryManager.h"
#include "game/plugins/Item.h"
#include "game/schedule/ScheduleManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/utils/GoodUtils.h"
#include "game/world/entities/Colony.h"
#include "game/world/entities/Transporter.h"
#include "screens/TextFitting.h"
#include "screens/location/EconomyDisplay.h"
#include "support/Numbered.h"
#include "system/UI/PooledRow.h"
#include "system/UI/XImage.h"
#include "system/locale/Loca.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

constexpr int GOOD_ICONS = 4;
// Changes smaller than this, up or down, are shown as no change.
constexpr double STEADY_TENDENCY = 0.05;
constexpr std::uint32_t STEADY_COLOR = 0xAFAF00;
constexpr std::uint32_t RISING_COLOR = 0x00BF00;
constexpr std::uint32_t FALLING_COLOR = 0xFF0000;
constexpr std::uint32_t ALL_ROUND_COLOR = 0xBFBFBF;
constexpr std::uint32_t LOW_LOAD_COLOR = 0xFFFF00;
constexpr std::uint32_t BAD_GOOD_COLOR = 0xFF8358;
constexpr int EDITOR_OPENED_STEP = 2;

/// Only the primary goods of colonies earn points.
bool earnsPoints(const Transporter& transporter) {
    // One stop that unloads a primary good is enough. Stops at locations that are not colonies
    // never count.
    return std::ranges::any_of(transporter.stops(), [](const ScheduleEntry& stop) {
        const Colony* colony = Colony::find(stop.locationId);
        return colony && colony->isPrimaryGood(stop.unloadType);
    });
}

// Called before a panel or another route is opened, so that no earlier editing session stays
// active behind it.
void endRouteEditing() {
    if (ScheduleManager::instance().active()) {
        ScheduleManager::instance().end();
    }
}

} // namespace

Ref<TransporterContainer> TransporterContainer::create(XLibrary* context, Transporter& transporter) {
    return takeRow<TransporterContainer>(context, transporter);
}

// Only rows with the default template go back to the pool, because a later taker expects that
// layout.
TransporterContainer::TransporterContainer(XLibrary* context, std::string_view rowTemplate)
    : XContainer(context, templateLayout(rowTemplate)), mPooled(rowTemplate == DEFAULT_TEMPLATE) {}

void TransporterContainer::setUp() {
    XContainer::setUp();
    setName("uiTransporterContainer");
    onClick("uiBtTransporter", &TransporterContainer::openPanel);
    onClick("uiBtListSchedule", &TransporterContainer::editRoute);
}

void TransporterContainer::setContainerData(Transporter& transporter) {
    // The row may have shown another transporter before, whose updates must no longer reach it.
    releaseXEventListeners(mTransporter);
    mTransporter = &transporter;
    setSubject(&transporter);
    setImage("uiImgTransporter", transporter.icon());
    const GoodGroupType group = TransporterTypes::getGroupType(transporter.type());
    // The group ALL has no colour of its own among the groups here, so it gets a neutral one.
    setColor("uiImgTypeGradient", group == GoodGroupType::ALL ? ALL_ROUND_COLOR : GoodUtils::getGroupColor(group));
    registerXEventListener(transporter, WorldEntity::DATA_UPDATE, &TransporterContainer::updateData);
    registerXEventListener(transporter, WorldEntity::REMOVED, &TransporterContainer::recycle);
    // The events only tell of later changes, so the first filling has to be done by hand.
    updateData();
}

void TransporterContainer::recycle() {
    // Clears the member in the same step, so that nothing called from here on still finds the old
    // transporter.
    releaseXEventListeners(std::exchange(mTransporter, nullptr));
    setSubject(nullptr);
    mPooled ? XContainer::recycle() : dispose();
}

void TransporterContainer::update() {
    // Most rows of a large fleet are scrolled out of sight. They catch up when the list shows them again.
    if (visible()) {
        XContainer::update();
    }
}

void TransporterContainer::updateData() {
    if (!mTransporter) {
        return;
    }
    const Transporter& transporter = *mTransporter;
    applyTemplate(transporter.transporterActive() ? "tNormalColor" : "tHalfBright");
    showShortened(*this, "uiTxtName", transporter.name());
    setText("uiTxtRevenue", Loca::currency(transporter.profitHour()));
    // The condition is passed on as it is, whereas reliability and efficiency in showStats() are
    // fractions and are multiplied by 100.
    setText("uiTxtCondition", Loca::percentage(transporter.condition()));
    showTendency(transporter.profitTendency());
    setVisible("uiImgTP", earnsPoints(transporter));
    showStats();
    showGoods();
    setVisible("uiImgBoost", transporter.boost());
    setColor("uiImgLeft", transporter.boost() ? TURBO_COLOR : NORMAL_COLOR);
    showWarnings();
}

void TransporterContainer::showTendency(double tendency) {
    XImage* mark = findImage("uiImgRevenueTendency");
    // Row templates may lack the mark, as they may lack the stats and the good icons.
    if (!mark) {
        return;
    }
    // The negated comparison also makes NaN steady. A tendency of 0.02 is steady, 0.05 is not.
    const bool steady = !(std::abs(tendency) >= STEADY_TENDENCY);
    mark->setImage(steady ? "small_rectangle" : "bt_arrow_white");
    // The arrow picture is turned upside down for a gain. The scale is set in the other cases too,
    // since a reused row may still have it flipped.
    mark->setScaleY(!steady && tendency > 0 ? -1 : 1);
    mark->setColor(steady ? STEADY_COLOR : tendency >= -STEADY_TENDENCY ? RISING_COLOR : FALLING_COLOR);
}

void TransporterContainer::showStats() {
    XDisplayObject* stats = find("uiStats");
    if (!stats) {
        return;
    }
    stats->setVisible("uiImgPlugin", showPluginColors(*stats, *mTransporter));
    // The first slot alone decides the colour of the plugin mark; the transporter must have at
    // least one slot.
    if (const Item* plugin = InventoryManager::instance().getItem(mTransporter->slots().front())) {
        stats->findSafe("uiImgPlugin").applyTemplate(numbered("tItemColor", enumValue(plugin->rarity())));
    }
    stats->setText("uiTxtSpeed", Loca::number(mTransporter->currentSpeed() * TransporterTypes::speedFactor()));
    stats->setText("uiTxtCapacity", Loca::number(mTransporter->capacity()));
    stats->setText("uiTxtReliability", Loca::percentage(mTransporter->reliability() * 100));
    stats->setText("uiTxtEfficiency", Loca::percentage(mTransporter->efficiency() * 100));
}

void TransporterContainer::showGoods() {
    // The iterator moves on only when an icon has taken a good, so an icon that the template lacks
    // does not swallow one. With two goods, the first two icons are shown and the rest hidden;
    // goods beyond the fourth are not shown.
    auto assigned = mTransporter->usedContainers().begin();
    for (int number = 1; number <= GOOD_ICONS; ++number) {
        if (XImage* icon = findImage(numbered("uiImgGoodIcon", number))) {
            icon->setVisible(assigned != mTransporter->usedContainers().end());
            if (icon->visible()) {
                icon->setImage(GoodUtils::getIcon((assigned++)->first));
            }
        }
    }
}

void TransporterContainer::showWarnings() {
    const bool own = mTransporter->playerTransporter();
    const bool lowLoad = mTransporter->lowLoad();
    XDisplayObject& warning = findSafe("uiImgNotification");
    // Only the player's own transporters are warned about. If both problems apply, the low load
    // determines colour and tooltip.
    warning.setVisible(own && (lowLoad || mTransporter->getFlag(TransporterFlags::BAD_GOOD)));
    warning.setColor(lowLoad ? LOW_LOAD_COLOR : BAD_GOOD_COLOR);
    warning.setTooltip(lowLoad ? "SID_TT_INEFFECTIVE_SCHEDULE" : "SID_TT_INEFFECTIVE_GROUP_TYPE");
    if (own) {
        setAnimation("uiBtListSchedule", lowLoad || mTransporter->parking() ? "wobble" : "");
    }
}

void TransporterContainer::setRank(int rank) {
    // Every row hears its rank again whenever one is added.
    if (std::exchange(mRank, rank) != rank) {
        setText("uiTxtRank", Loca::number(rank + 1));
    }
}

std::string TransporterContainer::getSortValue(std::string_view tag) const {
    // One local copy for the whole method, as the member is a weak reference. An empty row sorts
    // by an empty text.
    const Transporter* transporter = mTransporter;
    if (!transporter) {
        return {};
    }
    if (tag == SORT_TAG_AGE) {
        // The list compares texts, so numbers are turned into keys. Descending means that the
        // highest id, the newest transporter, comes first.
        return descendingSortKey(transporter->id());
    }
    if (tag == SORT_TAG_REVENUE) {
        return descendingSortKey(toInt(transporter->profitHour()));
    }
    if (tag == SORT_TAG_NAME) {
        return transporter->name();
    }
    if (tag == SORT_TAG_CONDITION) {
        // Ascending, unlike revenue, so that the transporters in the worst condition come first.
        return sortKey(toInt(transporter->condition()));
    }
    if (tag == SORT_TAG_TYPE) {
        // The group's key goes in front, so types are only compared within the same group.
        return descendingSortKey(enumValue(transporter->goodGroupType())) + descendingSortKey(transporter->type());
    }
    std::string loads;
    if (tag == SORT_TAG_TASK) {
        for (const ScheduleEntry& stop : transporter->stops()) {
            // Padded to three digits so that the text order follows the numbers: load types 5 and
            // 12 give "005 012 ". Transporters with the same sequence of loads thus stand
            // together.
            loads += Utils::ndigits(enumValue(stop.loadType), 3) + " ";
        }
    }
    // Still empty for a tag that none of the branches knows.
    return loads;
}

void TransporterContainer::openPanel() {
    if (Transporter* transporter = mTransporter) {
        endRouteEditing();
        transporter->openSelector();
    }
}

void TransporterContainer::editRoute() {
    if (const Transporter* transporter = mTransporter) {
        // Goes before start(), because a session for another transporter may still be active.
        endRouteEditing();
        ScheduleManager::instance().start(transporter->id());
        TutorialManager::instance().solveStep(Tutorial::TRANSPORTER_WIDTHOUT_SHEDULE, EDITOR_OPENED_STEP);
    }
}

} // namespace quellan
