/*
 * Asks the server for the shop's offers and brings the tiles in line with the answer: known tiles
 * are updated, new ones added, and those no longer offered removed. A tile's BUY_EVENT starts the
 * same round again.
 */
#include "screens/mtx/IngameShop.h"

#include "screens/mtx/IngameShopContainer.h"
#include "system/UI/XList.h"
#include "system/network/NetRequest.h"

#include <set>

namespace quellan {

namespace {

bool isOffered(ShopItem id, const Value& entry) {
    // The test account disappears once it cannot be bought, while other packages stay as tiles
    // that are marked unavailable.
    return id >= ShopItem::STARTER_PACKAGE_SMALL && (id != ShopItem::PLUS_ACCOUNT_TEST || entry["canBuy"].truthy());
}

} // namespace

void IngameShop::setUp() {
    VeskScreen::setUp();
    trackPageView();
    block();
    load("IngameShop.xml");
}

void IngameShop::onLoadComplete() {
    VeskScreen::onLoadComplete();
    mList = findList("uiList");
    updateData();
}

void IngameShop::updateData() {
    call("shop/items", Value::object(), &IngameShop::showOffers);
}

void IngameShop::showOffers(NetRequest& request) {
    std::set<ShopItem> offered;
    for (const Value& entry : request.data().values()) {
        if (const ShopItem id{entry["item"].toInt()}; isOffered(id, entry)) {
            offered.insert(id);
            showOffer(id, entry);
        }
    }
    for (auto& [id, tile] : mTiles) {
        if (!offered.contains(id)) {
            // The map entry stays with an empty tile, so showOffer builds a new one if the package
            // returns.
            kill(tile);
        }
    }
    mList->sort();
}

void IngameShop::showOffer(ShopItem id, const Value& entry) {
    Weak<IngameShopContainer>& tile = mTiles[id];
    if (tile) {
        // An offer whose template is not in the layout gets no tile.
        tile->updateDisplay(entry);
    } else if (getTemplate(IngameShopContainer::templateOf(entry))) {
        tile = mList->addContainer(make<IngameShopContainer>(this, entry));
        registerXEventListener(tile, IngameShopContainer::BUY_EVENT, &IngameShop::updateData);
    }
}

} // namespace quellan
