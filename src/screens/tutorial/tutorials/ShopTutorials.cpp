/*
 * Sets up the tutorials for the shop and the lottery. Each first marks the button that leads
 * there; the shop ones then scroll to the tile of one item, whose name is formed from the item's
 * number.
 */
#include "screens/tutorial/tutorials/ShopTutorials.h"

#include <string>
#include <utility>

#include "game/tutorial/TutorialManager.h"
#include "support/Numbered.h"
#include "system/UI/XContainer.h"

namespace quellan {

namespace {

constexpr int STARTER_PACKAGE = 10000;
constexpr int FREE_PLUS_ACCOUNT = 10002;

std::string tileName(int shopItem) {
    return numbered("package", shopItem);
}

class BuyShopItemStep : public TutorialStep {
public:
    BuyShopItemStep(int step, int shopItem, std::string targetName)
        : TutorialStep(step, std::move(targetName)), mShopItem(shopItem) {}

    XDisplayObject* target() override {
        // The button is searched within the tile, so that the one marked belongs to this item.
        const XContainer* tile = scrollTo(tileName(mShopItem));
        return tile ? tile->find(targetName()) : nullptr;
    }

private:
    int mShopItem;
};

// Marks nothing: target() returns null in each case and serves to notice that the tile is there
// and visible, which solves the tutorial.
class BuyStarterPackageStep : public TutorialStep {
public:
    using TutorialStep::TutorialStep;

    XDisplayObject* target() override {
        if (const XContainer* tile = scrollTo(tileName(STARTER_PACKAGE)); tile && tile->visible()) {
            TutorialManager::instance().solve(Tutorial::STARTER_PACKAGE);
        }
        return nullptr;
    }
};

} // namespace

void TutorialBuyPlugin::setUp() {
    addStep(1, "uiBtShop");
    addStep<BuyShopItemStep>(2, SHOP_ITEM, "uiBtMoneyBuy");
}

void TutorialFreeSettlerAccount::setUp() {
    addStep(1, "uiBtShop");
    addStep<BuyShopItemStep>(2, FREE_PLUS_ACCOUNT, "uiBtMtxBuy");
}

void TutorialStarterPackage::setUp() {
    addStep(1, "uiBtShop");
    addStep<BuyStarterPackageStep>(2);
}

void TutorialFreeLottery::setUp() {
    addStep(1, "uiBtLostAndFound");
    addStep(2, "uiBtBuyLostContainer");
}

} // namespace quellan
