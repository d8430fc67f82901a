#include <gtest/gtest.h>

#include <functional>
#include <vector>

#include "game/data/TransporterView.h"
#include "game/manager/ContainerManager.h"
#include "game/manager/ServerEventManager.h"
#include "game/manager/TransporterManager.h"
#include "game/profile/BonusManager.h"
#include "game/research/ResearchManager.h"
#include "game/schedule/ScheduleEstimation.h"
#include "game/schedule/ScheduleManager.h"
#include "game/world/entities/EntityManager.h"
#include "game/world/entities/Location.h"
#include "game/world/entities/Transporter.h"
#include "harness/game/EconomyTest.h"
#include "system/locale/Loca.h"
#include "system/network/CopyKeeper.h"
#include "system/network/ServerManager.h"

namespace quellan::test {
namespace {

struct Fleet : EconomyTest {
    TransporterManager& fleets = TransporterManager::instance();
    TransporterView& own = *fleets.view();
};

TEST_F(Fleet, BothAnswersMergeIntoOneFleet) {
    events.watch(own, TransporterView::NEW_TRANSPORTER, "new");
    server.answer("transporter/player/details", json(R"([{"id": 1, "typeId": 1, "state": 0.99, "repair": 70.9},
        {"id": 2, "typeId": 99}, {"id": 3, "typeId": 1, "state": 0.995, "repair": 5}])"));
    server.answer("transporter/player/info", json(R"([{"id": 3, "profitHour": -9, "from": 4, "to": 4},
                                                      {"id": 1, "profitHour": 40}])"));
    const ExpectWarning warning("unknown type");
    ResearchManager::instance().ownView()->getTech(11)->setPoints(10);
    server.settle();

    EXPECT_EQ(server.lastParams("transporter/player/info"), (Value{{"playerId", PLAYER}}));
    EXPECT_EQ(events.take().size(), 2u);
    EXPECT_EQ(own.repairCosts(), 70);
    EXPECT_EQ(own.overallRevenue(), 40);
    EXPECT_DOUBLE_EQ(own.avgCondition(), 99.25);
    EXPECT_EQ(own.firstParkingTransporter()->id(), 3);
    EXPECT_EQ(Transporter::find(1)->previous().id(), 3);
    EXPECT_EQ(Transporter::find(3)->next().id(), 1);
}

TEST_F(Fleet, AWatchedFleetTakesPushedRecordsUntilItIsRemoved) {
    server.answer("transporter/player/info", json(R"([{"id": 50, "typeId": 1}])"));
    TransporterView& watched = fleets.createView(8);
    server.settle();
    server.answer("transporter/player/info", Value::array());
    EXPECT_EQ(&fleets.createView(8), &watched);
    EXPECT_FALSE(Transporter::find(50)->playerTransporter());
    EXPECT_EQ(fleets.getTransporterAmount(WHEELED), 0);

    server.clearHistory();
    CopyKeeper::instance().catchUp(Copies::FLEET);
    CopyKeeper::instance().goOn();
    server.settle();
    EXPECT_EQ(server.count("transporter/player/details"), 2);

    for (const int id : {50, 51}) {
        ServerEventManager::instance().dispatchSimpleXEvent(ServerEventManager::TRANSPORTER_EVENT,
                                                            Value{{"id", id}, {"state", 0.5}});
    }
    EXPECT_EQ(Transporter::find(50)->condition(), 50);

    fleets.removeView(8);
    EXPECT_EQ(Transporter::find(50), nullptr);
    EXPECT_EQ(EntityManager::instance().getEntity(50), nullptr);
}

TEST_F(Fleet, TheOwnOneIsFetchedAnewWhileAWatchedOneGoesUnanswered) {
    server.setLatency("transporter/player/details", 1'000'000);
    fleets.createView(8);
    time.run(40'000, 1000);
    server.setLatency("transporter/player/details", 0);
    server.clearHistory();
    CopyKeeper::instance().catchUp(Copies::FLEET);
    CopyKeeper::instance().goOn();
    server.settle();
    EXPECT_EQ(server.count("transporter/player/details"), 2);

    server.setLatency("transporter/player/details", 1'000'000);
    for (int times = 0; times < 4; ++times) {
        fleets.getView(8)->updateAll();
        server.settle();
    }
    EXPECT_EQ(ServerManager::instance().requests().size(), 1u) << "the former questions make room";
}

TEST_F(Fleet, ABoughtTransporterParksWhereItWasBought) {
    const Location& place = addFactory(4, LocationType::SALT_MINE, 0);
    int bought = 0;
    const auto onBought =
        Callback<Transporter&>::unowned([&](Transporter& transporter) { bought += transporter.id(); });
    server.answer("player/buy/transporter", {{"id", 30}, {"typeId", WHEELED}});
    fleets.buy(WHEELED, 4, nullptr, onBought);
    server.settle();
    EXPECT_EQ(server.lastParams("player/buy/transporter"), (Value{{"confType", WHEELED}, {"locationId", 4}}));
    EXPECT_EQ(place.getWaitingTransporters().front(), Transporter::find(30));

    BonusManager::instance().setAttrib(AttributeType::TRANSPORTER_LIMIT, 3);
    server.fail("player/buy/transporter", Errors::ATTRIBUTE_VALUE_LIMIT);
    fleets.buy(WHEELED, 4, nullptr, onBought);
    server.settle();
    EXPECT_EQ(bought, 30);
    EXPECT_EQ(notices.toasts, (Texts{"Mule bought for ~10,001.", Loca::translate("SID_TO_MANY_VEHICLES", {3})}));
}

TEST_F(Fleet, APurchaseThatWasLostDoesNotClaimTheTransporterOfAnother) {
    addFactory(4, LocationType::SALT_MINE, 0);
    addFactory(9, LocationType::SALT_MINE, 50);
    std::vector<int> boughtAt;
    server.loseAnswers("player/buy/transporter"); // The first, which the server never heard of.
    server.answer("player/buy/transporter", {{"id", 30}, {"typeId", WHEELED}});
    for (const int place : {4, 9}) {
        fleets.buy(WHEELED, place, nullptr,
                   Callback<Transporter&>::unowned([&boughtAt, place](Transporter&) { boughtAt.push_back(place); }));
    }
    server.settle();
    time.run(100);
    EXPECT_EQ(boughtAt, std::vector{9});
}

TEST_F(Fleet, ASoldTransporterLeavesEverythingThatHeldIt) {
    const Location& place = addFactory(4, LocationType::SALT_MINE, 0);
    const Weak<Transporter> sold = &addTransporter(1, {{"from", 4}, {"to", 4}});
    ScheduleManager& editor = ScheduleManager::instance();
    editor.start(1);
    server.settle();
    const auto estimate = make<ScheduleEstimation>(sold, editor.liveSchedule());
    const auto followed = sold->posHandle();
    server.hold("transporter/boost");
    sold->toggleBoost();

    int fleetSizeInCallback = 0;
    sold->sell(Callback<>::unowned([&] { fleetSizeInCallback = own.numTransporter(); }));
    server.settle();
    server.release("transporter/boost");
    time.run(100);

    EXPECT_EQ(fleetSizeInCallback, 1);
    EXPECT_EQ(notices.toasts, Texts{"Mule 1 sold for ~2,500."});
    EXPECT_EQ(server.count("player"), 1);
    EXPECT_EQ(sold, nullptr);
    EXPECT_EQ(own.numTransporter(), 0);
    EXPECT_TRUE(place.getWaitingTransporters().empty());
    EXPECT_FALSE(editor.active());
    EXPECT_EQ(editor.transporter(), nullptr);
    EXPECT_EQ(*followed, place.pos());
    estimate->refresh();
}

TEST_F(Fleet, EachCommandSendsItsRequestAndTellsThePlayer) {
    const struct {
        std::function<void(Transporter&)> command;
        const char *path, *params, *toast;
        Texts followUps;
    } cases[] = {
        {[](auto& t) { t.repair(); }, "transporter/repair", R"({"id": 1})", "SID_SI_TRANSPORTER_REPAIRED", {}},
        {[](auto& t) { t.toggleBoost(); },
         "transporter/boost",
         R"({"id": 1})",
         "SID_SI_TRANSPORTER_BOOST_ACTIVATED",
         {}},
        {[](auto& t) { t.rename("Rex"); },
         "transporter/rename",
         R"({"id": 1, "name": "Rex"})",
         "The transporter is now called Rex.",
         {}},
        {[](auto& t) { t.send(12, 40, GoodType{7}); },
         "route/send",
         R"({"transporterId": 1, "stops": [{"locationId": 12, "load": 7, "unload": null},
                                           {"locationId": 40, "load": null, "unload": 7}]})",
         "SID_SI_TRANSPORTER_SEND",
         {"transporter/details", "player/containers"}},
        {[](auto& t) { t.useItem(3); },
         "transporter/item",
         R"({"id": 1, "fromSlot": 3, "targetSlot": 0})",
         "SID_SI_TRANSPORTER_ITEM_USED",
         {"player/tutorial/mark", "player", "player/containers", "transporter/info"}},
        {[](auto& t) { t.removeItem(); },
         "transporter/item/unequip",
         R"({"id": 1, "fromSlot": 0})",
         "SID_SI_TRANSPORTER_ITEM_REMOVED",
         {"player", "player/containers", "transporter/info"}},
    };
    ContainerManager::instance(); // It keeps the licences.
    Transporter& transporter = addTransporter(1);
    for (const auto& [command, path, params, toast, followUps] : cases) {
        SCOPED_TRACE(path);
        transporter.applyData({{"state", 0.99}, {"boost", false}});
        notices.toasts.clear();
        server.clearHistory();
        server.answer(path, {{"boost", true}});
        command(transporter);
        server.settle();
        time.run(20);

        Texts paths = followUps;
        paths.insert(paths.begin(), path);
        EXPECT_EQ(server.paths(), paths);
        EXPECT_EQ(server.lastParams(path), json(params));
        EXPECT_EQ(notices.toasts, Texts{toast});
        EXPECT_TRUE(transporter.boost());
    }
}

TEST_F(Fleet, RefusalsChangeNothing) {
    Transporter& transporter = addTransporter(1, {{"state", 0.995}});
    server.fail("player/sell/transporter", Errors::WRONG_PARAMS);
    server.fail("transporter/boost", Errors::NOT_ALLOWED);
    own.repairAll();
    transporter.toggleBoost();
    transporter.sell();
    server.settle();
    EXPECT_EQ(server.count("transporter/repair"), 0);
    EXPECT_EQ(notices.toasts,
              (Texts{"SID_SI_TRANSPORTER_DOESNT_NEED_REPAIR", Loca::translate("SID_ERROR_NOT_ALLOWED"), "Error: 1."}));
    EXPECT_TRUE(transporter.valid());
}

TEST_F(Fleet, ARepairOfTheWholeFleetIsToldOnceAndNotAsARefusal) {
    for (const int id : {1, 2, 3, 4}) {
        addTransporter(id, {{"state", id % 2 == 0 ? 0.5 : 1}});
    }
    own.repairAll();
    server.settle();
    EXPECT_EQ(server.count("transporter/repair"), 2);
    EXPECT_EQ(notices.toasts, Texts{"SID_SI_TRANSPORTER_REPAIRED"});
}

TEST_F(Fleet, SendingTheRouteAgainLeavesOutPassingStopsAndTakesTheAnswersRoute) {
    Transporter& transporter = addTransporter(1, json(R"({"loopRoute": {"stops": [
        {"locationId": 1, "load": 5}, {"locationId": 2}, {"locationId": 3, "unload": 5}]}})"));
    server.answer("route/send", json(R"({"loopRoute": {"stops": [{"locationId": 8}]}})"));
    transporter.refreshSchedule();
    server.settle();
    EXPECT_EQ(server.lastParams("route/send")["stops"],
              json(R"([{"locationId": 1, "load": 5}, {"locationId": 3, "unload": 5}])"));
    EXPECT_EQ(transporter.stops(), std::vector<ScheduleEntry>{{8}});
    EXPECT_EQ(notices.toasts, Texts{});

    server.answer("route/send", {{"from", 8}, {"to", 8}});
    transporter.sendSchedule(Value::array());
    server.settle();
    EXPECT_TRUE(transporter.stops().empty());
}

} // namespace
} // namespace quellan::test
