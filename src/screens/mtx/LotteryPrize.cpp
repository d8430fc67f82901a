/*
 * Turns a prize type and its data into the title, value, picture and colour class to show. The
 * data is read in two ways: resource prizes are records with an amount and a rarity, while plugins
 * and consumables are bare ids. The bonus transporter needs no data, as it follows from the
 * current phase.
 */
#include "screens/mtx/LotteryPrize.h"

#include <algorithm>
#include <utility>

#include "enums/ShopItem.h"
#include "game/data/TransporterTypes.h"
#include "game/manager/StateManager.h"
#include "game/plugins/InventoryManager.h"
#include "support/GameRules.h"
#include "system/locale/Loca.h"

namespace quellan {

namespace {

constexpr int PLUS_ACCOUNT_SECONDS = 86400;
constexpr int HIGHEST_COLOR_CLASS = 4;

// Keeps the class within 0 to 4 whatever rarity comes in: 7 becomes 4, and -1 becomes 0.
int colorClassOf(int rarity) {
    return std::clamp(rarity, 0, HIGHEST_COLOR_CLASS);
}

// An id the inventory does not know still yields a prize, with an empty value and a general
// picture. Without showsRarity the colour class stays 0.
LotteryPrize describePlugin(std::string title, int itemId, bool showsRarity) {
    const Item* item = InventoryManager::instance().getItem(itemId);
    if (!item) {
        return {std::move(title), "", "nice_plugin"};
    }
    return {std::move(title), item->bonusText(), item->icon(),
            showsRarity ? colorClassOf(enumValue(item->rarity())) : 0};
}

} // namespace

// Phase 0 gives FIRST_BONUS_TYPE itself and phase 2 the type two above it. The preview tile, the
// ownership check and describe() all use this, so they agree on the transporter.
int LotteryPrize::bonusTransporterType() {
    return FIRST_BONUS_TYPE + StateManager::instance().phase();
}

std::optional<LotteryPrize> LotteryPrize::describe(LotteryPrizeType type, const Value& item) {
    // Both values are read before the type is looked at, but only the five resource cases use
    // them.
    const double amount = item["resource"]["value"].toNumber(0);
    const int colorClass = colorClassOf(item["rarity"].toInt());
    switch (type) {
        case LotteryPrizeType::MONEY:
            return LotteryPrize{"SID_MONEY", Loca::currency(amount), "nice_money", colorClass};
        case LotteryPrizeType::MTX:
            return LotteryPrize{"SID_MTX", Loca::number(amount), "nice_tritium", colorClass};
        case LotteryPrizeType::RESEARCH:
            return LotteryPrize{"SID_RESEARCH", Loca::number(amount), "nice_research", colorClass};
        case LotteryPrizeType::POINTS:
            return LotteryPrize{"SID_POINTS", Loca::number(amount), "nice_points", colorClass};
        case LotteryPrizeType::LOTTERY_TICKETS:
            return LotteryPrize{"SID_FREE_TICKET", Loca::number(amount), "laf_free_ticket", colorClass};
        case LotteryPrizeType::TRANSPORTER_ITEM:
            return describePlugin("SID_PLUGIN", item.toInt(), true);
        case LotteryPrizeType::PLAYER_ITEM:
            return describePlugin("SID_REWARD_TRANSPORTER", item.toInt(), false);
        case LotteryPrizeType::CONSUMABLE_ITEM:
            // The plus account is the one consumable with a presentation here; any other id yields
            // nothing, so callers must check the result before using it.
            if (ShopItem{item.toInt()} != ShopItem::PLUS_ACCOUNT_TEASER) {
                return std::nullopt;
            }
            return LotteryPrize{"SID_LAF_PLUS_ACCOUNT", Loca::time(PLUS_ACCOUNT_SECONDS, Loca::COUNTDOWN_HHMM),
                                "plussaccount"};
        case LotteryPrizeType::BONUS_TRANSPORTER:
            return LotteryPrize{"SID_REWARD_BONUS_TRANSPORTER", TransporterTypes::getTypeName(bonusTransporterType()),
                                TransporterTypes::getTransporterIcon(bonusTransporterType())};
    }
    // Reached when the type holds a number that matches none of the cases.
    return std::nullopt;
}

} // namespace quellan
