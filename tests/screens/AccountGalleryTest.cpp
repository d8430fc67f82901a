/*
 * Shows the start, account, statistics and shop screens with invented data that fills them. A test
 * first prepares answers of the test server or values in the managers, then calls show() with a
 * name for the picture, a function that opens the screen and, where needed, a step that brings the
 * opened screen into the wanted state. What is prepared stays in force for the rest of the test,
 * so the order counts: the statistics teaser, for instance, has to come before the Plus account is
 * given.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/data/TransporterView.h"
#include "game/manager/FriendManager.h"
#include "game/manager/StateManager.h"
#include "game/manager/TransporterManager.h"
#include "game/profile/ProfileManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/world/entities/Transporter.h"
#include "harness/app/Gallery.h"
#include "screens/mtx/IngameShop.h"
#include "screens/mtx/LostAndFound.h"
#include "screens/player/EditAvatar.h"
#include "screens/player/InviteRLFriendOverview.h"
#include "screens/player/PlayerInfo.h"
#include "screens/stats/Ranking.h"
#include "screens/stats/Statistics.h"
#include "screens/user/Login.h"
#include "screens/user/MetaList.h"
#include "screens/user/NewServer.h"
#include "screens/user/Options.h"
#include "screens/user/Register.h"
#include "screens/user/SelectColony.h"
#include "screens/user/ServerList.h"
#include "screens/user/StartFlow.h"
#include "screens/user/Support.h"
#include "system/UI/XList.h"

namespace quellan::test {

namespace {

constexpr double DAY = 86400;

// The start is given in negative seconds, so that day 42 becomes -3,628,800. The id follows from
// the era, and lastActive tells servers the player has been on from those with 0.
Value serverEntry(std::string_view name, int lastActive, int era, double day) {
    return {
        {"id", era + 1},        {"name", name},        {"url", "http://127.0.0.1:8472"}, {"lastTimeActive", lastActive},
        {"online", true},       {"usersOnline", 1204}, {"usersActive", 12'930},          {"era", era},
        {"started", -day * DAY}};
}

/// The gallery of what comes before the map.
class StartGallery : public Gallery {
protected:
    // Does not call Gallery's own SetUp(), but only waits for the play button, so that the tests
    // begin at the start screen.
    void SetUp() override { waitForElement("uiBtPlay"); }

    // These screens are put up by StartFlow, so the opener hands the screen over to it and returns
    // the same reference for show() to work with.
    template <class Screen>
    void showStartScreen(const std::string& name) {
        show(name, [] {
            Ref<Screen> screen = make<Screen>();
            StartFlow::show(screen);
            return screen;
        });
    }
};

// A parameterised suite belongs to its fixture class. Without this line the tests of StartGallery
// would not run, even where Gallery itself is instantiated.
INSTANTIATE_TEST_SUITE_P(In, StartGallery, Gallery::languages());

TEST_P(StartGallery, Screens) {
    server.answer("servers", Value::array({serverEntry("Aurora", 9, 4, 42), serverEntry("Borealis", 9, 7, 85),
                                           serverEntry("Cassiopeia", 0, 0, 2), serverEntry("Draco", 0, 7, 81)}));
    Value scores;
    // Makes one score more than the list has lines, with xp falling by 411 each: 9000, 8589, 8178.
    // The first of them also serves as the player's own score below.
    for (int id = 0; id <= MetaList::LINES; ++id) {
        scores.push({{"userId", id}, {"name", "Wilhelmina Wright"}, {"bestRank", id + 1}, {"xp", 9000 - 411 * id}});
    }
    server.answer("scores/list", {{"pos", 1}, {"all", 12'930}, {"ownScore", scores[0]}, {"scores", scores}});
    ProfileManager::instance().setUserName("Augusta");

    showStartScreen<Login>("start-login");
    showStartScreen<ServerList>("start-servers");
    showStartScreen<NewServer>("start-new-server");
    showStartScreen<SelectColony>("start-colony");
    showStartScreen<MetaList>("start-meta");
}

TEST_P(Gallery, Account) {
    // Gives whatever appears after the screen itself one second to arrive.
    const auto awaitCards = [&] { run(1000); };
    show(
        "account-register", [] { return make<Register>(); }, awaitCards);
    show("account-options", [] { return make<Options>(); });
    show("account-support", [] { return make<Support>(); });
    show("account-invite", [] { return make<InviteRLFriendOverview>(); });

    const std::vector<int> neighbours = server.neighbourIds();
    show(
        "account-profile", [&] { return make<PlayerInfo>(neighbours[0]); }, awaitCards);
    // Set only after the register screen has been shown, and kept for the rest of the test.
    ProfileManager::instance().setRegistered(true);
    show(
        "account-avatar", [] { return make<EditAvatar>(); }, awaitCards);

    Value relations;
    // Needs at least five neighbours on the server. The first three get status 2 and the last two
    // status 1, so that the list shows both kinds of relation.
    for (int index = 0; index < 5; ++index) {
        relations.push({{"playerId", neighbours[index]}, {"status", index < 3 ? 2 : 1}, {"onServer", true}});
    }
    FriendManager::instance().applyData(relations);
    tap("uiBtFriendlist");
    awaitCards();
    // The friend list is opened by its button and not by an opener, so the screen to inspect is
    // found by going up from an element inside it. The second tap on the same button closes it
    // again.
    inspect("account-friends", waitForElement("uiBtInviteFriend").ancestor<XScreen>());
    tap("uiBtFriendlist");
    settle();
}

TEST_P(Gallery, RankingsAndStatistics) {
    // Returns a step for show(). The button's name is copied into the inner function, because that
    // function runs after this one has returned and its parameter is gone.
    const auto tab = [&](const char* button) {
        return [this, button] {
            tap(button);
            run(1500);
        };
    };
    const Opener ranking = [] { return make<Ranking>(); };
    show("stats-players", ranking, tab("uiBtPlayerRankingTab"));
    show("stats-guilds", ranking, tab("uiBtGuildRankingTab"));
    show("stats-colonies", ranking, tab("uiBtColonyRankingTab"));

    const Opener statistics = [] { return make<Statistics>(); };
    show("stats-teaser", statistics);
    // The teaser above needs a player without Plus. The account is given on the server, and
    // updateData() then makes the client ask for it.
    server.givePlus();
    ProfileManager::instance().updateData();
    Value profits;
    // Two days of figures that fall by 100,000 an hour under a wave of 2 million. Hour 47 has a
    // base of 4.3 million, so no value drops below 2.3 million and the curve stays positive.
    for (int hour = 0; hour < 48; ++hour) {
        profits.push(9e6 - hour * 1e5 + 2e6 * std::sin(hour * 0.6));
    }
    server.answer("player/profits", {{"profits", profits}});
    settle();
    show("stats-revenue", statistics, [&] { hover("uiImgDiagram"); });

    std::vector<ScheduleEntry> stops{{101, GoodType::FOOD, GoodType::SALTS}, {102, GoodType::SALTS, NO_GOOD}};
    // Adds one stop for each of the goods 1 to 6, which makes eight stops with the two above.
    for (int good = 1; good <= 6; ++good) {
        stops.push_back({1, NO_GOOD, GoodType{good}});
    }
    Transporter* transporter = TransporterManager::instance().view()->firstParkingTransporter();
    show("stats-transports", statistics, [&] {
        transporter->setRawStops(std::nullopt);
        transporter->setRawStops(stops);
        tap(element<XList>("uiButtonList").getContainerAt(1)->find("uiBtStatistics"));
    });
}

TEST_P(Gallery, ShopAndLottery) {
    show("shop-first", [] { return make<IngameShop>(); });
    show(
        "shop-middle", [] { return make<IngameShop>(); },
        [&] {
            // Index 4 is the fifth entry. The second that follows gives the list time to scroll
            // there.
            element<XList>("uiList").centerOn(element<XList>("uiList").getContainerAt(4));
            run(1000);
        });
    // Fixes the prize before the button is tapped, so that the picture shows the same one in every
    // run.
    server.answer("lottery/play", {{"prizeType", 6}, {"item", 901}});
    server.setResource(PlayerResourceType::LOTTERY_TICKETS, 2);
    TutorialManager::instance().setTutorialCount(Tutorial::FREE_LOTTERY, 1);
    show(
        "shop-lottery", [] { return make<LostAndFound>(); },
        [&] {
            tap("uiBtBuyLostContainer");
            run(2500);
        });
}

} // namespace

} // namespace quellan::test
