/*
 * Plays through the trade of a company by pushing the buttons that a player would, then checks the
 * client's models, the texts on the screen and what the test server was asked. The tests share the
 * fixture TradeTest, which supplies the server, the home colony and a first transporter. Each test
 * is one long session whose steps build on each other: a screen that one step leaves open is where
 * the next one finds its buttons. Where the server's state is changed behind the client's back,
 * the test makes the client fetch it before it looks.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <string>
#include <string_view>

#include "game/manager/ContainerManager.h"
#include "game/plugins/InventoryManager.h"
#include "game/research/ResearchManager.h"
#include "game/research/ResearchView.h"
#include "game/schedule/ScheduleManager.h"
#include "harness/app/TradeTest.h"
#include "screens/VeskScreen.h"
#include "screens/transporter/BuyTransporterContainer.h"
#include "screens/transporter/TransporterContainer.h"
#include "screens/transporter/route/MiniScheduleLocationContainer.h"
#include "system/UI/XList.h"
#include "system/locale/Loca.h"

namespace quellan::test {

namespace {

using EconomyPlay = TradeTest;
using enum GoodType;

// Finds the row by its transporter, not by its place, so it stays right when the fleet grows.
XDisplayObject* rowButton(Transporter& transporter, std::string_view name) {
    return UIDriver::element<XList>("uiListTransporter").getContainer(&transporter)->find(name);
}

// Offers are found by their place in the list, counted from 0.
XDisplayObject* offerButton(int place) {
    return UIDriver::element<XList>("uiBuyTransporterList").getContainerAt(place)->find("uiBtBuyThisTransporter");
}

} // namespace

TEST_F(EconomyPlay, BuysATransporterAndEarnsWithARouteBuiltOnTheMap) {
    push("uiImgBuyButton/uiBtBuy");
    push(offerButton(0));
    ASSERT_EQ(ownFleet().numTransporter(), 2);
    // Looks for the button within the screen that holds the list, since other screens have a
    // button of the same name.
    tap(element("uiBuyTransporterList").ancestor<XScreen>()->find("uiBtClose"));
    settle();

    // The fleet has two transporters now, so the one after the first is the one just bought.
    Transporter& bought = firstTransporter().next();
    Factory& mine = homeFactory(SALTS);
    Colony& home = *Colony::find(HOME);
    push(rowButton(bought, "uiBtListSchedule"));
    EXPECT_FALSE(onMarker(mine, "uiBtSelect")) << "no panels while a route is edited";
    push(onMarker(mine, "uiBtScheduleGood1"));
    // With the loading place chosen, the editor asks for the unloading place, and a route of one
    // stop cannot be accepted yet.
    EXPECT_EQ(text("uiMiniHelp"), Loca::translate("SID_SELECT_UNLOAD_LOCATION"));
    EXPECT_FALSE(shown("uiBtAcceptSchedule"));
    ASSERT_TRUE(onMarker(home, "uiBtScheduleUnloadGood"));
    savePng("play-route-unload");
    push(onMarker(home, "uiBtScheduleUnloadGood"));

    push("uiBtBuyMissingContainer");
    // The editor buys as many licences as the transporter can carry, after which its warning goes
    // away.
    EXPECT_EQ(ContainerManager::instance().getFreeContainer(SALTS), bought.capacity());
    EXPECT_FALSE(shown("uiEditor/uiMessage"));
    push("uiBtAcceptSchedule");
    EXPECT_FALSE(ScheduleManager::instance().active());
    EXPECT_FALSE(shown("uiEditor"));

    const double before = money();
    lookAt(home.pos());
    // Waits for up to 600 frames of 250 ms, which is 150 seconds of game time. The condition is
    // asked once more at the end, so that the last frame counts too.
    const auto waitLong = [&](const std::function<bool()>& condition) {
        for (int step = 0; step < 600 && !condition(); ++step) {
            frame(250);
        }
        return condition();
    };
    // Follows one trip in its order: the transporter queues at the mine, leaves it loaded, and is
    // paid on arrival. Each wait starts where the last one ended, so in another order a state
    // could be over before it is looked for.
    EXPECT_TRUE(waitLong([&] { return mine.getWaitingTransporters().contains(&bought); }));
    EXPECT_TRUE(waitLong([&] { return bought.currentGoodType() == SALTS && !bought.waiting(); }));
    EXPECT_TRUE(waitLong([&] { return money() > before; }));
    frames(2);
    EXPECT_EQ(text(home.miniInfo()->find("uiLocationAnimation")), "5x");
    savePng("play-delivery");
    // The animation has to remove itself within this time, or deliveries would pile up on the
    // marker.
    run(3100);
    EXPECT_EQ(home.miniInfo()->find("uiLocationAnimation")->numChildren(), 0);
}

TEST_F(EconomyPlay, QuickSendsOverANewConnection) {
    setMoney(100'000);
    push(onMarker(*Colony::find(HOME), "uiBtSelect"));
    EXPECT_FALSE(Colony::find(HOME)->miniInfo()) << "the panel stands in for the marker";
    push("uiColonySelector/uiBtGoodIn1");
    push("uiBtTransportGood");

    const auto rows = element<XList>("uiLocationEntries").rows<MiniScheduleLocationContainer>();
    // Takes the first place that no connection reaches yet, since only such a place makes the
    // panel offer one.
    const auto remote = std::ranges::find_if(rows, [](auto* row) { return !row->getLocationData()->isAccessible(); });
    ASSERT_NE(remote, rows.end());
    // Refers to the location itself, so the same object tells after the purchase whether it can be
    // reached.
    const Location& source = *(*remote)->getLocationData();
    push((*remote)->find("uiBtLocation"));
    EXPECT_FALSE(shown("uiBtMiniScheduleOk"));
    savePng("play-quick-send-remote");
    push("uiBtMiniScheduleConnect");
    push("uiBtOk");
    ASSERT_TRUE(source.isAccessible()) << toast();

    push("uiBtMiniScheduleOk");
    if (shown("uiBtOk")) {
        push("uiBtOk"); // The licences, unless the colony lacks food most.
    }
    // Reads what the client sent, not what it shows: the loading place has to come first and the
    // home colony second.
    const Value stops = server.lastParams("route/send")["stops"];
    EXPECT_EQ(stops[0]["locationId"], source.id());
    EXPECT_EQ(stops[1]["locationId"], HOME);
    EXPECT_FALSE(firstTransporter().parking());
    push("uiMiniSchedule/uiBtClose");
    EXPECT_TRUE(onMarker(*Colony::find(HOME), "uiBtSelect"));
}

TEST_F(EconomyPlay, RepairsBoostsRenamesEquipsReplacesAndSells) {
    setMoney(100'000);
    server.researchAll();
    ResearchManager::instance().ownView()->updateData();
    run(3000); // Each upgrade makes the client fetch its fleet.
    // The test asks this transporter for its validity and its stops after the fleet has replaced
    // it, so it holds a reference of its own.
    const Ref<Transporter> old = &firstTransporter();
    old->send(homeFactory(FOOD).id(), HOME, FOOD);
    frames(5);
    // Changes the server only. The client learns of the wear through updateDetails(), which has to
    // come before the panel is read.
    server.setCondition(old->id(), 0.5);
    old->updateDetails();
    push(rowButton(*old, "uiBtTransporter"));
    EXPECT_EQ(text("uiTransporterSelector/uiTxtCondition"), "50%");

    push("uiBtMaintenance");
    EXPECT_EQ(text("uiTransporterSelector/uiTxtCondition"), "100%");
    push("uiBtBoost");
    EXPECT_TRUE(old->boost());
    push("uiBtName");
    type("uiText", "Rosinante");
    push("uiBtOk");
    EXPECT_EQ(text("uiNameBlock/uiTxtName"), "Rosinante");
    push("uiBtPlugin");
    push("uiInventory/uiBtItem");
    push("uiBtUsePlugin");
    // The first slot holds the item's id once it is equipped. The check has to stop the test here,
    // because the next line looks the item up and dereferences the result.
    const int plugin = old->slots().front();
    ASSERT_GT(plugin, 0);
    EXPECT_EQ(text("uiCurrentItemBlock/uiTxtItem"),
              Loca::translate(InventoryManager::instance().getItem(plugin)->name()));
    push("uiTransporterItemScreen/uiBtClose");
    savePng("play-transporter-equipped");

    // Of the two choices, uiBtB trades the transporter in and leads to the list of offers, while
    // uiBtA further down sells it without a successor.
    push("uiBtSell");
    push("uiBtB");
    push(offerButton(1));
    frames(20);
    // Still one, since the new transporter takes the old one's place. It has to take over the
    // name, the boost, the plugin and the route too.
    ASSERT_EQ(ownFleet().numTransporter(), 1);
    Transporter& successor = firstTransporter();
    EXPECT_FALSE(old->valid());
    EXPECT_EQ(successor.type(), 2);
    EXPECT_EQ(successor.name(), "Rosinante");
    EXPECT_TRUE(successor.boost());
    EXPECT_EQ(successor.slots().front(), plugin);
    // Compares the written form of the stops, so equal routes match though they belong to two
    // different transporters.
    EXPECT_EQ(ScheduleEntry::writeWorkingStops(successor.stops()), ScheduleEntry::writeWorkingStops(old->stops()));

    const double before = money();
    push("uiBtSell");
    push("uiBtA");
    EXPECT_EQ(ownFleet().numTransporter(), 0);
    EXPECT_GT(money(), before);
    EXPECT_FALSE(shown("uiTransporterSelector"));
    EXPECT_EQ(text("uiTxtOverallRevenue"), "~0");
}

TEST_F(EconomyPlay, BuildsAFactoryAndInvestsInAnother) {
    setMoney(100'000);
    Factory& site = homeBuildingSite();
    Factory& bakery = homeFactory(FOOD);
    push(onMarker(site, "uiBtSelect"));
    push("uiBtInvest");
    push("uiBtPay");
    // The client has to refuse this by itself: the message appears and no request to build reaches
    // the server.
    EXPECT_EQ(toast(), Loca::translate("SID_SI_FACTORY_NOT_CONNECTED"));
    EXPECT_EQ(server.count("location/build"), 0);

    VeskScreen::closeScreens();
    settle();
    push(onMarker(bakery, "uiBtSelect"));
    push("uiBtConnect");
    push("uiBtOk");
    EXPECT_FALSE(shown("uiBtConnect"));
    // Kept from before the investment, which has to shorten the wait in the model and in the text
    // alike.
    const double wait = bakery.waitTime();
    push("uiBtInvest");
    push("uiBtFactoryInvest");
    run(1500);
    EXPECT_LT(bakery.waitTime(), wait);
    EXPECT_EQ(text("uiTxtCurrentWait"), Loca::time(bakery.waitTime()));
    VeskScreen::closeScreens();
    settle();

    push(onMarker(site, "uiBtSelect"));
    savePng("play-building-site");
    push("uiBtInvest");
    drag("uiSliderMoney", {-200, 0});
    // The amount is whatever the slider ends on, so it is read from the screen and then compared
    // with what the server received, in the same notation.
    const std::string amount = text("uiTxtDonate");
    push("uiBtPay");
    EXPECT_EQ(Loca::currency(server.lastParams("location/build")["amount"].toNumber()), amount);
    EXPECT_EQ(text("uiTxtDonations"), "1 of 2");
    server.skip(90); // A neighbour joins in.
    // The neighbour's share and the end of the building work are known to the server only, until
    // this fetches them.
    site.updateData();
    frames(5);
    EXPECT_EQ(site.level(), 1);
}

} // namespace quellan::test
