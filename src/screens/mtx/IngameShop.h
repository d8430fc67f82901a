#pragma once

#include "enums/ShopItem.h"
#include "screens/VeskScreen.h"

#include <map>
#include <string_view>

namespace quellan {

class IngameShopContainer;

/// The packages that the game server offers, a tile for each. A tile is named "package" and its id.
class IngameShop : public VeskScreen {
public:
    std::string_view className() const override { return "screens.mtx::IngameShop"; }

    void updateData();

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void showOffers(NetRequest& request);
    void showOffer(ShopItem id, const Value& entry);

    Weak<XList> mList;
    std::map<ShopItem, Weak<IngameShopContainer>> mTiles;
};

} // namespace quellan
