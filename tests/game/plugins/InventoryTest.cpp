#include <gtest/gtest.h>

#include <string>
#include <utility>
#include <vector>

#include "game/manager/ContainerManager.h"
#include "game/manager/StateManager.h"
#include "game/plugins/InventoryManager.h"
#include "game/plugins/TransporterItem.h"
#include "game/utils/GoodUtils.h"
#include "harness/game/EconomyTest.h"
#include "system/locale/Loca.h"
#include "system/network/NetRequest.h"

namespace quellan::test {
namespace {

using Ids = std::vector<int>;

Value inventoryOf(const Ids& ids) {
    Value slots = Value::array();
    for (const int id : ids) {
        slots.push({{"item", id}});
    }
    return {{"slots", slots}};
}

struct Inventory : EconomyTest {
    InventoryManager& inventory = InventoryManager::instance();
};

TEST_F(Inventory, CountsSlotsAndListsEachPluginOnceByWorth) {
    inventory.applyData(inventoryOf({5, 0, 5, 7, 8, 6, 1000, 8}));

    EXPECT_EQ(inventory.itemList(), (Ids{6, 7, 5}));
    EXPECT_EQ(inventory.playerItemList(), Ids{8});
    EXPECT_EQ(inventory.numPlayerItems(), 2);
    EXPECT_EQ(inventory.getItemAmount(5), 2);
    EXPECT_EQ(inventory.getItemSlot(1000), 6);
    EXPECT_EQ(inventory.findSlot(0), 1);
    EXPECT_EQ(inventory.numItems(), 7);
    EXPECT_TRUE(inventory.hasTransporterSlot());
    EXPECT_EQ(inventory.randomTransporterItem()->id(), 5);
    EXPECT_EQ(inventory.getItem(PACKAGE), nullptr);
    EXPECT_EQ(inventory.getEntry(PACKAGE)["name"], 3);

    inventory.applyData({});
    EXPECT_FALSE(inventory.hasTransporterItems());
    EXPECT_EQ(inventory.getItemSlot(5), -1);
}

TEST_F(Inventory, DestroyingTakesTheServersInventoryOrTellsOfTheFailure) {
    inventory.applyData(inventoryOf({5, 6}));
    server.fail("player/item/destroy", Errors::HOTSPOT_ALREADY_USED);
    inventory.deleteItem(1);
    server.settle();
    EXPECT_EQ(notices.toasts, Texts{"This position is blocked."});
    EXPECT_EQ(inventory.numItems(), 2);

    bool destroyed = false;
    server.answerWith("player", [&](const Value&) {
        return Value{{"inventory", inventoryOf(destroyed ? Ids{5, 0} : Ids{5, 6})}};
    });
    server.holdAnswers("player");
    inventory.updateData();
    server.answer("player/item/destroy", {{"inventory", inventoryOf({5, 0})}});
    inventory.deleteItem(1);
    destroyed = true;
    server.settle();
    EXPECT_EQ(server.lastParams("player/item/destroy"), (Value{{"fromSlot", 1}}));
    EXPECT_EQ(inventory.itemList(), Ids{5});
    server.releaseAnswers("player");
    server.settle();
    EXPECT_EQ(inventory.itemList(), Ids{5}) << "the older answer came last";
}

TEST_F(Inventory, AnAnswerWithoutAnInventoryWipesNothing) {
    inventory.applyData(inventoryOf({5, 6}));
    server.answer("player", {{"id", 1}});
    server.answer("player/item/destroy", true);
    inventory.updateData();
    inventory.deleteItem(1);
    server.settle();
    EXPECT_EQ(inventory.numItems(), 2);
}

TEST_F(Inventory, ItemsDescribeTheirEffects) {
    const auto label = [](const std::string& name) { return Loca::translate("SID_ATTRIB_" + name); };
    EXPECT_EQ(inventory.getItem(CAPACITY_PLUGIN)->bonusText(), label("CAPACITY") + " +10% +2");
    EXPECT_EQ(inventory.getItem(SPEED_PLUGIN)->bonusText(),
              label("SPEED") + " +8km/h\n" + label("RELIABILITY") + " -10%");
    EXPECT_EQ(inventory.getItem(7)->bonusText(), Loca::translate("SID_NA"));
    EXPECT_EQ(inventory.getItem(PLAYER_PLUGIN)->bonusText(), label("TRANSPORTER_LIMIT") + " + 2\n" +
                                                                 label("REDUCED_BUILDTIME") + " + 10%\n" +
                                                                 label("RESEARCH_LIMIT") + " + 10%");
}

struct Licences : EconomyTest {
    ContainerManager& licences = ContainerManager::instance();
};

TEST_F(Licences, PricesFollowTheGoodsLevelAndTheRound) {
    EXPECT_EQ(GoodUtils::getGoodPrice(GoodType::WATER), 100);
    EXPECT_EQ(licences.getContainerPrice(GoodType::WATER), 2800);
    EXPECT_EQ(licences.getContainerSellPrice(GoodType::WATER), 700);
    EXPECT_EQ(GoodUtils::getIcon(GoodType::SALINE_SOLUTION), "good_saline_solution");
    EXPECT_EQ(GoodUtils::getIcon(GoodType{55}), "good_mystery");

    StateManager::instance().applyData(json(R"({"balancing": {"containerPriceFactor": 1.5}})"));
    EXPECT_EQ(licences.getContainerPrice(GoodType::WATER), 4200);
    EXPECT_EQ(licences.getContainerSellPrice(GoodType::WATER), 1050);
}

TEST_F(Licences, AnnouncesEachCountThatChanges) {
    events.watch(licences, ContainerManager::UPDATE_EVENT, "update");
    licences.setTo(GoodType::WATER, 0, 0);
    EXPECT_EQ(events.take().size(), 2u);
    licences.setTo(GoodType::WATER, 0, 0);
    EXPECT_EQ(events.take().size(), 0u);

    const ExpectWarning warning("unknown good 99");
    licences.applyData(json(R"([{"goodType": 99, "free": 1}, {"goodType": 5, "free": 0, "used": 4}])"));
    EXPECT_EQ(events.take().size(), 1u);
    EXPECT_EQ(licences.getOverallContainer(GoodType::WATER), 4);

    licences.applyData(json(R"([{"goodType": 5, "free": -3, "used": 4}])"));
    EXPECT_EQ(licences.getOverallContainer(GoodType::WATER), 1) << "a negative count is kept";
}

TEST_F(Licences, TheCallbackOfATradeSeesTheNewCountsOrTheFailure) {
    std::vector<std::pair<bool, int>> seen;
    const auto callback = RequestCallback::unowned([&](NetRequest& request) {
        seen.emplace_back(request.succeeded(), licences.getFreeContainer(GoodType::WATER));
    });
    server.answer("player/buy/container", json(R"({"containers": [{"goodType": 5, "free": 3, "used": 0}]})"));
    server.fail("player/sell/container", Errors::NOT_ALLOWED);
    licences.buyContainer({{GoodType::WATER, 3}}, callback);
    licences.sellContainer({{GoodType::WATER, 9}}, callback);
    server.settle();

    EXPECT_EQ(server.lastParams("player/buy/container"), json(R"({"list": [{"goodType": 5, "number": 3}]})"));
    EXPECT_EQ(seen, (std::vector<std::pair<bool, int>>{{true, 3}, {false, 3}}));
    EXPECT_EQ(notices.toasts, Texts{});
}

} // namespace
} // namespace quellan::test
