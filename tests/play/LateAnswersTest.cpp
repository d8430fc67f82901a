// On a line whose answers are late, nothing is paid twice and nothing is done to the wrong thing.

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdint>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "enums/LotteryPrizeType.h"
#include "game/guild/GuildManager.h"
#include "game/habitat/HabitatManager.h"
#include "game/manager/ContainerManager.h"
#include "game/plugins/InventoryManager.h"
#include "game/profile/ProfileSettings.h"
#include "game/research/ResearchManager.h"
#include "game/schedule/ScheduleManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/world/data/TrackManager.h"
#include "harness/app/Sites.h"
#include "harness/app/TradeTest.h"
#include "harness/game/RecordedNotices.h"
#include "screens/factory/FactoryBuild.h"
#include "screens/factory/FactoryInvest.h"
#include "screens/guild/GuildCentral.h"
#include "screens/guild/GuildCreate.h"
#include "screens/info/Welcome.h"
#include "screens/mtx/IngameShop.h"
#include "screens/mtx/LAFContainer.h"
#include "screens/mtx/LostAndFound.h"
#include "screens/player/EditAvatar.h"
#include "screens/player/PlayerInfo.h"
#include "screens/stats/Ranking.h"
#include "screens/transporter/BuyTransporter.h"
#include "screens/transporter/licenses/LicenseTrade.h"
#include "screens/transporter/route/MiniSchedule.h"
#include "screens/transporter/route/ScheduleTransporterContainer.h"
#include "screens/user/Options.h"
#include "standin/game/Realm.h"
#include "system/UI/XList.h"
#include "system/UI/XTextInput.h"
#include "system/locale/Loca.h"
#include "system/network/CopyKeeper.h"

namespace quellan::test {
namespace {

using enum GoodType;

constexpr std::uint32_t LATE_MS = 3000;

class LateAnswers : public TradeTest {
protected:
    void SetUp() override {
        TradeTest::SetUp();
        server.setResource(PlayerResourceType::MTX, 1000);
        setMoney(100'000);
    }

    static ProfileManager& profile() { return ProfileManager::instance(); }
    static XDisplayObject& offerButton() {
        return *element<XList>("uiBuyTransporterList").getContainerAt(0)->find("uiBtBuyThisTransporter");
    }
    standin::Player& onServer(int playerId) { return server.realm().player(playerId); }

    /// Whether the button takes the later taps or not.
    void tapRepeatedly(XDisplayObject& button) {
        const Point point = touchPoint(button);
        for (int i = 0; i < 3; ++i) {
            tapAt(point);
            run(600);
        }
    }
    void release(const std::string& path) {
        server.releaseAnswers(path);
        frames(10);
        settle();
    }
    /// Lets the request that `send` makes be overtaken by all later ones, and arrive after `LATE_MS`.
    void straggle(const std::string& path, const std::function<void()>& send) {
        server.setLatency(path, LATE_MS);
        send();
        frames(2);
        server.setLatency(path, 0);
    }

    /// Founds a guild with one more member, and gives their id.
    int foundGuild() {
        const int mate = server.addPlayer("Adele");
        const Value emblem = {{"layers", Value::array({0, 1, 2})}, {"colors", Value::array({1, 2, 3})}};
        const Value guild =
            server.callAs(server.playerId(), "guild/create", {{"name", "Haulers"}, {"desc", "-"}, {"emblem", emblem}});
        server.callAs(server.playerId(), "guild/invite", {{"playerId", mate}});
        server.callAs(mate, "guild/invite/accept", {{"guildId", guild["id"]}});
        profile().updateData();
        frames(10);
        return mate;
    }
};

TEST_F(LateAnswers, AButtonIsLockedWhileItsRequestWaitsInTheQueue) {
    open<BuyTransporter>(HOME);
    server.holdAnswers("transporter/details");
    for (int i = 0; i < 3; ++i) {
        firstTransporter().updateDetails();
    }
    tapRepeatedly(offerButton());
    release("transporter/details");
    EXPECT_EQ(server.count("player/buy/transporter"), 1);
    EXPECT_TRUE(offerButton().enabled());
}

TEST_F(LateAnswers, AnImpatientTapOnAResearchIsNotRefused) {
    constexpr int BADGER = 20;
    tap("uiBtResearchMode");
    const ResearchInfo& marker = moveToTech(*this, BADGER);
    server.holdAnswers("player/research");
    tapRepeatedly(*marker.find("uiBtResearch"));
    release("player/research");
    EXPECT_EQ(server.count("player/research"), 1);
    EXPECT_TRUE(ResearchManager::instance().ownView()->isResearched(BADGER));
}

TEST_F(LateAnswers, AnImpatientTapDoesNotEndTheBoost) {
    firstTransporter().openSelector();
    waitForElement("uiBtBoost");
    run(500);
    server.holdAnswers("transporter/boost");
    tapRepeatedly(element("uiBtBoost"));
    tap("uiBtClose");
    run(500);
    firstTransporter().openSelector();
    waitForElement("uiBtBoost");
    run(500);
    tapRepeatedly(element("uiBtBoost"));
    EXPECT_FALSE(element("uiBtBoost").enabled());
    release("transporter/boost");
    EXPECT_EQ(server.count("transporter/boost"), 1) << "a second would switch it off";
    EXPECT_TRUE(firstTransporter().boost());
    EXPECT_TRUE(element("uiBtBoost").enabled());
}

TEST_F(LateAnswers, ABoostWhoseAnswerIsLostIsNotEndedFromAPanelOpenedAnew) {
    firstTransporter().openSelector();
    waitForElement("uiBtBoost");
    run(500);
    server.loseAnswers("transporter/boost");
    server.holdAnswers("transporter/player/info");
    push("uiBtBoost");
    tap("uiBtClose");
    run(500);
    firstTransporter().openSelector();
    waitForElement("uiBtBoost");
    run(500);
    tapRepeatedly(element("uiBtBoost"));
    release("transporter/player/info");
    EXPECT_EQ(server.count("transporter/boost"), 1);
    EXPECT_TRUE(firstTransporter().boost());
    EXPECT_TRUE(element("uiBtBoost").enabled());
}

TEST_F(LateAnswers, AnImpatientTapSendsNoSecondRouteAndRepairsNothingTwice) {
    ScheduleManager::instance().start(firstTransporter().id());
    waitForElement("uiEditor");
    ScheduleManager::instance().load(homeFactory(FOOD).id(), FOOD);
    ScheduleManager::instance().unload(HOME);
    server.holdAnswers("route/send");
    tapRepeatedly(waitForElement("uiBtAcceptSchedule"));
    release("route/send");
    EXPECT_EQ(server.count("route/send"), 1);

    addTransporters({1, 1, 1, 1});
    for (const Transporter* transporter : ownFleet().transporters()) {
        server.setCondition(transporter->id(), 0.5);
    }
    ownFleet().updateAll();
    frames(5);
    open<Welcome>();
    server.setLatency(LATE_MS);
    const Point point = touchPoint("uiBtRepairAll");
    tapAt(point);
    run(LATE_MS + 500); // Three at a time are on their way.
    tapAt(point);
    run(3 * LATE_MS);
    EXPECT_EQ(server.count("transporter/repair"), 5);
}

TEST_F(LateAnswers, TheBoostOfAFleetIsToldOnceAndNotEndedByAnImpatientTap) {
    addTransporters({1, 1});
    const RecordedNotices notices;
    server.setLatency("transporter/boost", LATE_MS);
    tapRepeatedly(element("uiBtBoostAll"));
    run(2 * LATE_MS);
    EXPECT_EQ(server.count("transporter/boost"), 3);
    EXPECT_EQ(notices.toasts, std::vector<std::string>{"SID_SI_TRANSPORTER_BOOST_ACTIVATED"});
}

TEST_F(LateAnswers, AnImpatientTapSavesTheLookOnce) {
    profile().setRegistered(true);
    open<EditAvatar>();
    server.holdAnswers("player/avatar");
    tapRepeatedly(element("uiContent/uiBtOk"));
    server.holdAnswers("player/short");
    release("player/avatar");
    EXPECT_EQ(server.count("player/avatar"), 1);
    EXPECT_FALSE(XScreen::isScreenOpen<EditAvatar>());
    EXPECT_TRUE(shown("uiGameoverlay/uiAvatar")) << "the former look, until the new one is there";
}

TEST_F(LateAnswers, AProductionIsCollectedAndPaidOnce) {
    profile().setSetting(ProfileSettings::NO_MTX_POPUP, true);
    setMoney(0); // A full bank takes nothing.
    push("uiBtOpenHabitat");
    comeToRest(*this);
    server.holdAnswers("building/production/finish");
    tapRepeatedly(*turnToSite(*this, 4).find("uiBtMTXCollect"));
    release("building/production/finish");
    EXPECT_EQ(profile().mtx(), 995);
    EXPECT_EQ(server.count("building/production/collect"), 0);

    server.skip(3600);
    HabitatManager::instance().ownView().updateData();
    run(1000);
    server.setLatency("building/player", LATE_MS);
    server.holdAnswers("building/production/collect");
    XDisplayObject* collect = turnToSite(*this, 4).findVisible("uiBtCollectButton");
    ASSERT_TRUE(collect);
    tapRepeatedly(*collect);
    release("building/production/collect");
    EXPECT_EQ(server.count("building/production/collect"), 1);
}

TEST_F(LateAnswers, ABuildingThatIsOnItsWayIsNotRefusedToASecondTap) {
    push("uiBtOpenHabitat");
    server.hold("building/create");
    for (int visit = 0; visit < 2; ++visit) {
        tap(turnToSite(*this, 8).find("uiBtInfo"));
        comeToRest(*this);
        push("buildingPack8/uiBtMoneyBuy");
        run(500);
    }
    server.release("building/create");
    frames(10);
    EXPECT_EQ(server.count("building/create"), 1);
    EXPECT_TRUE(HabitatManager::instance().ownView().getBuilding(BuildingType::REFINERY)->underConstruction());
}

TEST_F(LateAnswers, ARankIsChangedOnlyFromTheOneThatIsShown) {
    const int mate = foundGuild();
    open<PlayerInfo>(mate);
    server.setLatency(LATE_MS);
    for (const auto& [button, path] : {std::pair{"uiBtPromote", "guild/promote"}, {"uiBtDemote", "guild/demote"}}) {
        const Point point = touchPoint(button);
        tapAt(point);
        tapAt(point); // Before the answer.
        run(LATE_MS);
        tapAt(point); // Before the details.
        run(3 * LATE_MS);
        ASSERT_EQ(server.count(path), 1);
        EXPECT_TRUE(element(button).enabled());
    }
    EXPECT_EQ(GuildManager::instance().rank(), GuildRank::CHAIR);
    EXPECT_EQ(onServer(mate).guildId, GuildManager::instance().guildId());
}

TEST_F(LateAnswers, AnOpenProfileLosesTheEmblemOfTheGuildThatItsPlayerLeaves) {
    const int mate = foundGuild();
    open<PlayerInfo>(mate);
    run(1000);
    const auto emblem = [] { return XScreen::openScreen<PlayerInfo>()->findVisible("uiAvatarGuildLogo"); };
    ASSERT_TRUE(emblem());
    server.callAs(mate, "guild/leave", Value::object());
    run(3000);
    EXPECT_FALSE(emblem());
}

TEST_F(LateAnswers, ARankThatIsBeingChangedIsNotChangedFromAProfileOpenedAnew) {
    const int mate = foundGuild();
    open<PlayerInfo>(mate);
    server.hold("guild/promote");
    push("uiBtPromote");
    closeScreens();
    open<PlayerInfo>(mate);
    frames(10);
    tapRepeatedly(element("uiBtPromote"));
    server.release("guild/promote");
    frames(10);
    EXPECT_EQ(server.count("guild/promote"), 1) << "a second would hand over the guild";
    EXPECT_EQ(GuildManager::instance().rank(), GuildRank::CHAIR);
    EXPECT_TRUE(element("uiBtPromote").enabled());
}

TEST_F(LateAnswers, ARankChangeWhoseAnswerIsLostIsNotRepeated) {
    const int mate = foundGuild();
    open<PlayerInfo>(mate);
    const struct {
        const char* button;
        const char* path;
        standin::Rank rank;
    } changes[] = {{"uiBtPromote", "guild/promote", standin::Rank::DEPUTY},
                   {"uiBtDemote", "guild/demote", standin::Rank::MEMBER}};
    for (const auto& change : changes) {
        SCOPED_TRACE(change.path);
        ShortInfo::info("Waiting");
        server.loseAnswers(change.path);
        push(change.button);
        frames(10);
        EXPECT_EQ(server.count(change.path), 1);
        EXPECT_EQ(onServer(mate).guildRank, change.rank);
        EXPECT_EQ(onServer(mate).guildId, GuildManager::instance().guildId());
        EXPECT_EQ(toast(), Loca::translate("SID_ERROR_NO_ANSWER")) << "the server has been reached";
    }
}

TEST_F(LateAnswers, AButtonWhoseTermsFailedToLoadAsksForThemAgain) {
    const int mate = foundGuild();
    TrackManager::instance().buyLocation(homeFactory(FOOD).id());
    lookAt(homeFactory(FOOD).pos());
    const struct {
        const char* button;
        const char* terms;
        const char* action;
        std::function<void()> openScreen;
    } cases[] = {
        {"uiBtPromote", "player/details", "guild/promote",
         [&] {
             open<PlayerInfo>(mate);
             server.fail("player/details", Errors::DEFAULT);
             GuildManager::instance().updateData();
             frames(5);
         }},
        {"uiBtFactoryInvest", "location/investments", "location/invest",
         [&] {
             server.fail("location/investments", Errors::DEFAULT);
             open<FactoryInvest>(&homeFactory(FOOD));
         }},
    };
    for (const auto& entry : cases) {
        SCOPED_TRACE(entry.button);
        entry.openScreen();
        server.forget(entry.terms);
        push(entry.button);
        EXPECT_EQ(server.count(entry.action), 0);
        run(500);
        push(entry.button);
        EXPECT_EQ(server.count(entry.action), 1);
        closeScreens();
    }
}

TEST_F(LateAnswers, AGuildWhoseFoundingIsNotHeardOfIsNotOfferedAgain) {
    open<GuildCreate>();
    type("uiNameInput", "Day Shift");
    server.loseAnswers("guild/create");
    push("uiBtCreate");
    EXPECT_FALSE(XScreen::isScreenOpen<GuildCreate>());
    EXPECT_FALSE(showsText(Loca::translate("SID_ERROR_NO_ANSWER")));
    EXPECT_EQ(GuildManager::instance().name(), "Day Shift");
}

TEST_F(LateAnswers, AMottoBeingTypedOutlastsTheGuildsRecord) {
    foundGuild();
    server.holdAnswers("guild/find");
    open<GuildCentral>();
    type("uiTxtMOTDText", "Haul on");
    release("guild/find");
    push("uiBtSave");
    EXPECT_EQ(GuildManager::instance().motto(), "Haul on");

    GuildManager::instance().saveMOTD("Rest");
    frames(5);
    EXPECT_EQ(text("uiTxtMOTDText"), "Rest") << "an untouched motto follows the record";
}

TEST_F(LateAnswers, AScreenTellsWhyItIsEmptyAndFillsOnceTheServerAnswers) {
    ShortInfo::info("Waiting");
    server.makeUnreachable("shop/items");
    open<IngameShop>();
    run(1000);
    EXPECT_EQ(toast(), Loca::translate("SID_ERROR_SERVICE_NOT_FOUND"));
    server.forget("shop/items");
    run(6000);
    EXPECT_TRUE(shown("package10004"));

    ShortInfo::info("Waiting");
    server.makeUnreachable("scores/list");
    open<Ranking>();
    run(1000);
    EXPECT_EQ(toast(), Loca::translate("SID_ERROR_SERVICE_NOT_FOUND"));
}

TEST_F(LateAnswers, AnApplicantIsAcceptedOnce) {
    foundGuild();
    const int dora = server.addPlayer("Dorothy");
    server.callAs(dora, "guild/apply", {{"guildId", GuildManager::instance().guildId()}, {"id", dora}});
    run(500);
    push("uiBtRssButton");
    push("uiLeftBlockContent/uiBtGuild");
    server.holdAnswers("guild/find");
    tapRepeatedly(waitForElement("uiBtAccept"));
    release("guild/find");
    push("uiBtAccept");
    EXPECT_EQ(server.count("guild/confirm"), 1) << "a second is refused, as if the first had failed";
}

TEST_F(LateAnswers, NothingIsRecycledFromAStaleInventory) {
    InventoryManager& inventory = InventoryManager::instance();
    const int common = inventory.itemList().front();
    const int rare =
        std::ranges::find_if(inventory.getAllItems(), [](const auto& entry) {
            return entry.second->itemType() == ItemType::TRANSPORTER && entry.second->rarity() > ItemRarity::NORMAL;
        })->first;
    firstTransporter().openSelector();
    push("uiBtPlugin");

    const std::pair<const char*, std::function<void()>> troubles[] = {
        {"a late refresh", [&] { server.setLatency("player", LATE_MS); }},
        {"a failed refresh", [&] { server.fail("player", Errors::DEFAULT); }},
        {"a late move", [&] { server.setLatency("transporter/item", LATE_MS); }},
    };
    for (const auto& [name, begin] : troubles) {
        SCOPED_TRACE(name);
        server.realm().transporter(firstTransporter().id()).plugin = rare;
        onServer(server.playerId()).inventory = {common};
        inventory.updateData();
        frames(5);

        begin();
        push("uiInventory/uiBtItem");
        push("uiBtUsePlugin"); // The rare one takes its slot.
        push("uiInventory/uiBtItem");
        push("uiBtDeletePlugin");
        ASSERT_EQ(server.count("player/item/destroy"), 0);
        EXPECT_EQ(onServer(server.playerId()).inventory.front(), rare);

        server.forget("player");
        server.setLatency("player", 0);
        server.setLatency("transporter/item", 0);
        run(2 * LATE_MS);
    }
    push("uiInventory/uiBtItem");
    push("uiBtUsePlugin");
    EXPECT_EQ(firstTransporter().slots().front(), rare) << "the inventory has caught up";
}

TEST_F(LateAnswers, AnInventoryThatArrivesDuringATapLosesItNot) {
    firstTransporter().openSelector();
    push("uiBtPlugin");
    hover("uiInventory/uiBtItem");
    press();
    InventoryManager::instance().updateData();
    frames(5);
    UIDriver::release();
    frames(5);
    EXPECT_TRUE(element("uiBtUsePlugin").enabled());
}

TEST_F(LateAnswers, APluginTakenOffSurvivesTheRecyclingBeforeIt) {
    const int common = InventoryManager::instance().itemList().front();
    server.realm().transporter(firstTransporter().id()).plugin = common;
    firstTransporter().updateDetails();
    firstTransporter().openSelector();
    push("uiBtPlugin");
    server.setLatency("player/item/destroy", LATE_MS);
    server.loseAnswers("player/item/destroy");
    push("uiInventory/uiBtItem");
    push("uiBtDeletePlugin");
    push("uiBtRemove"); // It takes the slot that has just become free.
    run(3 * LATE_MS);
    EXPECT_EQ(onServer(server.playerId()).inventory.front(), common);
}

TEST_F(LateAnswers, AnImpatientTapTakesAPluginOffOnce) {
    server.realm().transporter(firstTransporter().id()).plugin = InventoryManager::instance().itemList().front();
    firstTransporter().updateDetails();
    firstTransporter().openSelector();
    push("uiBtPlugin");
    server.holdAnswers("transporter/item/unequip");
    tapRepeatedly(waitForElement("uiBtRemove"));
    release("transporter/item/unequip");
    EXPECT_EQ(server.count("transporter/item/unequip"), 1) << "a second is refused, as if the first had failed";
}

TEST_F(LateAnswers, ADonationIsPaidOnlyAtThePriceThatWasShown) {
    foundGuild();
    open<GuildCentral>();
    setMoney(1e6);
    server.realm().guilds.at(GuildManager::instance().guildId()).level = 3; // Others have donated, unheard.
    server.setLatency(LATE_MS);
    CopyKeeper::instance().catchUp(Copies::GUILD);
    tap("uiBtPay");
    run(4 * LATE_MS);
    EXPECT_EQ(money(), 1e6);
    EXPECT_EQ(text("uiBtPay"), Loca::currency(63'000));
    tap("uiBtPay");
    run(4 * LATE_MS);
    EXPECT_EQ(money(), 1e6 - 63'000);
}

TEST_F(LateAnswers, ADonationThatIsOnItsWayIsNotRefusedToASecondTap) {
    foundGuild();
    setMoney(1e6);
    server.hold("guild/donate");
    for (int visit = 0; visit < 2; ++visit) {
        closeScreens();
        open<GuildCentral>();
        push("uiBtPay");
    }
    server.release("guild/donate");
    frames(10);
    EXPECT_EQ(server.count("guild/donate"), 1);
}

TEST_F(LateAnswers, AnInvestmentWaitsForItsPrice) {
    TrackManager::instance().buyLocation(homeFactory(FOOD).id());
    lookAt(homeFactory(FOOD).pos());
    server.holdAnswers("location/investments");
    open<FactoryInvest>(&homeFactory(FOOD));
    savePng("late-investment");
    EXPECT_EQ(text("uiTxtDonate"), Loca::translate("SID_NA"));
    EXPECT_FALSE(element("uiBtFactoryInvest").enabled());
    release("location/investments");

    // It fails for the client, but the server has taken it, and raised the price.
    server.loseAnswers("location/invest", 2);
    push("uiBtFactoryInvest");
    const std::string price = text("uiTxtDonate");
    const double before = money();
    run(500);
    push("uiBtFactoryInvest");
    EXPECT_EQ(price, Loca::currency(before - money()));

    run(500);
    server.hold("location/invest");
    push("uiBtFactoryInvest");
    closeScreens();
    open<FactoryInvest>(&homeFactory(FOOD));
    EXPECT_FALSE(element("uiBtFactoryInvest").enabled()) << "the first raises the price once it arrives";
    server.release("location/invest");
    frames(10);
    const std::string raisedPrice = text("uiTxtDonate");
    const double left = money();
    push("uiBtFactoryInvest");
    EXPECT_EQ(raisedPrice, Loca::currency(left - money()));
}

TEST_F(LateAnswers, ADoubleClickActsOnceHoweverSoonTheAnswerComes) {
    TrackManager::instance().buyLocation(homeFactory(FOOD).id());
    const auto doubleClick = [&](const char* button) {
        tapAt(touchPoint(waitForElement(button)));
        run(150);
        press();
        UIDriver::release();
        frames(10);
    };
    lookAt(homeFactory(FOOD).pos());
    open<FactoryInvest>(&homeFactory(FOOD));
    doubleClick("uiBtFactoryInvest");
    EXPECT_EQ(server.count("location/invest"), 1) << "the second would cost more than the player has seen";
    closeScreens();

    firstTransporter().openSelector();
    doubleClick("uiBtBoost");
    EXPECT_EQ(server.count("transporter/boost"), 1) << "a second would switch it off";
}

TEST_F(LateAnswers, AConnectionIsPricedAfterThoseThatAreOnTheirWay) {
    server.holdAnswers("player/buy/location");
    for (const auto& [good, price] : {std::pair{FOOD, "680"}, {SALTS, "2,120"}}) {
        TrackManager::instance().startBuyDialog(homeFactory(good).id());
        waitForElement("uiBtOk");
        EXPECT_TRUE(showsText(price));
        push("uiBtOk");
    }
    release("player/buy/location");
    EXPECT_EQ(money(), 100'000 - 680 - 2120);
    EXPECT_TRUE(homeFactory(SALTS).connected());
}

TEST_F(LateAnswers, ASecondQuickSendCountsTheLicencesThatTheFirstHasLeft) {
    addTransporters({1});
    open<MiniSchedule>(HOME, FOOD, false);
    run(1500);
    server.setLatency(LATE_MS);
    for (auto* row : element<XList>("uiMiniSchedule/uiTransporterEntries").rows<ScheduleTransporterContainer>()) {
        for (auto* other : element<XList>("uiMiniSchedule/uiTransporterEntries").rows<ScheduleTransporterContainer>()) {
            other->setSelected(other == row);
        }
        push("uiBtMiniScheduleOk");
    }
    run(3 * LATE_MS);
    ASSERT_EQ(server.count("route/send"), 1) << "the second has no licences";
    push("uiBtOk");
    run(4 * LATE_MS);
    EXPECT_EQ(firstTransporter().getUsedContainersByType(FOOD), 5);
    EXPECT_EQ(firstTransporter().next().getUsedContainersByType(FOOD), 5);
}

TEST_F(LateAnswers, MissingLicencesAreBoughtOnce) {
    const auto planRoute = [&] {
        ScheduleManager::instance().start(firstTransporter().id());
        waitForElement("uiEditor");
        ScheduleManager::instance().load(homeFactory(SALTS).id(), SALTS);
        ScheduleManager::instance().unload(HOME);
    };
    straggle("player/containers", planRoute);
    server.holdAnswers("player/buy/container");
    push("uiBtBuyMissingContainer");
    run(LATE_MS);

    // Another editor knows nothing of the purchase.
    push("uiEditor/uiBtClose");
    server.fail("player/containers", Errors::DEFAULT);
    planRoute();
    push("uiBtBuyMissingContainer");
    release("player/buy/container");
    EXPECT_EQ(server.count("player/buy/container"), 1);
    EXPECT_FALSE(shown("uiBtBuyMissingContainer"));
}

TEST_F(LateAnswers, LicencesThatMayHaveBeenBoughtAreNotOfferedOnceMore) {
    open<LicenseTrade>(FOOD);
    push("uiBtPlus");
    server.loseAnswers("player/buy/container");
    push("uiBtOk");
    push("uiBtOk");
    EXPECT_EQ(server.count("player/buy/container"), 1);
    EXPECT_EQ(ContainerManager::instance().getFreeContainer(FOOD), 6);
}

TEST_F(LateAnswers, LicencesThatAnEarlierDialogBuysAreNotOfferedOnceMore) {
    server.holdAnswers("player/buy/container");
    for (int dialog = 0; dialog < 2; ++dialog) {
        closeScreens();
        open<LicenseTrade>(FOOD);
        push("uiBtPlus");
        push("uiBtOk");
    }
    release("player/buy/container");
    EXPECT_EQ(text("uiTxtContainerAmount"), "0");
    run(500);
    push("uiBtOk");
    EXPECT_EQ(server.count("player/buy/container"), 1);
}

TEST_F(LateAnswers, ANetworkWithoutTheEventChannelStillShowsTheBalance) {
    server.refuseSockets(true);
    server.dropSocket();
    run(2000);
    ContainerManager::instance().buyContainer({{FOOD, 2}});
    run(12'000);
    EXPECT_LT(money(), 100'000);
    EXPECT_EQ(money(), onServer(server.playerId()).resources[standin::Resource::MONEY]);
}

TEST_F(LateAnswers, OvertakenCountsDoNotUndoAPurchaseOfLicences) {
    ContainerManager& licences = ContainerManager::instance();
    straggle("player/containers", [&] { licences.updateData(); });
    licences.buyContainer({{FOOD, 2}});
    run(LATE_MS);
    EXPECT_EQ(licences.getFreeContainer(FOOD), 7);
}

TEST_F(LateAnswers, TheCountsCatchUpWithWhatTheServerHasDone) {
    ContainerManager& licences = ContainerManager::instance();
    const auto freeOnServer = [&] {
        const Value counts = server.callAs(server.playerId(), "player/containers", Value::object());
        const auto isFood = [](const Value& entry) { return entry["goodType"].toInt() == enumValue(FOOD); };
        return (*std::ranges::find_if(counts.items(), isFood))["free"].toInt();
    };
    const std::pair<const char*, std::function<void()>> troubles[] = {
        {"a purchase arrives after a later question",
         [&] {
             server.hold("player/buy/container");
             licences.buyContainer({{FOOD, 2}});
             licences.updateData();
             frames(5);
             server.release("player/buy/container");
         }},
        {"both answers to a purchase are lost",
         [&] {
             server.loseAnswers("player/buy/container", 2);
             licences.buyContainer({{FOOD, 2}});
         }},
        {"the editor is closed before its route is answered",
         [&] {
             ScheduleManager::instance().start(firstTransporter().id());
             waitForElement("uiEditor");
             ScheduleManager::instance().load(homeFactory(FOOD).id(), FOOD);
             ScheduleManager::instance().unload(HOME);
             straggle("route/send", [] { ScheduleManager::instance().accept(); });
             push("uiEditor/uiBtClose");
         }},
        {"both answers to a route are lost",
         [&] {
             server.loseAnswers("route/send", 2);
             firstTransporter().sendSchedule(Value::array());
         }},
    };
    for (const auto& [name, begin] : troubles) {
        licences.updateData();
        frames(5);
        const int before = freeOnServer();
        begin();
        run(2 * LATE_MS);
        EXPECT_NE(freeOnServer(), before) << name;
        EXPECT_EQ(licences.getFreeContainer(FOOD), freeOnServer()) << name;
    }
}

TEST_F(LateAnswers, AConnectionWhoseAnswerIsLostIsLearnt) {
    server.loseAnswers("player/buy/location"); // The second send is refused, since the first has bought it.
    TrackManager::instance().buyLocation(homeFactory(FOOD).id());
    frames(20);
    EXPECT_EQ(money(), 100'000 - 680);
    EXPECT_TRUE(homeFactory(FOOD).connected());
    EXPECT_EQ(TrackManager::instance().connectionPrice(), 2120);
}

TEST_F(LateAnswers, PremiumConfirmationsStayOnOnceChosen) {
    const auto asks = [] { return !profile().getSetting(ProfileSettings::NO_MTX_POPUP).truthy(); };
    const auto switchOffElsewhere = [&] {
        server.callAs(server.playerId(), "player/clientsettings", {{"settings", {{"NO_MTX_POPUP", true}}}});
        profile().updateData();
        frames(5);
    };
    switchOffElsewhere();
    push(open<Options>().find("NO_MTX_POPUP"));
    profile().updateData();
    frames(5);
    EXPECT_TRUE(asks()) << "before the save";

    straggle("player", [] { profile().updateData(); });
    closeScreens();
    run(LATE_MS);
    EXPECT_TRUE(asks()) << "a record from before the save";

    switchOffElsewhere();
    EXPECT_FALSE(asks()) << "afterwards the server's word counts again";
}

TEST_F(LateAnswers, APrizeOutlivesItsBox) {
    server.setResource(PlayerResourceType::LOTTERY_TICKETS, 1);
    server.answerWith("lottery/play", [&](const Value&) {
        server.addTransporter(101);
        return Value{{"prizeType", LotteryPrizeType::BONUS_TRANSPORTER}};
    });
    server.holdAnswers("lottery/play");
    open<LostAndFound>();
    push("uiBtBuyLostContainer");
    push("uiBtRandom");
    release("lottery/play");
    ASSERT_EQ(ownFleet().numTransporter(), 2);
    EXPECT_TRUE(toast().ends_with(TransporterTypes::getTypeName(101))) << toast();
    run(400);
    savePng("late-prize");
}

TEST_F(LateAnswers, ABoxLikeTheOneThatIsBeingOpenedOpensAfterwards) {
    server.setResource(PlayerResourceType::LOTTERY_TICKETS, 2);
    const auto type = [] {
        XDisplayObject* box = &element("uiBtBuyLostContainer");
        while (!dynamic_cast<LAFContainer*>(box)) {
            box = box->parent();
        }
        return static_cast<LAFContainer*>(box)->type();
    };
    server.holdAnswers("lottery/play");
    open<LostAndFound>();
    const int opened = type();
    push("uiBtBuyLostContainer");
    do {
        push("uiBtRandom");
    } while (type() != opened);
    push("uiBtBuyLostContainer");
    release("lottery/play");
    EXPECT_EQ(server.count("lottery/play"), 1);
    settle();
    push("uiBtBuyLostContainer");
    EXPECT_EQ(server.count("lottery/play"), 2);
}

TEST_F(LateAnswers, APrizeThatIsNotHeardOfIsHintedAt) {
    server.setResource(PlayerResourceType::LOTTERY_TICKETS, 1);
    server.loseAnswers("lottery/play");
    open<LostAndFound>();
    push("uiBtBuyLostContainer");
    settle();
    EXPECT_EQ(profile().lotteryTickets(), 0);
    EXPECT_EQ(toast(), Loca::translate("SID_ERROR_NO_ANSWER"));
}

TEST_F(LateAnswers, WhatIsPaidForOutlivesItsScreen) {
    constexpr int OTHER_COLONY = 2;
    Factory& bakery = homeFactory(FOOD);
    profile().setSetting(ProfileSettings::NO_MTX_POPUP, true);
    TrackManager::instance().addUserLocation(OTHER_COLONY);

    const struct {
        const char* path;
        std::function<void()> pay;
        std::function<bool()> arrived;
        /// Where the stand-in would refuse.
        Value answer{};
    } purchases[] = {
        {"shop/buy",
         [&] {
             open<IngameShop>();
             push("package10000/uiBtMtxBuy");
         },
         [&] { return toast() == Loca::translate("SID_ITEM_BOUGHT") && server.count("player") == 1; }},
        {"player/home",
         [&] {
             lookAt(Colony::find(OTHER_COLONY)->pos());
             Colony::find(OTHER_COLONY)->openSelector();
             push("uiColonySelector/uiBtHome");
         },
         [&] { return profile().homeColonyId() == OTHER_COLONY; }, true},
        {"player/buy/container",
         [&] {
             open<LicenseTrade>(FOOD);
             push("uiBtPlus");
             push("uiBtOk");
         },
         [] { return ContainerManager::instance().getFreeContainer(FOOD) == 6; }},
        {"location/build",
         [&] {
             lookAt(bakery.pos());
             open<FactoryBuild>(&bakery);
             push("uiBtPay");
         },
         [&] { return server.count("location") == 1; },
         {{"investors", Value::array()}}},
        {"location/invest",
         [&] {
             open<FactoryInvest>(&bakery);
             push("uiBtFactoryInvest");
             run(1500);
         },
         [&, wait = bakery.waitTime()] { return bakery.waitTime() < wait; }},
        {"guild/create",
         [&] {
             open<GuildCreate>();
             type("uiNameInput", "Day Shift");
             push("uiBtCreate");
         },
         [] { return GuildManager::instance().hasGuild(); }},
    };
    for (const auto& purchase : purchases) {
        SCOPED_TRACE(purchase.path);
        const auto payAndLeave = [&] {
            server.holdAnswers(purchase.path);
            purchase.pay();
            closeScreens();
            ShortInfo::info("Waiting");
            server.clearHistory();
            release(purchase.path);
        };
        server.fail(purchase.path, Errors::NOT_ALLOWED);
        payAndLeave();
        EXPECT_EQ(toast(), Loca::translate("SID_ERROR_NOT_ALLOWED"));

        purchase.answer.isSet() ? server.answer(purchase.path, purchase.answer) : server.forget(purchase.path);
        payAndLeave();
        run(1500);
        EXPECT_TRUE(purchase.arrived());
    }
}

TEST_F(LateAnswers, AReplacementThatBuysNothingLeavesPlainOffers) {
    server.setLatency(500);
    server.fail("player/buy/transporter", Errors::NOT_ENOUGH_RESOURCES);
    open<BuyTransporter>(HOME, &firstTransporter());
    push(offerButton());
    run(LATE_MS);
    EXPECT_EQ(text(offerButton()), Loca::translate("SID_BUY"));
    EXPECT_TRUE(showsText(Loca::currency(TransporterTypes::getCosts(1))));

    server.forget("player/buy/transporter");
    push(offerButton());
    run(LATE_MS);
    EXPECT_EQ(ownFleet().numTransporter(), 1);
}

TEST_F(LateAnswers, TheOffersAreLockedWhileATransporterIsReplaced) {
    open<BuyTransporter>(HOME, &firstTransporter());
    server.fail("player/sell/transporter", Errors::NOT_ALLOWED);
    push(offerButton());
    EXPECT_TRUE(offerButton().enabled()) << "it was not sold";
    EXPECT_EQ(text(offerButton()), Loca::translate("SID_REPLACE"));

    server.forget("player/sell/transporter");
    server.holdAnswers("player/sell/transporter");
    server.holdAnswers("player/buy/transporter");
    push(offerButton());
    EXPECT_FALSE(offerButton().enabled());
    release("player/sell/transporter");
    EXPECT_FALSE(offerButton().enabled());
    release("player/buy/transporter");
    EXPECT_FALSE(XScreen::isScreenOpen<BuyTransporter>());
}

TEST_F(LateAnswers, AReplacementBuysItsOwnWhileAnotherOfItsKindIsBeingBought) {
    server.hold("player/buy/transporter");
    open<BuyTransporter>(HOME);
    push(offerButton());
    closeScreens();
    open<BuyTransporter>(HOME, &firstTransporter());
    push(offerButton());
    server.release("player/buy/transporter");
    frames(20);
    EXPECT_EQ(server.count("player/buy/transporter"), 2);
    EXPECT_EQ(ownFleet().numTransporter(), 2);
}

TEST_F(LateAnswers, AParkedTransporterIsReplacedWithoutAnError) {
    open<BuyTransporter>(HOME, &firstTransporter());
    push(offerButton());
    frames(20);
    EXPECT_EQ(server.lastParams("route/send")["stops"], Value::array());
    EXPECT_EQ(toast(), Loca::translate("SID_SI_TRANSPORTER_SEND"));
    EXPECT_TRUE(firstTransporter().parking());
}

TEST_F(LateAnswers, AReplacementThatIsNotHeardOfTakesOverAllTheSame) {
    const int plugin = InventoryManager::instance().itemList().front();
    firstTransporter().rename("Rex");
    firstTransporter().toggleBoost();
    firstTransporter().useItem(InventoryManager::instance().getItemSlot(plugin));
    firstTransporter().send(homeFactory(FOOD).id(), HOME, FOOD);
    frames(20);
    open<BuyTransporter>(HOME, &firstTransporter());
    for (const char* path : {"player/sell/transporter", "player/buy/transporter", "transporter/item"}) {
        server.loseAnswers(path);
    }
    push(offerButton());
    run(1000);
    ASSERT_EQ(ownFleet().numTransporter(), 1);
    EXPECT_EQ(firstTransporter().name(), "Rex");
    EXPECT_TRUE(firstTransporter().boost());
    EXPECT_EQ(firstTransporter().slots().front(), plugin);
    EXPECT_EQ(firstTransporter().stops().size(), 2U);
    EXPECT_EQ(server.count("player/buy/transporter"), 1);
}

TEST_F(LateAnswers, AButtonStaysLockedUntilTheOutcomeOfALostAnswerIsKnown) {
    firstTransporter().openSelector();
    waitForElement("uiBtBoost");
    run(500);
    server.loseAnswers("transporter/boost");
    server.holdAnswers("transporter/player/details");
    tapRepeatedly(element("uiBtBoost"));
    frames(10);
    EXPECT_FALSE(element("uiBtBoost").enabled());
    release("transporter/player/details");
    EXPECT_TRUE(element("uiBtBoost").enabled());
    EXPECT_TRUE(firstTransporter().boost());
    EXPECT_EQ(server.count("transporter/boost"), 1) << "a second would switch it off";
}

TEST_F(LateAnswers, TheTrafficOfAFleetKeepsNoButtonLocked) {
    addTransporters({2});
    firstTransporter().openSelector();
    waitForElement("uiBtBoost");
    run(500);
    server.loseAnswers("transporter/boost");
    server.holdAnswers("transporter/player/details");
    server.holdAnswers("transporter/info");
    tapRepeatedly(element("uiBtBoost"));
    const int other = ownFleet().transporters().back()->id();
    server.push(SocketEvent::TRANSPORTER_INFO, {{"id", other}});
    frames(5);
    EXPECT_GT(server.count("transporter/info"), 0);
    release("transporter/player/details");
    EXPECT_TRUE(element("uiBtBoost").enabled());
}

TEST_F(LateAnswers, ABuildersPaymentIsShownAfterALostAnswerAndInAScreenThatIsOpenedAnew) {
    for (const GoodType good : {FOOD, SALTS}) {
        Factory& site = homeFactory(good);
        server.realm().location(site.id()).level = 0;
        lookAt(site.pos());
        open<FactoryBuild>(&site);
        const std::string nothingPaid = text("uiTxtOwnDonation");
        if (good == FOOD) {
            server.loseAnswers("location/build");
            push("uiBtPay");
        } else {
            server.hold("location/build");
            push("uiBtPay");
            closeScreens();
            open<FactoryBuild>(&site);
            server.release("location/build");
        }
        settle();
        frames(10);
        EXPECT_NE(text("uiTxtOwnDonation"), nothingPaid);
        closeScreens();
    }
    EXPECT_EQ(server.count("location/build"), 2);
}

TEST_F(LateAnswers, ABuildingSiteClosesOnceTheFactoryStandsWhoeverHasPaidLast) {
    Factory& site = homeFactory(FOOD);
    for (const bool ownAnswerIsLost : {true, false}) {
        standin::Location& onSite = server.realm().location(site.id());
        onSite.level = 0;
        onSite.investments = {{server.addPlayer(ownAnswerIsLost ? "Adele" : "Berta"), 2000}};
        site.updateData();
        lookAt(site.pos());
        open<FactoryBuild>(&site);
        if (ownAnswerIsLost) {
            server.loseAnswers("location/build");
        } else {
            server.callAs(server.addPlayer("Carla"), "location/build", {{"locationId", site.id()}, {"amount", 2000}});
        }
        push("uiBtPay");
        frames(20);
        EXPECT_FALSE(XScreen::isScreenOpen<FactoryBuild>()) << ownAnswerIsLost;
        EXPECT_EQ(toast(), Loca::translate("SID_SI_FACTORY_BUILD"));
    }
}

TEST_F(LateAnswers, ASaleWhoseAnswerIsLostIsToldOnceItIsKnown) {
    const std::string sold =
        Loca::translate("SID_SI_TRANSPORTER_SOLD", {firstTransporter().name(), firstTransporter().sellPrice()});
    ShortInfo::info("Waiting");
    server.loseAnswers("player/sell/transporter");
    server.holdAnswers("transporter/details");
    firstTransporter().sell();
    frames(20);
    EXPECT_EQ(toast(), "Waiting");
    release("transporter/details");
    EXPECT_EQ(toast(), sold);
}

TEST_F(LateAnswers, ASoldTransporterStaysSold) {
    straggle("transporter/player/info", [] { ownFleet().updateAll(); });
    firstTransporter().sell();
    run(LATE_MS);
    EXPECT_EQ(ownFleet().numTransporter(), 0);
}

TEST_F(LateAnswers, AnOvertakenPlayerRecordDoesNotUndoAPurchaseOfLicences) {
    straggle("player", [] { profile().updateData(); });
    ContainerManager::instance().buyContainer({{FOOD, 2}});
    run(LATE_MS);
    EXPECT_EQ(ContainerManager::instance().getFreeContainer(FOOD), 7);
}

TEST_F(LateAnswers, APurchaseWhoseAnswerIsLostIsPaidOnceAndShown) {
    const double before = money();
    server.loseAnswers("player/buy/transporter");
    TransporterManager::instance().buy(1, HOME);
    frames(20);
    EXPECT_EQ(ownFleet().numTransporter(), 2);
    EXPECT_EQ(money(), before - TransporterTypes::getCosts(1));
}

TEST_F(LateAnswers, AConstructionWhoseAnswerIsLostEarnsItsRewardAllTheSame) {
    HabitatBuilding& yard = *HabitatManager::instance().ownView().getBuilding(BuildingType::CONSTRUCTIONYARD);
    TutorialManager::instance().setTutorialCount(Tutorial::BUILD_YARD, 0);
    server.loseAnswers("building/create");
    yard.setHotspotId(7);
    yard.upgrade();
    frames(20);
    EXPECT_EQ(toast(), Loca::translate("SID_SI_BUILDING_UPGRADE", {yard.name(), 1}));
    EXPECT_EQ(server.count("player/tutorial/mark"), 1) << "only the first construction earns it";
}

TEST_F(LateAnswers, APackThatIsSoldOnceIsNotOfferedAgainAfterALostAnswer) {
    open<IngameShop>();
    const int asked = server.count("shop/items");
    server.loseAnswers("shop/buy");
    push("uiBtMtxBuy");
    push("uiBtOk");
    EXPECT_EQ(server.count("shop/buy"), 1);
    EXPECT_GT(server.count("shop/items"), asked);
}

TEST_F(LateAnswers, TheFreeSettlerAccountCountsForItsLessonAfterALostAnswer) {
    profile().setSetting(ProfileSettings::NO_MTX_POPUP, true);
    open<IngameShop>();
    server.loseAnswers("shop/buy");
    TutorialManager::instance().setTutorialCount(Tutorial::FREE_SETTLER_ACCOUNT, 0);
    push("package10002/uiBtMtxBuy");
    ASSERT_TRUE(profile().plusAccout());
    EXPECT_GT(TutorialManager::instance().getTutorialCount(Tutorial::FREE_SETTLER_ACCOUNT), 0);
}

TEST_F(LateAnswers, ASecondQuickTapDoesNotBuyThePackageThatTakesTheBoughtOnesPlace) {
    profile().setSetting(ProfileSettings::NO_MTX_POPUP, true);
    open<IngameShop>();
    const Point point = touchPoint(element("uiBtMtxBuy"));
    tapAt(point);
    run(100);
    press();
    UIDriver::release();
    frames(5);
    EXPECT_EQ(server.count("shop/buy"), 1);
    tapAt(point);
    frames(5);
    EXPECT_EQ(server.count("shop/buy"), 2) << "a player who waits has seen it";
}

TEST_F(LateAnswers, AnOvertakenRecordBringsBackNeitherMoneyNorAPlugin) {
    InventoryManager& inventory = InventoryManager::instance();
    straggle("player", [] { profile().updateData(); });
    const double before = money();
    const int plugins = inventory.numItems();
    ContainerManager::instance().buyContainer({{FOOD, 2}});
    inventory.deleteItem(inventory.getItemSlot(inventory.itemList().front()));
    frames(20);
    EXPECT_FALSE(inventory.isCurrent() && inventory.numItems() == plugins);
    run(2 * LATE_MS);
    EXPECT_LT(money(), before);
    EXPECT_EQ(money(), onServer(server.playerId()).resources[standin::Resource::MONEY]);
    EXPECT_EQ(inventory.numItems(), plugins - 1);
}

TEST_F(LateAnswers, ALostAnswerHidesNothingThatTheServerHasDone) {
    Transporter& first = firstTransporter();
    HabitatBuilding& yard = *HabitatManager::instance().ownView().getBuilding(BuildingType::CONSTRUCTIONYARD);
    ResearchView& research = *ResearchManager::instance().ownView();
    constexpr int TECH = 30;
    const auto fleetOnServer = [&] {
        return std::ssize(
            server.callAs(server.playerId(), "transporter/player/info", {{"playerId", server.playerId()}}).items());
    };
    server.setResource(PlayerResourceType::RESEARCH, 2);
    foundGuild();
    profile().setSetting(ProfileSettings::NO_MTX_POPUP, true);

    const struct {
        const char* path;
        /// After one lost answer, the second send may be refused because the first has done it.
        int lostAnswers;
        std::function<void()> act;
        std::function<bool()> isKnown;
    } actions[] = {
        {"transporter/item", 2, [&] { first.useItem(0); },
         [&] { return first.slots().front() == server.realm().transporter(first.id()).plugin; }},
        {"route/send", 2, [&] { first.send(homeFactory(FOOD).id(), HOME, FOOD); },
         [&] { return first.stops().size() == 2; }},
        {"player/buy/transporter", 2, [] { TransporterManager::instance().buy(1, HOME); },
         [&] { return ownFleet().numTransporter() > 1 && ownFleet().numTransporter() == fleetOnServer(); }},
        {"building/create", 1,
         [&] {
             yard.setHotspotId(7);
             yard.upgrade();
         },
         [&] { return yard.underConstruction(); }},
        {"player/research", 1, [&] { research.research(TECH); },
         [&] { return research.getTech(TECH)->invested() == 2; }},
        {"shop/buy", 1,
         [&] {
             open<IngameShop>();
             push("package10000/uiBtMtxBuy");
         },
         [&] {
             const std::vector<int>& slots = onServer(server.playerId()).inventory;
             return InventoryManager::instance().numItems() == std::ssize(slots) - std::ranges::count(slots, 0);
         }},
        {"guild/donate", 1, [] { GuildManager::instance().donate(); },
         [] { return !GuildManager::instance().donations().empty(); }},
        {"player/sell/transporter", 1, [&] { first.sell(); },
         [&] { return ownFleet().numTransporter() == fleetOnServer(); }},
    };
    for (const auto& action : actions) {
        server.loseAnswers(action.path, action.lostAnswers);
        action.act();
        frames(20);
        EXPECT_TRUE(action.isKnown()) << action.path;
    }
}

} // namespace
} // namespace quellan::test
