/*
 * Checks the screens for the fleet, routes, licences, factories and items against a scripted
 * server. A test prepares the state on the server or in the managers, pushes buttons as a player
 * would, and compares texts, list rows and the requests sent. server.fail() and server.hold() make
 * a request fail or wait until forget() or release(), which brings about refusals and screens that
 * are gone before their answer comes. Requests are counted from the start of a test unless
 * clearHistory() is called, so refused ones are part of the number expected.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "game/controller/CameraController.h"
#include "game/data/TransporterReplacement.h"
#include "game/manager/ContainerManager.h"
#include "game/plugins/InventoryManager.h"
#include "game/plugins/Item.h"
#include "game/research/ResearchManager.h"
#include "game/schedule/ScheduleManager.h"
#include "game/utils/GoodUtils.h"
#include "game/world/World.h"
#include "game/world/data/TrackManager.h"
#include "harness/LayoutCheck.h"
#include "harness/app/TradeTest.h"
#include "screens/Root.h"
#include "screens/colony/ColonySelector.h"
#include "screens/factory/FactoryBuild.h"
#include "screens/factory/FactoryInvest.h"
#include "screens/location/MiniLocationInfo.h"
#include "screens/location/WaitingTransporter.h"
#include "screens/transporter/BuyTransporter.h"
#include "screens/transporter/TransporterContainer.h"
#include "screens/transporter/TransporterTutorialMarker.h"
#include "screens/transporter/licenses/LicenseTrade.h"
#include "screens/transporter/route/MiniSchedule.h"
#include "screens/transporter/route/ScheduleContainer.h"
#include "screens/transporter/route/ScheduleScout.h"
#include "screens/transporter/route/ScheduleTransporterContainer.h"
#include "screens/transporter/route/ScoutRouteContainer.h"
#include "system/UI/XList.h"
#include "system/UI/XUIManager.h"
#include "system/locale/Loca.h"
#include "system/locale/LocalisationManager.h"

namespace quellan::test {

namespace {

using EconomyScreensTest = TradeTest;
using enum GoodType;

// Reads the rows from top to bottom, so that one comparison covers both what is listed and its
// order. The fleet list has to be on screen.
std::vector<int> listedTypes() {
    std::vector<int> types;
    for (const auto* row : UIDriver::element<XList>("uiListTransporter").rows<TransporterContainer>()) {
        types.push_back(row->transporter()->type());
    }
    return types;
}

} // namespace

TEST_F(EconomyScreensTest, TheFleetListSortsTotalsAndBoosts) {
    addTransporters({4, 2});
    EXPECT_EQ(listedTypes(), (std::vector{2, 4, 1})) << "the newest first";
    EXPECT_FALSE(shown("uiImgBuyButton"));

    Transporter& first = firstTransporter();
    first.applyData({{"profitHour", 90}, {"state", 0.4}});
    // The transporter after the first is the one of type 4. It earns 1000 and the first 90, which
    // gives the total of 1,090 and puts type 4 on top when sorted by revenue.
    first.next().applyData({{"profitHour", 1000}});
    frame();
    EXPECT_EQ(text("uiTxtOverallRevenue"), "~1,090");
    push("uiBtSort");
    EXPECT_EQ(listedTypes(), (std::vector{4, 1, 2})) << "by revenue";
    // The chosen order is kept among the player's settings on the server, so one push sends one
    // request.
    EXPECT_EQ(server.count("player/clientsettings"), 1);
    first.next().applyData({{"profitHour", 50}});
    // 61 frames of 1001 ms are a little over a minute. Nothing is pushed meanwhile, so only the
    // list's own timer can bring the 90 above the 50.
    for (int tick = 0; tick < 61; ++tick) {
        frame(1001);
    }
    EXPECT_EQ(listedTypes(), (std::vector{1, 4, 2})) << "sorted again every minute";
    // At 0.3 type 4 is in worse condition than the first transporter with 0.4, and therefore leads
    // the list after three more pushes have moved on to that order.
    first.next().applyData({{"state", 0.3}});
    for (int step = 0; step < 3; ++step) {
        push("uiBtSort");
    }
    EXPECT_EQ(listedTypes(), (std::vector{4, 1, 2})) << "by condition, the worst first";

    first.toggleBoost();
    frames(3);
    push("uiBtBoostAll");
    EXPECT_EQ(server.count("transporter/boost"), 2) << "only those that are like the first one";

    // The expected total is worked out before the sale, because first.next() is a different
    // transporter afterwards.
    const double others = ownFleet().overallRevenue() - first.next().profitHour();
    first.next().sell();
    frames(3);
    EXPECT_EQ(listedTypes(), (std::vector{1, 2}));
    EXPECT_EQ(text("uiTxtOverallRevenue"), Loca::currency(others));
}

TEST_F(EconomyScreensTest, TransportersThatArriveTogetherAreListedInTheNextFrameUnlessGoneAgain) {
    for (const int type : {2, 3, 4}) {
        // No frame passes between these, so all three arrive together. The one with id 9003, type
        // 3, is disposed of before the list has seen it and must not turn up there.
        ownFleet().createTransporter({{"id", 9000 + type}, {"typeId", type}});
    }
    ownFleet().getTransporter(9003)->dispose();
    frame();
    EXPECT_EQ(listedTypes(), (std::vector{4, 2, 1}));
    EXPECT_FALSE(shown("uiImgBuyButton"));
    EXPECT_FALSE(shown("uiImgFreeTransporterSlots"));
}

TEST_F(EconomyScreensTest, TheRouteEditorItsBackdropAndTheMarkersChangeInOneFrame) {
    // Asks whether an element has really been drawn, since one that exists but waits for its first
    // frame would look finished too early.
    const auto drawn = [](const char* name) { return XUIManager::instance().findSafe(name).hasBeenDrawn(); };
    const XDisplayObject& marker = *Colony::find(HOME)->miniInfo();
    ASSERT_FALSE(drawn("uiScheduleBG"));
    ScheduleManager::instance().start(firstTransporter().id());
    // Stops at the first frame in which either the backdrop or the marker's part has been drawn.
    // If the others are not drawn by then, they would appear one after another.
    waitFor([&] { return drawn("uiScheduleBG") || marker.findSafe("uiSchedule").hasBeenDrawn(); });
    EXPECT_TRUE(drawn("uiScheduleBG"));
    EXPECT_TRUE(drawn("uiEditor"));
    EXPECT_TRUE(marker.findSafe("uiSchedule").hasBeenDrawn());

    ScheduleManager::instance().end();
    // No frame is run after end(), so everything has to be gone at once.
    EXPECT_FALSE(shownIn(marker, "uiSchedule"));
    EXPECT_FALSE(shown("uiScheduleBG"));
    EXPECT_FALSE(shown("uiEditor"));
}

// The quick send lights the track and the editor takes it over. The second that passes lets the
// quick send go, which must not put out the light that the editor now needs. Only the end of the
// editing does.
TEST_F(EconomyScreensTest, ARouteStaysLitWhenItsEditorTakesThePlaceOfTheQuickSend) {
    const int factory = homeFactory(FOOD).id();
    const Track* way = TrackManager::instance().getTrack(factory, HOME);
    firstTransporter().send(factory, HOME, FOOD);
    open<MiniSchedule>(HOME, FOOD, false);
    ASSERT_TRUE(way->highlight());
    ScheduleManager::instance().start(firstTransporter().id());
    waitForElement("uiEditor");
    run(1000);
    EXPECT_TRUE(way->highlight());
    ScheduleManager::instance().end();
    EXPECT_FALSE(way->highlight());
}

TEST_F(EconomyScreensTest, TheMapStandsStillWhileTheRouteOfADrivingTransporterIsEdited) {
    const CameraController& camera = World::instance().cameraController();
    firstTransporter().send(homeFactory(FOOD).id(), HOME, FOOD);
    firstTransporter().openSelector();
    run(5000);
    // Makes sure that the camera was following the transporter, since otherwise a map that stands
    // still would prove nothing.
    ASSERT_TRUE(camera.follow());
    tap("uiBtSchedule");
    waitForElement("uiEditor");
    const V3D place = camera.target();
    // Compares the exact target after each of 30 seconds, so that even a slow drift after the
    // driving transporter is noticed.
    for (int second = 0; second < 30; ++second) {
        run(1000);
        ASSERT_EQ(camera.target(), place) << "after " << second << " s";
    }
}

TEST_F(EconomyScreensTest, DeliveriesInQuickSuccessionDoNotCoverEachOther) {
    MiniLocationInfo& marker = *as<MiniLocationInfo>(Colony::find(HOME)->miniInfo());
    const XDisplayObject& deliveries = marker.findSafe("uiLocationAnimation");
    // The deliveries come 300 ms apart, close enough that all three are still on show together.
    for (const int money : {300, 384, 240}) {
        marker.addDeliveryAnimation(money, FOOD, 5);
        run(300);
    }
    ASSERT_EQ(deliveries.numChildren(), 3);
    for (int index = 1; index < 3; ++index) {
        const Rectangle above = drawnBox(*deliveries.getChildAt(index - 1));
        // Each later one has to begin where the one before it ends or lower, with one pixel
        // allowed for rounding.
        EXPECT_GE(drawnBox(*deliveries.getChildAt(index)).y, above.y + above.height - 1);
    }
}

TEST_F(EconomyScreensTest, AMarkerComesBackOnceItsPanelHasFaded) {
    Colony& home = *Colony::find(HOME);
    home.openSelector();
    settle();
    // The tap is the loop's first step, and then one frame runs at a time for as long as the panel
    // is visible. The marker must be absent in every one of them and present right after.
    for (tap("uiColonySelector/uiBtClose"); shown("uiColonySelector"); frame()) {
        ASSERT_FALSE(home.miniInfo()) << "it would show through the panel";
    }
    EXPECT_TRUE(home.miniInfo());
}

// Four orders make three stops, because the bakery both takes the salts and gives the food. The
// refused request must leave the route as it was, so that the player can try again. After the
// route has been sent, the editor opens with it and offers an update, which stays disabled while
// nothing has changed.
TEST_F(EconomyScreensTest, TheEditorFollowsTheRouteAndSurvivesARefusal) {
    ScheduleManager& route = ScheduleManager::instance();
    const int bakery = homeFactory(FOOD).id();
    push("uiBtListSchedule");
    const auto stops = [] { return element<XList>("uiEditor/uiLocationEntries").rows<ScheduleContainer>(); };
    route.load(homeFactory(SALTS).id(), SALTS);
    route.unload(bakery);
    route.load(bakery, FOOD);
    route.unload(HOME);
    frame();
    ASSERT_EQ(stops().size(), 3u) << "a load joins the stop that unloads there";
    EXPECT_FALSE(shownIn(*stops()[1], "uiBtDeleteLocation"));

    server.fail("route/send", Errors::NO_CONNECTION);
    push("uiBtAcceptSchedule");
    EXPECT_EQ(toast(), Loca::translate("SID_ERROR_NO_CONNECTION"));
    EXPECT_EQ(stops().size(), 3u);
    // Takes back the failure set above, so that the later push can succeed.
    server.forget("route/send");

    // Without its last stop the route still has two, but it can no longer be accepted.
    push(stops()[2]->find("uiBtDeleteLocation"));
    EXPECT_EQ(route.schedule().size(), 2u);
    EXPECT_FALSE(shown("uiBtAcceptSchedule"));
    push("uiBtDeleteAll");
    route.load(bakery, FOOD);
    route.unload(HOME);
    push("uiBtAcceptSchedule");

    push("uiBtListSchedule");
    EXPECT_EQ(stops().size(), 2u);
    EXPECT_EQ(text("uiBtAcceptSchedule"), Loca::translate("SID_UPDATE_SCHEDULE"));
    EXPECT_FALSE(element("uiBtAcceptSchedule").enabled()) << "it is fully loaded already";
    push("uiBtListSchedule");
    EXPECT_TRUE(route.active()) << "the editor that goes does not end the next editing";
    EXPECT_TRUE(shown("uiScheduleBG"));
    push("uiEditor/uiBtClose");
    EXPECT_FALSE(route.active());
    EXPECT_FALSE(shown("uiScheduleBG"));
}

// The scout first answers with a notice, as the player has no Plus account. With it, a route is
// chosen from the offers and given to two transporters, one of which does not get it at the first
// attempt.
TEST_F(EconomyScreensTest, ThePlusAccountBringsTheScoutAndSeveralTransporters) {
    addTransporters({2});
    push("uiBtListSchedule");
    push("uiBtScout");
    EXPECT_TRUE(showsText(Loca::translate("SID_NO_PLUS_ACCOUNT_TITLE")));
    push("uiMenu/uiBtClose");

    server.givePlus();
    // givePlus() changes only the server, so the client has to ask for the player's data before
    // the scout lets it in.
    ProfileManager::instance().updateData();
    frames(3);
    push("uiBtScout");
    const auto offers = element<XList>("uiScoutList").rows<ScoutRouteContainer>();
    ASSERT_FALSE(offers.empty());
    EXPECT_TRUE(std::ranges::all_of(offers, [](auto* offer) { return offer->goodType() == FOOD; }))
        << "there are licences for nothing else";
    push("uiBtChoose");
    EXPECT_EQ(ScheduleManager::instance().schedule().size(), 2u);

    push("uiBtMulti");
    EXPECT_FALSE(XScreen::isScreenOpen<ScheduleScout>()) << "it would hide the list";
    push("uiBtSelectAll");
    EXPECT_EQ(ScheduleManager::instance().missingContainerAmount(), 8);
    // A push switches a row between selected and not selected. From both selected, the pushes
    // below leave row 0 alone, then none, then row 1 alone, and at last both again.
    const auto pushRow = [&](int row) { push(element<XList>("uiTransporterEntries").getContainerAt(row)); };
    pushRow(1);
    EXPECT_EQ(ScheduleManager::instance().transporters().size(), 1);
    // Remembers the figures for row 0 alone, to be compared with those for row 1 alone.
    const std::string firstRevenue = text("uiTxtRevenue");
    const std::string firstBest = text("uiBtScout");
    pushRow(0);
    EXPECT_FALSE(element("uiBtAcceptSchedule").enabled()) << "nobody is left to send";
    EXPECT_FALSE(element("uiBtScout").enabled()) << "nor to search for";
    pushRow(1);
    EXPECT_TRUE(element("uiBtScout").enabled());
    EXPECT_NE(text("uiTxtRevenue"), firstRevenue) << "the other's";
    EXPECT_NE(text("uiBtScout"), firstBest);
    pushRow(0);
    push("uiBtBuyMissingContainer");
    // Two requests go out, and their answers are kept back while one of them is marked as lost.
    // The refusal is set only after that, so it meets the repeated request and not the first two.
    // This makes three requests, and one transporter that stays selected.
    server.holdAnswers("route/send");
    server.loseAnswers("route/send");
    push("uiBtAcceptSchedule");
    EXPECT_FALSE(element("uiBtAcceptSchedule").enabled()) << "until all of them have it";
    server.fail("route/send", Errors::NOT_ENOUGH_RESOURCES); // The one whose answer is lost asks again.
    server.releaseAnswers("route/send");
    run(500);
    EXPECT_EQ(server.count("route/send"), 3);
    const auto rows = element<XList>("uiTransporterEntries").rows<ScheduleTransporterContainer>();
    EXPECT_EQ(std::ranges::count_if(rows, &ScheduleTransporterContainer::selected), 1) << "who is still without it";
    EXPECT_TRUE(element("uiBtAcceptSchedule").enabled());
}

TEST_F(EconomyScreensTest, MarkersOfferOnlyStopsThatMakeSense) {
    Colony& home = *Colony::find(HOME);
    EXPECT_TRUE(onMarker(home, "uiTransporterHook")) << "the parked transporter";
    push("uiBtListSchedule");
    // Picks a factory that the player cannot reach yet, whose marker must offer nothing to load.
    Factory& remote = homeFactory([](const Factory& factory) { return !factory.isAccessible(); });
    EXPECT_FALSE(onMarker(remote, "uiBtScheduleGood1"));

    // A stop for parking is a complete route by itself. It can be accepted at once, and after it
    // the markers offer neither a second one nor a load.
    push(onMarker(home, "uiBtSchedulePark"));
    EXPECT_TRUE(shown("uiBtAcceptSchedule"));
    EXPECT_FALSE(onMarker(home, "uiBtSchedulePark"));
    EXPECT_FALSE(onMarker(homeFactory(FOOD), "uiBtScheduleGood1"));

    push("uiBtDeleteAll");
    // With food on board, the factory for salts offers neither its own good nor a place to unload,
    // while the colony takes the food.
    push(onMarker(homeFactory(FOOD), "uiBtScheduleGood1"));
    EXPECT_FALSE(onMarker(homeFactory(SALTS), "uiBtScheduleGood1"));
    EXPECT_FALSE(onMarker(homeFactory(SALTS), "uiBtScheduleUnloadGood"));
    push(onMarker(home, "uiBtScheduleUnloadGood"));
    push("uiBtAcceptSchedule");
    run(2000);
    // The transporter has left on its route, so the marker no longer shows it as parked.
    EXPECT_FALSE(onMarker(home, "uiTransporterHook"));
}

TEST_F(EconomyScreensTest, AFactoryInViewGetsItsMarkerWhenItsEraComes) {
    Factory& later = homeFactory([](const Factory& factory) { return !factory.phaseOk(); });
    lookAt(later.pos());
    run(500);
    // The place has to be in view and still without a marker. Otherwise its marker could come from
    // the camera's move and not from the new era.
    ASSERT_TRUE(later.shown() && !later.miniInfo());
    server.setEra(later.constData().era);
    run(500);
    EXPECT_TRUE(later.miniInfo());
}

TEST_F(EconomyScreensTest, AGoodOnAMarkerOpensItsRankingAndBackClosesThePanel) {
    // Takes its argument by value, so that each entry can be completed without touching another.
    const auto entry = [&](Value more) { return more.set("playerId", server.playerId()).set("score", 12); };
    server.answer("location/transports", Value::array({entry({{"rank", 7}}), entry({}), entry({{"rank", 0}})}));
    push(onMarker(homeFactory(FOOD), "uiBtGoodOut1"));
    std::vector<std::string> ranks;
    for (XContainer* row : element<XList>("uiListTransports").rows<XContainer>()) {
        ranks.push_back(text(row->find("uiTxtRank")));
        EXPECT_FALSE(shownIn(*row, "uiTxtTerraPoints")) << "only colonies give points";
    }
    // Only the first entry brings a usable rank. A missing rank and a rank of 0 are treated alike
    // and replaced by numbers, here 1 and 2.
    EXPECT_EQ(ranks, (std::vector<std::string>{"7", "1", "2"}));
    // Closing the ranking closes the whole panel that the marker had opened, and the marker
    // returns.
    push("uiTransportsBlock/uiBtClose");
    EXPECT_FALSE(shown("uiFactorySelector"));
    EXPECT_TRUE(homeFactory(FOOD).miniInfo());
}

TEST_F(EconomyScreensTest, TheQuickSendOffersWhatLicencesTheMoneyBuys) {
    const double price = ContainerManager::getContainerPrice(SALTS);
    // One situation of the quick send and its outcome. The player has free licences and the money
    // for affordable more; bought is the number asked of the server, and sent tells whether the
    // transporter is given its route.
    struct Case {
        int free;
        int affordable;
        const char* answer; ///< the pop-up's button, if there is one
        int bought;
        bool sent;
        int freeByThen = free; ///< when the player answers, as after an outage
    };
    // A full load takes five licences. With 5 free, or with 2 free and no money, it goes without a
    // question; with none of either it does not go. With 2 free and money for one, the first
    // button sends without buying and the second buys 1. With none free and enough money it buys
    // 5, but only 3 if 2 have become free before the answer, and none if 5 have.
    for (const Case& test : {Case{5, 0, nullptr, 0, true}, Case{0, 0, "uiBtOk", 0, false}, Case{2, 0, nullptr, 0, true},
                             Case{2, 1, "uiBtA", 0, true}, Case{2, 1, "uiBtB", 1, true}, Case{0, 9, "uiBtOk", 5, true},
                             Case{0, 9, "uiBtOk", 3, true, 2}, Case{0, 9, "uiBtOk", 0, true, 5}}) {
        SCOPED_TRACE(testing::Message() << test.free << " free, " << test.affordable << " affordable");
        server.fail("route/send", Errors::NO_CONNECTION); // So that the transporter stays parked.
        // The purchase is refused as well, so its number is read from the request and not from the
        // stock.
        server.fail("player/buy/container", Errors::NOT_ENOUGH_RESOURCES);
        setMoney(test.affordable * price + 1);
        Root::addScreen(make<MiniSchedule>(HOME, SALTS, false));
        waitForElement("uiBtMiniScheduleOk");
        run(1500);
        // Set after the screen has had time to load, and the history is cleared next, so that only
        // what follows the push is counted.
        ContainerManager::instance().setTo(SALTS, test.free);
        server.clearHistory();
        push("uiBtMiniScheduleOk");
        // Changes the stock between the question and the answer, so the number to buy has to be
        // worked out again when the button is pushed.
        ContainerManager::instance().setTo(SALTS, test.freeByThen);
        if (test.answer) {
            push(test.answer);
        }
        EXPECT_EQ(server.lastParams("player/buy/container")["list"][0]["number"].toInt(), test.bought);
        EXPECT_EQ(server.count("route/send"), test.sent ? 1 : 0);
    }
}

TEST_F(EconomyScreensTest, TheQuickSendOffersOnlyGoodsOfTheErasSoFar) {
    // Looks for a factory that makes several goods of which exactly one belongs to the eras so
    // far.
    const Factory& factory = homeFactory([](const Factory& candidate) {
        return candidate.phaseOk() && std::ranges::count_if(candidate.output(), GoodUtils::isGoodPhaseOk) == 1 &&
               candidate.output().size() > 1;
    });
    const GoodType present = *std::ranges::find_if(factory.output(), GoodUtils::isGoodPhaseOk);
    open<MiniSchedule>(factory.id(), present, true);
    // With a single good to offer, the next one has to be the same again and not one of a later
    // era.
    push("uiMiniSchedule/uiBtNext");
    EXPECT_EQ(text("uiMiniSchedule/uiTxtGood"), GoodUtils::getName(present));
}

TEST_F(EconomyScreensTest, TheLicenceListGrowsWithTheEra) {
    push("uiBtContainerList");
    // Era 0 has 12 goods and the next adds 6. The list stays open throughout, so it has to grow by
    // itself.
    EXPECT_EQ(element<XList>("uiRightBlockContent/uiList").length(), 12);
    server.setEra(1);
    run(500);
    EXPECT_EQ(element<XList>("uiRightBlockContent/uiList").length(), 18);
}

// The price for several connections is the sum of rising single prices, here 6520 for three. While
// the first request is held, the second must not go out. The second names a place that does not
// exist, and its refusal stops the rest, so the third is never asked for.
TEST_F(EconomyScreensTest, ConnectionsAreBoughtInOrderUntilOneIsRefused) {
    EXPECT_EQ(TrackManager::instance().connectionPrice(3), 680 + 2120 + 3720);
    const int first = homeFactory(FOOD).id();
    server.hold("player/buy/location");
    TrackManager::instance().buyLocations({first, 999999, homeFactory(SALTS).id()});
    frames(3);
    EXPECT_EQ(server.count("player/buy/location"), 1);
    server.release("player/buy/location");
    frames(10);
    EXPECT_EQ(server.count("player/buy/location"), 2);
    EXPECT_EQ(TrackManager::instance().getUserLocations(), (std::vector{HOME, first}));
}

TEST_F(EconomyScreensTest, AReplacementOutlivesItsScreenAndAFailedInventory) {
    const int oldId = firstTransporter().id();
    server.fail("player/sell/transporter", Errors::NOT_ALLOWED);
    Root::addScreen(make<BuyTransporter>(HOME, &firstTransporter()));
    settle();
    XDisplayObject* replace = element<XList>("uiBuyTransporterList").getContainerAt(0)->find("uiBtBuyThisTransporter");
    push(replace);
    // The old transporter is sold before the new one is bought, so a refused sale must lead to no
    // purchase.
    EXPECT_EQ(server.count("player/buy/transporter"), 0);

    server.forget("player/sell/transporter");
    // Holds the sale open so that the screen can be closed in the middle of the replacement, while
    // the player's data request fails as well. The replacement still has to finish, with one
    // transporter of a new id.
    server.hold("player/sell/transporter");
    server.fail("player", Errors::DEFAULT);
    push(replace);
    EXPECT_FALSE(replace->enabled()) << "one at a time";
    // One request is the refused sale from before and the other the one now held.
    EXPECT_EQ(server.count("player/sell/transporter"), 2);
    VeskScreen::closeScreens();
    settle();
    server.release("player/sell/transporter");
    frames(20);
    ASSERT_EQ(ownFleet().numTransporter(), 1);
    EXPECT_NE(firstTransporter().id(), oldId);
    EXPECT_FALSE(TransporterReplacement::instance().running());
}

TEST_F(EconomyScreensTest, NothingIsSoldForAReplacementThatTheHangarHasNoRoomFor) {
    addTransporters({2, 3, 4});
    // The fleet has to be above the limit: then it still fills the hangar after one has been sold,
    // and there is no room for the new one. The check has to come before the sale, as a sold
    // transporter would be lost.
    ASSERT_GT(ownFleet().numTransporter(), TransporterManager::transporterLimit());
    open<BuyTransporter>(HOME, &firstTransporter());
    push(element<XList>("uiBuyTransporterList").getContainerAt(0)->find("uiBtBuyThisTransporter"));
    EXPECT_EQ(toast(), Loca::translate("SID_TO_MANY_VEHICLES", {TransporterManager::transporterLimit()}));
    EXPECT_EQ(server.count("player/sell/transporter"), 0);
}

TEST_F(EconomyScreensTest, ThePanelOfAMovingTransporterStaysUnderThePointer) {
    firstTransporter().send(homeFactory(FOOD).id(), HOME, FOOD);
    run(1000);
    firstTransporter().openSelector();
    waitForElement("uiTransporterSelector");
    run(1500);
    const V3D place = firstTransporter().pos();
    const double x = element("uiTransporterSelector").x();
    const double y = element("uiTransporterSelector").y();
    // The steps differ in length, because a panel that trails the transporter by a frame would
    // jump when the frame time changes. Eight pixels of movement are allowed.
    for (const int step : {200, 200, 20, 20, 200}) { // a machine that is slow now and then
        client.frame(step);
        EXPECT_NEAR(element("uiTransporterSelector").x(), x, 8);
        EXPECT_NEAR(element("uiTransporterSelector").y(), y, 8);
    }
    // Proves that the transporter did move, since a panel above a parked one would stay in place
    // anyway.
    EXPECT_GT(distance(firstTransporter().pos(), place), 0.5);
}

// The second transporter is parked, so the destination shown for the first must not remain when
// the panel goes on to it. For a transporter of a neighbour, the boost is refused on the client
// and no request is sent. Removing the watched fleet also closes the panel that was open for one
// of its transporters.
TEST_F(EconomyScreensTest, ThePanelForgetsTheLegOfTheFormerTransporterAndGuardsOtherFleets) {
    addTransporters({2});
    firstTransporter().send(homeFactory(FOOD).id(), HOME, FOOD);
    run(1000);
    firstTransporter().openSelector();
    EXPECT_EQ(text(waitForElement("uiTxtDestination")), homeFactory(FOOD).name());
    push("uiTransporterSelector/uiBtNext");
    EXPECT_FALSE(shown("uiTxtDestination"));

    TransporterView& watched = TransporterManager::instance().createView(server.neighbourIds().front());
    run(1500);
    push("uiTransporterHook/uiBtTransporter");
    push("uiBtBoost");
    EXPECT_EQ(toast(), Loca::translate("SID_SI_TRANSPORTER_NOT_ACCESSIBLE"));
    EXPECT_EQ(server.count("transporter/boost"), 0);
    TransporterManager::instance().removeView(watched.id());
    settle();
    EXPECT_FALSE(shown("uiTransporterSelector"));
}

TEST_F(EconomyScreensTest, TheInventoryPagesAndAsksBeforeRecyclingRareItems) {
    int kinds = 0;
    for (const auto& [id, item] : InventoryManager::instance().getAllItems()) {
        // The count comes last in the condition, so it rises only for rare transporter items that
        // the player lacks, and the first 12 of them are given.
        if (item->itemType() == ItemType::TRANSPORTER && InventoryManager::instance().getItemAmount(id) == 0 &&
            item->rarity() > ItemRarity::NORMAL && ++kinds <= 12) {
            server.giveItem(id);
        }
    }
    InventoryManager::instance().updateData();
    firstTransporter().openSelector();
    push("uiBtPlugin");
    // Going back from the first page leads to the last one. The 12 new kinds fill the first page,
    // so the item the player had before stands alone on the second.
    push("uiBtArrowPrevious");
    EXPECT_EQ(text("uiTxtPage"), "Page 2 of 2");
    push("uiInventory/uiBtItem");
    push("uiBtDeletePlugin"); // The common one, which sorts last.
    EXPECT_EQ(text("uiTxtPage"), "Page 1 of 1");

    push("uiInventory/uiBtItem");
    push("uiBtDeletePlugin");
    // Still 1 from the common item, since a rare one is destroyed only after the question is
    // confirmed. Of 13 kinds, 11 are left at the end.
    EXPECT_EQ(server.count("player/item/destroy"), 1);
    push("uiBtOk");
    EXPECT_EQ(InventoryManager::instance().itemList().size(), 11u);
}

TEST_F(EconomyScreensTest, LicencesAreTradedWithinMoneyAndStock) {
    // Enough for one licence but not for two, so the second push on the plus button has no effect.
    setMoney(ContainerManager::getContainerPrice(FOOD) * 1.5);
    push("uiBtContainerList");
    EXPECT_EQ(element<XList>("uiRightBlockContent/uiList").length(), 12);
    Root::addScreen(make<LicenseTrade>(FOOD));
    // Pushes the button the given number of times and returns the amount then shown.
    const auto pushTimes = [&](const char* button, int times) {
        while (times-- > 0) {
            push(button);
        }
        return text("uiTxtContainerAmount");
    };
    EXPECT_EQ(pushTimes("uiBtPlus", 2), "1");
    // Seven steps down from 1 would give -6, but only five licences are free to be sold.
    EXPECT_EQ(pushTimes("uiBtMinus", 7), "-5");
    ContainerManager::instance().setTo(SALTS, 9);
    EXPECT_EQ(text("uiTxtContainerAmount"), "-5") << "another good's licences changed";

    server.fail("player/sell/container", Errors::NOT_ALLOWED);
    // A refused sale leaves the screen open with the amount unchanged, so that the player can try
    // again.
    EXPECT_EQ(pushTimes("uiBtOk", 1), "-5");
    EXPECT_EQ(toast(), Loca::translate("SID_ERROR_NOT_ALLOWED"));
    EXPECT_EQ(pushTimes("uiBtNext", 1), "0") << "none of the next good are free";
    server.forget("player/sell/container");
    push("uiBtPrevious");
    push("uiBtMinus");
    push("uiBtOk");
    // Back at the first good, one push on minus sells a single licence of the five.
    EXPECT_EQ(ContainerManager::instance().getFreeContainer(FOOD), 4);
    EXPECT_FALSE(shown("uiTxtContainerAmount"));
}

TEST_F(EconomyScreensTest, APaymentAnnouncesNoFactoryWhileItsTermsAreUnknown) {
    Factory& factory = homeFactory(FOOD);
    server.answer("location/build",
                  {{"investors", Value::array({{{"playerId", server.playerId()}, {"amount", 2000}}})}});
    // Holds back the factory's data, so that the client cannot learn the terms of building by
    // itself between the two payments.
    server.hold("location");
    factory.applyData({{"buildCount", Factory::UNKNOWN}});
    lookAt(factory.pos());
    Root::addScreen(make<FactoryBuild>(&factory));
    push("uiBtPay");
    EXPECT_EQ(toast(), Loca::translate("SID_SI_BUILD_INVESTED"));

    // Now the terms are known, and the next payment may be announced as the one that completes the
    // factory.
    factory.applyData({{"buildCount", 1}, {"buildAmount", 4500}});
    EXPECT_EQ(text("uiTxtDonate"), "~6,000");
    run(500);
    push("uiBtPay");
    EXPECT_EQ(toast(), Loca::translate("SID_SI_FACTORY_BUILD"));
    EXPECT_FALSE(shown("uiBtPay"));
}

TEST_F(EconomyScreensTest, InvestorsAreSummedByGuildLargestFirst) {
    const auto investor = [&](int guildId, int amount) {
        return Value{{"playerId", server.playerId()}, {"guildId", guildId}, {"amount", amount}};
    };
    server.answer(
        "location/investments",
        {{"nextInvest", 100},
         {"investors", Value::array({investor(0, 0), investor(0, 600), investor(1, 900), investor(1, 900)})}});
    lookAt(homeFactory(FOOD).pos());
    Root::addScreen(make<FactoryInvest>(&homeFactory(FOOD)));
    push("uiTabs/uiBtGuild");
    const XList& groups = element<XList>("uiListGuild");
    ASSERT_EQ(groups.length(), 3);
    EXPECT_EQ(text(groups.getContainerAt(0)->find("uiTxtAmount")), "~1,800");
    EXPECT_EQ(text(groups.getContainerAt(1)->find("uiTxtShare")), "25.0%");

    // Now the total is 0, and the share must read 0% although there is nothing to divide by.
    server.answer("location/invest", {{"investors", Value::array({investor(0, 0)})}});
    push("uiBtFactoryInvest");
    EXPECT_EQ(text(groups.getContainerAt(0)->find("uiTxtShare")), "0%") << "a share of nothing";
}

TEST_F(EconomyScreensTest, WaitingTransportersSortByDepartureWhateverTheDigits) {
    addTransporters({2, 3});
    Colony& home = *Colony::find(HOME);
    // As plain text, 95 would come after 1200. The sort value therefore has to order departures by
    // their size and not by their digits.
    const std::vector<int> departures{0, 1200, 95};
    Transporter* transporter = &firstTransporter();
    std::map<std::string, int> sorted;
    for (const int seconds : departures) {
        transporter->applyData({{"started", seconds}, {"arrives", seconds + 10}});
        // The map orders its keys as text, as a list sorting by such values would. The size check
        // below makes sure that no two transporters got the same key.
        sorted[WaitingTransporter::create(as<XScreen>(home.miniInfo()), *transporter)->getSortValue({})] = seconds;
        transporter = &transporter->next();
    }
    ASSERT_EQ(sorted.size(), departures.size());
    EXPECT_EQ(sorted.begin()->second, 1200);
    EXPECT_EQ(sorted.rbegin()->second, 0);
}

TEST_F(EconomyScreensTest, AnInputBehindGoodsOfLaterErasTakesTheAngleOfItsPlaceAmongTheShown) {
    Factory& factory = homeFactory(FOOD);
    ASSERT_TRUE(onMarker(factory, "uiBtSelect"));
    // Four goods of later eras stand before the salts, which are fifth in the data but the only
    // ones to be shown.
    const Value inputs = Value::array({54, 53, 52, 51, SALTS});
    Factory::initData(Value::array({Value{{"id", factory.type()}, {"input", inputs}}}));
    as<MiniLocationInfo>(factory.miniInfo())->showData();
    // The single good takes the first place with the angle for one good alone, and not that of the
    // fifth of five. The second place stays hidden.
    EXPECT_EQ(factory.miniInfo()->find("uiGoodIn1")->rotation(), 180);
    EXPECT_EQ(factory.miniInfo()->find("uiBtGoodIn1")->data().toInt(), enumValue(SALTS));
    EXPECT_FALSE(factory.miniInfo()->find("uiGoodIn2")->visible());
}

TEST_F(EconomyScreensTest, GoodsAreNamedInTheCurrentLanguage) {
    EXPECT_EQ(GoodUtils::getName(SALTS), "Salts");
    // The name is looked up again after the change, so one remembered from the first call would
    // show up here.
    LocalisationManager::setLanguage(Languages::GERMAN);
    EXPECT_EQ(GoodUtils::getName(SALTS), "Salze");
}

TEST_F(EconomyScreensTest, TheTutorialMarkerWaitsForTheLoadAndTheDelivery) {
    Transporter& hauler = firstTransporter();
    const auto marker = make<TransporterTutorialMarker>(hauler);
    const auto stepAfter = [&](std::uint32_t milliseconds) {
        frame(milliseconds);
        // The last letter of the marker's name tells the step it is at.
        return marker->name().back();
    };
    // A step lasts until more than 13,000 ms have passed: exactly 13,000 still show the first, and
    // one more brings the second.
    EXPECT_EQ(stepAfter(13'000), 'A');
    EXPECT_EQ(stepAfter(1), 'B');
    EXPECT_EQ(stepAfter(13'001), 'C');
    // The third step does not end by time. It waits until the transporter has something loaded,
    // which the next change provides.
    EXPECT_EQ(stepAfter(13'001), 'C');
    hauler.applyData({{"loadedGood", Value{{"goodType", FOOD}, {"number", 5}}}});
    EXPECT_EQ(stepAfter(1), 'D');
    EXPECT_EQ(stepAfter(13'001), 'E');
    EXPECT_EQ(stepAfter(13'001), 'F');
    frames(2);
    EXPECT_TRUE(marker->valid());
    // Data without a load means that the goods have been delivered, and only this ends the marker
    // after its last step.
    hauler.applyData(Value::object());
    frames(2);
    EXPECT_FALSE(marker->valid());
}

TEST_F(EconomyScreensTest, APlaceThatComesIntoViewStaysBeneathWhatIsShownOfATransporter) {
    const auto explanation = make<TransporterTutorialMarker>(firstTransporter());
    Colony& home = *Colony::find(HOME);
    // Hiding and showing creates the colony's marker after the explanation. Added simply on top,
    // it would cover it.
    home.showMiniInfo(false);
    home.showMiniInfo(true);
    const XDisplayObject& layer = *explanation->parent();
    // Both have to share one parent, since an order of children can be compared only within the
    // same layer.
    ASSERT_EQ(home.miniInfo()->parent(), &layer);
    EXPECT_LT(layer.getChildIndex(home.miniInfo()), layer.getChildIndex(explanation.get()));
}

TEST_F(EconomyScreensTest, AColonyPanelForAFactoryCloses) {
    constexpr int FACTORY_ID = 101;
    // The id belongs to no colony, so the panel has nothing to show. It has to close by itself
    // within 120 frames.
    Root::addScreen(BaseSelector::openSelector<ColonySelector>(FACTORY_ID, static_cast<int>(FOOD)));
    frames(120);
    EXPECT_FALSE(XScreen::isScreenOpen<ColonySelector>());
}

} // namespace quellan::test
