#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "enums/PlayerResourceType.h"
#include "enums/ShopItem.h"
#include "support/Numbered.h"
#include "system/UI/XContainer.h"

namespace quellan {

/// The tile of one package in the shop: what is in it, its price and its buy button.
class IngameShopContainer : public XContainer {
public:
    /// The package has been bought.
    static constexpr EventType BUY_EVENT = "IngameShopContainer:buy";

    IngameShopContainer(XLibrary* context, Value entry)
        : XContainer(context, templateLayout(templateOf(entry))), mEntry(std::move(entry)) {}

    static std::string templateOf(const Value& entry) { return numbered("tPackage", entry["item"].toInt()); }

    void updateDisplay(const Value& entry);

    /// What can be bought comes first.
    std::string getSortValue(std::string_view tag) const override;

protected:
    void setUp() override;

private:
    ShopItem id() const { return ShopItem{mEntry["item"].toInt()}; }
    PlayerResourceType currency() const { return PlayerResourceType{mEntry["costs"][0]["id"].toInt()}; }
    int price() const { return mEntry["costs"][0]["value"].toInt(); }
    bool canBuy() const { return mEntry["canBuy"].truthy(); }

    void showItemCards();
    void showPluginRanges();
    void showPrice();
    std::string_view whyUnavailable() const;

    void askToPayTritium();
    void buy(XButton* button);

    Value mEntry;
};

} // namespace quellan
