// What arrives from the server reaches the screens that are open, and the sums that they show are right.

#include <gtest/gtest.h>

#include <map>
#include <source_location>
#include <string>
#include <tuple>
#include <utility>
#include <vector>

#include "enums/AttributeType.h"
#include "game/guild/GuildManager.h"
#include "game/manager/ContainerManager.h"
#include "game/manager/StateManager.h"
#include "game/plugins/InventoryManager.h"
#include "game/schedule/ScheduleManager.h"
#include "game/utils/GoodUtils.h"
#include "harness/app/TradeTest.h"
#include "screens/factory/FactoryInvest.h"
#include "screens/guild/GuildCentral.h"
#include "screens/guild/GuildInfo.h"
#include "screens/player/InviteRLFriendOverview.h"
#include "screens/player/PlayerInfo.h"
#include "screens/stats/Statistics.h"
#include "screens/transporter/BuyTransporter.h"
#include "screens/transporter/licenses/LicenseTrade.h"
#include "screens/transporter/route/MiniSchedule.h"
#include "screens/transporter/route/MiniScheduleLocationContainer.h"
#include "support/GameRules.h"
#include "system/UI/XList.h"
#include "system/browsergame/LocalSettings.h"
#include "system/locale/Loca.h"

namespace quellan::test {
namespace {

using enum GoodType;

// Feeds made-up figures to the client, by a pushed event, a prepared answer or a record applied to
// a model, and compares the texts on the screen. Prepared answers have to be set before the action
// that makes the client ask.
class Figures : public TradeTest {
protected:
    /// Each element, by its path, shows a text that contains the one given.
    static void expectShown(const std::map<std::string, std::string>& wanted,
                            std::source_location where = std::source_location::current()) {
        // The default argument is evaluated where the helper is called, so a failure names the
        // line of the test and not the one in here.
        const testing::ScopedTrace trace(where.file_name(), where.line(), "");
        for (const auto& [path, part] : wanted) {
            // A path may match several elements, such as one in each row of a list. It is enough
            // if one of them contains the part.
            const std::string all = join(texts(path), "|");
            EXPECT_TRUE(contains(all, part)) << path << " shows " << all << ", not " << part;
        }
    }

    void pushTransporter(Value record) {
        // Adds the id of the first transporter, so a test lists only the fields that it is about.
        // The frames let the event arrive and the screens redraw.
        server.push(SocketEvent::TRANSPORTER_INFO, record.set("id", firstTransporter().id()));
        frames(3);
    }

    static Value foodAt(int price) {
        return {{"storage", Value::array({Value{{"goodType", FOOD}, {"price", price}}})}};
    }
};

TEST_F(Figures, TheOwnRankIsFetchedAtTheStartAndEveryThreeMinutes) {
    EXPECT_EQ(server.lastParams("scores/list"), (Value{{"level", 0}, {"from", 0}, {"to", 1}, {"friends", false}}));
    server.answer("scores/list", {{"pos", 1234}});
    // 181 frames of 1001 ms make 181,181 ms, just past three minutes. So the second request has
    // been sent, and a third is far off.
    for (int tick = 0; tick < 181; ++tick) {
        frame(1001);
    }
    EXPECT_EQ(server.count("scores/list"), 2);
    EXPECT_EQ(text("uiTxtAvatarRanking"), "1,234");
}

TEST_F(Figures, OfTheFleet) {
    firstTransporter().openSelector();
    settle();
    // One record has to reach both the row in the list and the open panel: the revenue is expected
    // in each of them.
    pushTransporter({{"state", 0.42}, {"profitHour", 3210}, {"repair", 777}, {"profits", Value::array({4, 4, 1, 1})}});
    expectShown({{"uiListTransporter/uiTxtRevenue", "~3,210"},
                 {"uiTransporterSelector/uiTxtCondition", "42"},
                 {"uiTxtHourlyRevenue", "~3,210"},
                 {"uiTxtMaintenance", "777"}});
    // A negative scale turns the arrow over. The first two profits, 4 and 4, are above the last
    // two, 1 and 1.
    EXPECT_LT(element("uiListTransporter/uiImgRevenueTendency").scaleY(), 0) << "the arrow points up";
    push("uiBtRepairAll");
    EXPECT_TRUE(showsText(Loca::translate("SID_REPAIR_ALL_MESSAGE", {777})));
    push("uiBtOk");
    closeScreens();

    const int costs = TransporterTypes::getCosts(1);
    // A quarter of the price, rounded down by the integer division: for costs of 1,002 it would be
    // 250, and 752 would be left to pay.
    const int tradeIn = costs / 4;
    open<BuyTransporter>(HOME, &firstTransporter());
    expectShown({{"uiBuyTransporterList/uiTxtPrice", Loca::currency(costs - tradeIn)}});
    closeScreens();

    // What has happened while the event channel was down is fetched when it is back.
    open<BuyTransporter>(HOME);
    // The state to start from: the later era's offers are closed. Without this check, the same
    // button found enabled below would prove nothing.
    ASSERT_FALSE(element("uiBtPhase1").enabled());
    server.addTransporter(1);
    server.setEra(1);
    // Read before the connection drops, so that it still counts without the transporter that the
    // server has just added.
    const int freeSlots = std::stoi(text("uiTxtFreeTransporterSlots"));
    server.dropSocket();
    run(2000);
    expectShown({{"uiBuyTransporterList/uiTxtDesc", Loca::translate("SID_OWNED", {2})}});
    EXPECT_TRUE(element("uiBtPhase1").enabled());
    closeScreens();
    EXPECT_EQ(element<XList>("uiListTransporter").length(), 2);
    EXPECT_EQ(text("uiTxtFreeTransporterSlots"), std::to_string(freeSlots - 1));
    // The fleet has two transporters by now. A limit of 2 has to hide the button for buying, and a
    // limit of 3 has to bring it back.
    for (const int limit : {2, 3}) {
        server.push(SocketEvent::PLAYER_ATTRIBUTES,
                    Value::array({Value{{"typeId", AttributeType::TRANSPORTER_LIMIT}, {"value", limit}}}));
        frames(2);
        EXPECT_EQ(shown("uiImgBuyButton") != nullptr, limit > 2);
    }

    constexpr int PLUGIN = 101;
    const int owned = InventoryManager::instance().getItemAmount(PLUGIN);
    // Changes the stock on the server. The event after it only announces the item, and the client
    // has to end up with one more than before.
    server.giveItem(PLUGIN);
    server.push(SocketEvent::ITEM_RECEIVED, PLUGIN);
    frames(5);
    EXPECT_TRUE(toast().starts_with(InventoryManager::instance().getItem(PLUGIN)->name()));
    EXPECT_EQ(InventoryManager::instance().getItemAmount(PLUGIN), owned + 1);

    const auto hasMarks = [] {
        return std::pair(shown("uiListTransporter/uiImgTP") != nullptr,
                         shown("uiListTransporter/uiImgNotification") != nullptr);
    };
    EXPECT_EQ(hasMarks(), std::pair(false, false));
    // A single licence leaves the transporter short of a full load, which is what the second mark
    // reports.
    ContainerManager::instance().buyContainer({{FOOD, 1}});
    firstTransporter().send(homeFactory(FOOD).id(), HOME, FOOD);
    run(6000); // Until then, the client asks whether a pushed record is older than the route.
    pushTransporter({{"goods", Value::array({Value{{"goodType", FOOD}, {"number", 1}}})}});
    EXPECT_EQ(hasMarks(), std::pair(true, true)) << "it earns points, and lacks licences";

    addTransporters({FIRST_BONUS_TYPE});
    // The two are collected before the loop opens panels. What is expected follows from isBonus()
    // of each: a bonus transporter offers no sale.
    for (Transporter* hauler : std::vector<Transporter*>{&firstTransporter(), &firstTransporter().previous()}) {
        hauler->openSelector();
        run(1000);
        EXPECT_EQ(shown("uiTransporterSelector/uiSell") != nullptr, !hauler->isBonus());
    }
}

TEST_F(Figures, OfLicences) {
    setMoney(100'000);
    push("uiBtContainerList");
    Value counts = Value::array();
    // Every good gets the same numbers, so it does not matter which row is looked at. The total is
    // the sum of free and used, 4,321 + 1,000 = 5,321.
    for (const GoodType good : GoodUtils::goodsSoFar()) {
        counts.push({{"goodType", good}, {"free", 4321}, {"used", 1000}});
    }
    server.answer("player/containers", counts);
    ContainerManager::instance().updateData();
    frames(3);
    expectShown({{"uiLicenseContainer/uiTxtFree", "4,321"}, {"uiLicenseContainer/uiTxtAmount", "5,321"}});

    open<LicenseTrade>(FOOD);
    const double price = ContainerManager::getContainerPrice(FOOD);
    // The counter runs on from one row to the next: three taps on plus buy 3 for the full price,
    // then five on minus lead from 3 to -2, which sells 2 for a quarter of the price each.
    for (const auto& [button, taps, info, sum] : {std::tuple{"uiBtPlus", 3, "SID_CONTAINER_BUY_INFO", 3 * price},
                                                  {"uiBtMinus", 5, "SID_CONTAINER_SELL_INFO", 2 * price / 4}}) {
        for (int i = 0; i < taps; ++i) {
            tap(button);
        }
        EXPECT_EQ(text("uiTxtInfo"), Loca::translate(info, {sum}));
    }
}

TEST_F(Figures, TheQuickSendAndTheEditorEstimateWhatARouteEarns) {
    addTransporters({2, 3, 4});
    Factory& bakery = homeFactory(FOOD);
    open<MiniSchedule>(HOME, FOOD, false);
    run(1500);
    const double way = element<XList>("uiLocationEntries").rows<MiniScheduleLocationContainer>().front()->distance();
    // Works the estimate out anew: the value of one load, times 3600 seconds, divided by the
    // seconds of a round trip. With a capacity of 10, a price of 70, a wait of 754 s, no
    // efficiency and 200 s on the road, that is 2,520,000 / 954, about 2,642 an hour.
    const auto revenue = [&](const Transporter& hauler, double wait, double price) {
        // The way out counts once. The way back counts once for a hauler that isGoodGood() accepts
        // for food and four times for others, so a round is 2 or 5 ways long.
        const double ways = hauler.isGoodGood(FOOD) ? 1 + 1 : 1 + 4;
        return hauler.capacity() * price * 3600 / (wait * (1 - hauler.efficiency()) + ways * way / hauler.speed());
    };
    const auto expectRevenues = [&](double wait, double price) {
        // Checks the whole fleet, so that haulers of different capacity, speed and efficiency each
        // go through the formula.
        for (Transporter* hauler : ownFleet().transporters()) {
            const XContainer& row = *element<XList>("uiTransporterEntries").getContainer(hauler);
            EXPECT_EQ(row.findText("uiTxtExpectedRevenue")->text(), Loca::currency(revenue(*hauler, wait, price)));
        }
    };
    // The panel is open already, so the new price has to reach its rows without another visit. The
    // wait time below is changed the same way.
    Colony::find(HOME)->applyData(foodAt(70));
    expectRevenues(bakery.waitTime(), 70);
    bakery.applyData({{"waitTimeResult", 754}});
    expectRevenues(754, 70);
    // 754 seconds are 12 minutes and 34 seconds.
    expectShown({{"uiLocationEntries/uiTxtInfo", "12:34"}});
    closeScreens();

    ScheduleManager::instance().start(firstTransporter().id());
    waitForElement("uiEditor");
    Factory& mine = homeFactory(SALTS);
    // At level 0 the factory is not built and offers nothing to load. The marker has to follow
    // when the level rises.
    for (const int level : {0, 1}) {
        mine.applyData({{"level", level}});
        EXPECT_EQ(onMarker(mine, "uiBtScheduleGood1") != nullptr, level > 0);
    }
    // With food loaded, the mine must not offer itself as the place to unload.
    ScheduleManager::instance().load(bakery.id(), FOOD);
    EXPECT_FALSE(onMarker(mine, "uiBtScheduleUnloadGood"));
    ScheduleManager::instance().unload(HOME);
    frames(5);
    // Both values change after the stops are chosen, so the editor has to compute its estimate
    // again.
    Colony::find(HOME)->applyData(foodAt(90));
    bakery.applyData({{"waitTimeResult", 754}});
    expectShown({{"uiEditor/uiTxtWait", "12:34"}});
    // The quick send cuts the way to a whole number.
    std::string estimate = text("uiOk/uiTxtRevenue");
    // std::stod() fails on a leading tilde and stops at a comma, so both are taken out first:
    // "~1,234" becomes 1234.
    std::erase_if(estimate, [](char character) { return character == '~' || character == ','; });
    // Compares the ratio, so the tolerance is one percent whatever the size of the revenue.
    EXPECT_NEAR(std::stod(estimate) / revenue(firstTransporter(), 754, 90), 1, 0.01);
}

TEST_F(Figures, OfPlaces) {
    Factory& bakery = homeFactory(FOOD);
    Colony& home = *Colony::find(HOME);
    ASSERT_TRUE(onMarker(bakery, "uiBtSelect"));
    bakery.applyData({{"waitTimeResult", 754}});
    EXPECT_TRUE(contains(text(bakery.miniInfo()->find("uiTxtLoadTime")), "12:34"));
    // Starts with the setting off, so that no animation of an earlier delivery is left over when
    // the children are counted.
    for (const bool animated : {false, true}) {
        ProfileManager::instance().setLocalSetting(LocalSettings::DELIVERY_ANIMATION, animated);
        server.push(SocketEvent::TRANSPORTER_EARN, {{"locationId", bakery.id()}, {"revenue", 70}, {"amount", 5}});
        frames(2);
        EXPECT_EQ(bakery.miniInfo()->find("uiLocationAnimation")->numChildren(), animated ? 1 : 0);
    }

    push(onMarker(bakery, "uiBtSelect"));
    // The progress counts from the start of the level: 4,200 points at level 3 are 1,200 beyond
    // 3,000. For the colony below, 1,500 points at level 2 are 500 beyond 1,000.
    bakery.applyData({{"level", 3}, {"xp", 4200}, {"xpAdded", 15}});
    expectShown({{"uiTxtGrowthProgress", "1,200/3,000 (+15)"}, {"uiTxtGrowthNext", "6,000"}});

    server.answer("location/investments", {{"nextInvest", 4500}, {"nextTimeBonus", 54}});
    push("uiBtInvest");
    bakery.applyData({{"waitTimeResult", 754}});
    // The next wait is the current one less the bonus: 754 - 54 = 700 seconds, or 11:40.
    expectShown({{"uiTxtDonate", "~4,500"}, {"uiTxtNextWait", "11:40"}, {"uiTxtWaitBonus", "00:54"}});
    closeScreens();

    // The one investor is the player, so the amount is shown as the own donation and the count
    // stands at one.
    server.answer("location/investments",
                  {{"investors", Value::array({Value{{"playerId", server.playerId()}, {"amount", 6000}}})}});
    push(onMarker(homeBuildingSite(), "uiBtSelect"));
    push("uiBtInvest");
    expectShown({{"uiTxtOwnDonation", "6,000"}, {"uiTxtDonations", "1 of 2"}});
    closeScreens();

    // An open panel fetches its place anew when the server has computed another step.
    push(onMarker(home, "uiBtSelect"));
    server.answer("location", {{"id", HOME}, {"level", 2}, {"xp", 1500}, {"xpAdded", 7}});
    // Tells the client that the server has moved on, which is what makes the open panel ask for
    // its colony.
    StateManager::instance().updateData();
    frames(5);
    expectShown({{"uiTxtCurrentGrowth", "500/2,000 (+7)"}, {"uiTxtGrowthNext", "4,000"}});

    EXPECT_FALSE(shown("uiBtHome")) << "it is home already";
    server.answer("scores/list", {{"scores", Value::array({Value{{"userId", server.playerId()}, {"score", 8765}}})}});
    push("uiBtColonists");
    // Both lists have to ask for this colony only. Without the filter they would show the ranking
    // of the whole world.
    EXPECT_EQ(server.lastParams("scores/list")["filterColony"], HOME);
    expectShown({{"uiListRanking", "8,765"}});
    push("uiColonyList/uiBtClose");
    server.answer("scores/guilds", {{"scores", Value::array({Value{{"id", 1}, {"points", 7654}}})}});
    push("uiBtGuilds");
    EXPECT_EQ(server.lastParams("scores/guilds"), (Value{{"from", 0}, {"to", 19}, {"filterColony", HOME}}));
    expectShown({{"uiListRanking", "7,654"}});
}

TEST_F(Figures, OfEachRanking) {
    const struct {
        const char* tab;
        const char* path;
        // The distance between "from" and "to" in the request, so the check does not depend on
        // where the page begins.
        int last;
        Value entry;
        const char* shown;
    } rankings[] = {
        {"uiBtGuildRankingTab", "scores/guilds", 5, {{"id", 1}, {"points", 7654}}, "7,654"},
        {"uiBtColonyRankingTab",
         "scores/colonies",
         35,
         {{"id", 2}, {"level", 2}, {"xp", 1500}, {"xpAdded", -7}},
         "2,500(-7)"},
        {"uiBtPlayerRankingTab", "scores/list", 6, {{"userId", server.addPlayer("Adele")}}, "Adele"},
    };
    server.answer("scores/list", Value::object()); // So that no card is known beforehand.
    push("uiBtPlayerRanking");
    for (const auto& ranking : rankings) {
        server.answer(ranking.path, {{"pos", 1}, {"all", 1}, {"scores", Value::array({ranking.entry})}});
        push(ranking.tab);
        run(800); // For the players' cards.
        const Value query = server.lastParams(ranking.path);
        EXPECT_EQ(query["to"].toInt() - query["from"].toInt(), ranking.last) << ranking.path;
        expectShown({{"uiScreens/uiList", ranking.shown}});
    }
}

TEST_F(Figures, OfPlayersAndGuilds) {
    const int me = server.playerId();
    server.answer("player/details", {{"name", "Adele"}, {"points", 9876}, {"rank", 54}, {"transporter", 32}});
    open<PlayerInfo>(server.neighbourIds().front());
    expectShown({{"uiBtPoints", "9,876"}, {"uiBtRanking", "54"}, {"uiBtTransporterWatch", "32"}});

    // The player is a member and has donated, so the same answer serves a stranger's view of the
    // guild and, further down, the member's own.
    server.answer("guild/find", {{"id", 5},
                                 {"name", "Haulers"},
                                 {"level", 3},
                                 {"points", 7654},
                                 {"donations", Value::array({me})},
                                 {"members", Value::array({Value{{"id", me}, {"rank", 3}, {"score", 2345}}})}});
    open<GuildInfo>(5);
    expectShown({{"uiTxtScore", "7,654"},
                 {"uiTxtMembers", Loca::translate("SID_X_OF_Y", {1, 15})},
                 {"uiScreens/uiList", "2,345"}});
    // The central screen is opened without an id, so the client has to know its guild before that.
    GuildManager::instance().init(5, GuildRank::MEMBER);
    open<GuildCentral>();
    expectShown({{"uiBtPay", "~63,000"},
                 {"uiTxtDonate", Loca::translate("SID_DONATIONS", {1, 5})},
                 {"uiListBoni", GoodUtils::getName(FOOD) + " +5%"}});

    server.answer("friends/reflink", {{"link", "https://example.org/?u=7"}});
    open<InviteRLFriendOverview>();
    // The link has a query already, so the colony is added with an ampersand.
    EXPECT_EQ(text("uiInputInviteLink"), "https://example.org/?u=7&colony=1");

    // The hour that is running does not count, and the two days share one.
    Value profits = Value::array();
    // The index is the age in hours: 1,000 for the running hour, 1,100 for the one before. Hours 1
    // to 24 add up to 54,000, and hours 24 to 47 to 109,200. The overall figure is the first day's
    // mean, 54,000 / 24 = 2,250.
    for (int hoursAgo = 0; hoursAgo < 50; ++hoursAgo) {
        profits.push(1000 + 100 * hoursAgo);
    }
    server.answer("player/profits", {{"profits", profits}});
    server.givePlus();
    frames(3);
    open<Statistics>();
    frames(5);
    expectShown({{"uiImgCurrentDay", "~54,000"}, {"uiImgLastDay", "~109,200"}, {"uiImgOverallRevenue", "~2,250"}});

    addTransporters({1});
    // Each one gets licences for its full load before it is sent, so that the goods on both roads
    // add up to the 10 expected below.
    for (Transporter* hauler : ownFleet().transporters()) {
        ContainerManager::instance().buyContainer({{FOOD, hauler->capacity()}});
        hauler->send(homeFactory(FOOD).id(), HOME, FOOD);
    }
    frames(10);
    push(element<XList>("uiButtonList").getContainerAt(1)->find("uiBtStatistics"));
    expectShown({{"uiContentLoad", Loca::amount(10)}, {"uiContentUnload", Loca::amount(10)}});
}

} // namespace
} // namespace quellan::test
