/*
 * Fills a shop tile from the server's entry and carries out its purchase. Id, price, currency and
 * availability are read from the stored entry whenever they are needed, so updateDisplay can
 * refresh the whole tile by replacing it. A tritium price is confirmed in a pop-up first, while
 * the money button goes straight to buy. Both end in the same payment request, whose answer
 * announces the purchase, settles the tutorials and sends BUY_EVENT, so that the shop loads its
 * offers again.
 */
#include "screens/mtx/IngameShopContainer.h"

#include "enums/PlayerResourceType.h"
#include "game/Payment.h"
#include "game/data/TransporterTypes.h"
#include "game/manager/StateManager.h"
#include "game/plugins/InventoryManager.h"
#include "game/plugins/TransporterItem.h"
#include "game/profile/ProfileManager.h"
#include "game/tutorial/TutorialManager.h"
#include "screens/PopUp.h"
#include "screens/Root.h"
#include "screens/ShortInfo.h"
#include "screens/mtx/PlusAccountBlock.h"
#include "support/GameRules.h"
#include "support/Numbered.h"
#include "support/Text.h"
#include "system/UI/XButton.h"
#include "system/dwh/TrackingManager.h"
#include "system/locale/Loca.h"
#include "system/network/NetRequest.h"

#include <fmt/core.h>

#include <algorithm>
#include <string>
#include <string_view>

namespace quellan {

namespace {

/// The elements from "uiEntry" + `firstEntry` on show the items from `firstItem` on.
struct ItemCards {
    int firstEntry = 0;
    int firstItem = 0;
    int count = 0;
};

struct Package {
    ShopItem id{};
    MTX spending{};
    ItemCards cards;
};

// The three numbers are ItemCards in field order: {4, 900, 2} puts item 900 into uiEntry4 and item
// 901 into uiEntry5. Empty braces mean that the package shows no item cards.
constexpr Package PACKAGES[] = {
    {ShopItem::STARTER_PACKAGE_SMALL, MTX::INGAME_SHOP_STARTER_PACK_SMALL, {3, 900, 1}},
    {ShopItem::STARTER_PACKAGE_BIG, MTX::INGAME_SHOP_STARTER_PACK, {4, 900, 2}},
    {ShopItem::PLUS_ACCOUNT, MTX::INGAME_SHOP_PLUS_ACCOUNT, {}},
    {ShopItem::PLUS_ACCOUNT_TEASER, MTX::INGAME_SHOP_PLUS_ACCOUNT_SMALL, {}},
    {ShopItem::PLUGIN_PACKAGE, MTX::INGAME_SHOP_PLUGIN_PACKAGE, {1, 902, 4}},
    {ShopItem::PLUGIN_PACKAGE_II, MTX::INGAME_SHOP_PLUGIN_PACKAGE_II, {1, 910, 4}},
    {ShopItem::PLUGIN_PACKAGE_III, MTX::INGAME_SHOP_PLUGIN_PACKAGE_III, {1, 920, 4}},
};

Package packageOf(ShopItem id) {
    // An id missing from the table, such as ITEM_NORMAL_RANDOM, yields a default Package with a
    // card count of 0, so showItemCards does nothing for it.
    const auto* found = std::ranges::find(PACKAGES, id, &Package::id);
    return found == std::end(PACKAGES) ? Package{} : *found;
}

// Starts inverted, so that the first value found can replace both ends: adds of 0.1 and 0.3 end as
// min 0.1 and max 0.3.
struct Range {
    double min = 1000;
    double max = 0;
};

/// What the plugins that the random package can give add to an attribute.
Range pluginRange(TransporterAttributeType attribute) {
    // Plugins are limited by generation, not by single phase, so the phase is divided down before
    // it is compared with minEra and maxEra, both of which are inclusive.
    const int era = floorToInt(StateManager::instance().phase() / ERAS_PER_PLUGIN_GENERATION);
    Range range;
    for (const auto& [id, item] : InventoryManager::instance().getAllItems()) {
        const auto* plugin = dynamic_cast<const TransporterItem*>(item);
        if (!plugin || plugin->rarity() != ItemRarity::NORMAL || era < plugin->minEra() || era > plugin->maxEra()) {
            continue;
        }
        for (const TransporterUpgrade& upgrade : plugin->upgrades()) {
            // An add of 0 is skipped, as it would pull the minimum down to 0 although the upgrade
            // adds nothing.
            if (upgrade.attribute == attribute && upgrade.mod.add != 0) {
                range = {std::min(range.min, upgrade.mod.add), std::max(range.max, upgrade.mod.add)};
            }
        }
    }
    return range;
}

// Names the item if the answer holds a known one, and otherwise shows the general text. A random
// item whose answer has no itemId is passed over in silence.
void announcePurchase(ShopItem id, const Value& answer) {
    if (const Item* item = InventoryManager::instance().getItem(answer["itemId"].toInt())) {
        ShortInfo::info(
            fmt::format("{}\n\n{}\n\n{}", Loca::translate("SID_ITEM_BOUGHT"), item->name(), item->bonusText()));
    } else if (answer.has("itemId") || id != ShopItem::ITEM_NORMAL_RANDOM) {
        ShortInfo::info("SID_ITEM_BOUGHT");
    }
}

// Runs after a confirmed payment, and also after an uncertain one if the profile shows that the
// test account is active. It therefore needs the id alone and not the server's answer.
void applyPurchase(ShopItem id) {
    TrackingManager::instance().trackEvent("Shop", toLowerCase(enumName(id)), "", 1);
    TutorialManager& tutorials = TutorialManager::instance();
    if (id == ShopItem::STARTER_PACKAGE_SMALL || id == ShopItem::STARTER_PACKAGE_BIG) {
        // Its hint shows until the count has reached two.
        tutorials.markAsSolved(Tutorial::STARTER_PACKAGE);
        tutorials.markAsSolved(Tutorial::STARTER_PACKAGE);
    }
    if (id == ShopItem::PLUS_ACCOUNT_TEST) {
        tutorials.solve(Tutorial::FREE_SETTLER_ACCOUNT);
    }
    if (id == ShopItem::PLUS_ACCOUNT_TEST || id == ShopItem::PLUS_ACCOUNT) {
        bouncePlusAccountBlock();
    }
}

} // namespace

void IngameShopContainer::setUp() {
    XContainer::setUp();
    setName(numbered("package", enumValue(id())));
    onClick("uiBtMtxBuy", &IngameShopContainer::askToPayTritium);
    onClick("uiBtMoneyBuy", [this](XButton& button) { buy(&button); });
    updateDisplay(mEntry);
}

std::string IngameShopContainer::getSortValue(std::string_view /*tag*/) const {
    // The leading digit decides before the id does: id 12 gives "012" while it can be bought and
    // "112" when it cannot.
    return fmt::format("{}{}", canBuy() ? 0 : 1, enumValue(id()));
}

void IngameShopContainer::updateDisplay(const Value& entry) {
    // Comes first, because id(), price() and canBuy() below read from mEntry.
    mEntry = entry;
    applyTemplate(canBuy() ? "tNormalColor" : "tGray");
    setText("uiTxtPackageName", numbered("SID_INGAME_SHOP_PACKAGE_NAME", enumValue(id())));
    setText("uiTxtPackageDesc", numbered("SID_INGAME_SHOP_PACKAGE_DESC", enumValue(id())));
    showItemCards();
    if (id() == ShopItem::ITEM_NORMAL_RANDOM) {
        showPluginRanges();
    }
    showPrice();
    setVisible("uiTxtInvalid", !canBuy());
    setText("uiTxtInvalid", whyUnavailable());
}

void IngameShopContainer::showItemCards() {
    const ItemCards cards = packageOf(id()).cards;
    for (int index = 0; index < cards.count; ++index) {
        // A card whose item is unknown keeps what the template gave it.
        if (const Item* item = InventoryManager::instance().getItem(cards.firstItem + index)) {
            XDisplayObject& card = findSafe(numbered("uiEntry", cards.firstEntry + index));
            card.setText("uiTxtItemStats", item->bonusText());
            card.setImage("uiImgBg", item->bg());
            card.setImage("uiImgItem", item->icon());
        }
    }
}

void IngameShopContainer::showPluginRanges() {
    // The factor turns the stored value into the displayed one: with 100, an add of 0.05 is shown
    // as 5.
    const auto show = [this](TransporterAttributeType attribute, std::string_view line, double factor) {
        const Range range = pluginRange(attribute);
        const double least = range.min * factor;
        const double most = range.max * factor;
        // Compares the formatted numbers, so two values that look the same once rounded are shown
        // as one and not as a range from a number to itself.
        const bool single = Loca::number(least) == Loca::number(most);
        const std::string key =
            numbered(single ? "SID_SHOP_PLUGIN_SINGLE_BONUS" : "SID_SHOP_PLUGIN_BONUS", enumValue(attribute));
        findSafe(line).setText("uiTxtBonus", translate(key, {least, most}));
    };
    show(TransporterAttributeType::SPEED, "uiEntry0", TransporterTypes::speedFactor());
    show(TransporterAttributeType::CAPACITY, "uiEntry2", 1);
    show(TransporterAttributeType::RELIABILITY, "uiEntry4", 100);
    show(TransporterAttributeType::EFFICIENCY, "uiEntry6", 100);
}

// Fills both price elements but shows at most one, by currency. Neither is visible when the
// package cannot be bought.
void IngameShopContainer::showPrice() {
    XDisplayObject& tritium = findSafe("uiBtMtxBuy");
    tritium.setVisible(canBuy() && currency() == PlayerResourceType::MTX);
    tritium.setText("uiTxtCost", Loca::number(price()));
    tritium.setText("uiTxtBuy", price() == 0 ? "SID_MTX_FREE" : "SID_MTX_BUY");
    XDisplayObject& money = findSafe("uiMoney");
    money.setVisible(canBuy() && currency() == PlayerResourceType::MONEY);
    money.setText("uiLabel", Loca::currency(price()));
}

// A past purchase takes precedence over the other reasons. The text is set for buyable packages
// too, but updateDisplay hides it then.
std::string_view IngameShopContainer::whyUnavailable() const {
    if (mEntry["hasBought"].toInt() > 0) {
        return "SID_BOUGHT";
    }
    return id() == ShopItem::PLUGIN_PACKAGE_II || id() == ShopItem::PLUGIN_PACKAGE_III ? "SID_AVAILABLE_SOON"
                                                                                       : "SID_EXPIRED";
}

void IngameShopContainer::askToPayTritium() {
    // The button is looked up when the player confirms, which happens some time after this method
    // has returned.
    const Callback<> pay{this, [this] { buy(findButton("uiBtMtxBuy")); }};
    Root::addScreen(PopUp::createMtxPopUp(packageOf(id()).spending, price(), PopUp::whenConfirmed(pay)));
}

void IngameShopContainer::buy(XButton* button) {
    // Id and currency are copied and the tile is held weakly, because the shop may close or the
    // entry change before the answer arrives. The purchase is announced and applied even without
    // the tile.
    const auto onPaid = [id = id(), paid = currency(), tile = Weak<IngameShopContainer>(this)](NetRequest& request) {
        announcePurchase(id, request.data());
        applyPurchase(id);
        if (paid == PlayerResourceType::MONEY) {
            TutorialManager::instance().solve(Tutorial::BUY_PLUGIN);
        }
        if (tile) {
            tile->dispatchSimpleXEvent(BUY_EVENT);
        }
    };
    // After a lost answer it may have been bought, and some offers are good only once.
    const auto onFailed = [id = id(), tile = Weak<IngameShopContainer>(this)](NetRequest& request) {
        // A definite failure means that nothing was bought, so the offers need no reload.
        if (!request.isUncertain()) {
            return;
        }
        // An active plus account is taken as the sign that the purchase went through despite the
        // lost answer.
        if (id == ShopItem::PLUS_ACCOUNT_TEST && ProfileManager::instance().plusAccout()) {
            applyPurchase(id);
        }
        if (tile) {
            tile->dispatchSimpleXEvent(BUY_EVENT);
        }
    };
    sendPayment("shop/buy", {{"itemId", id()}}, button, onPaid,
                Notices::failureToast(RequestCallback::unowned(onFailed)));
}

} // namespace quellan
