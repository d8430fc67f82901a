/*
 * Puts player, ranking, friend, shop and lottery screens in front of a scripted server and checks
 * what they display and which requests they send. A test first seeds server answers and singleton
 * managers, then opens a screen through Root, drives it with taps and reads back texts, visibility
 * or the last request parameters. The fixture's helpers wait for player cards, which arrive later
 * than the screen itself. Order matters: an answer has to be in place before the action that asks
 * for it, and a request has to be held before the tap that sends it.
 */
#include <fmt/core.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <string>
#include <tuple>
#include <utility>
#include <vector>

#include "enums/LotteryPrizeType.h"
#include "game/chat/ChatManager.h"
#include "game/guild/GuildManager.h"
#include "game/habitat/HabitatManager.h"
#include "game/manager/FriendManager.h"
#include "game/manager/StateManager.h"
#include "game/manager/TransporterManager.h"
#include "game/manager/VCardManager.h"
#include "game/manager/VCardPlayerData.h"
#include "game/profile/ProfileManager.h"
#include "game/tutorial/TutorialManager.h"
#include "harness/Printers.h"
#include "harness/app/Game.h"
#include "screens/Root.h"
#include "screens/mtx/IngameShop.h"
#include "screens/mtx/LAFContainer.h"
#include "screens/mtx/LostAndFound.h"
#include "screens/player/Avatar.h"
#include "screens/player/EditAvatar.h"
#include "screens/player/FriendList.h"
#include "screens/player/PlayerInfo.h"
#include "screens/stats/ColonyContainer.h"
#include "screens/stats/PlayerEndgameRankingContainer.h"
#include "screens/stats/PlayerRankingContainer.h"
#include "screens/stats/Ranking.h"
#include "screens/stats/Statistics.h"
#include "screens/stats/TransportOverviewContainer.h"
#include "screens/user/Options.h"
#include "system/UI/XImage.h"
#include "system/UI/XList.h"
#include "system/UI/XText.h"
#include "system/browsergame/Storage.h"
#include "system/locale/Loca.h"
#include "system/math/Random.h"

namespace quellan::test {

namespace {

class PlayerScreensTest : public GameTest {
protected:
    // Adds the screen, lets it settle and then waits for player cards, so the caller gets it after
    // cards requested while opening had time to arrive. Only a reference is returned, so a test
    // that needs the screen after it closes must keep its own Ref.
    template <class Screen, class... Args>
    Screen& open(Args... args) {
        Screen& screen = *Root::addScreen(make<Screen>(args...));
        settle();
        awaitCards();
        return screen;
    }

    // Waits a fixed span, not for a condition, so it also ends when no card comes. With a server
    // latency of 1000 it returns before the answer, which the refresh test relies on.
    void awaitCards() { run(800); }

    /// The player's card is to be this entry.
    void serveCard(const Value& card) {
        // The answer is an array because the request takes a list of ids. It must be set before
        // the request goes out, and the id asked for is read from the card itself so that the two
        // cannot differ.
        server.answer("player/short", Value::array({card}));
        VCardManager::instance().requestPlayerData({card["id"].toInt()});
        awaitCards();
    }

    // Builds an avatar from the template with no screen around it. Tests use it as an independent
    // view of a player's data, next to the one shown in a dialog.
    static Ref<Avatar> avatarOf(int playerId) {
        Ref<Avatar> avatar = make<Avatar>(nullptr, templateLayout("tAvatar"));
        avatar->setPlayerId(playerId);
        return avatar;
    }

    static ProfileManager& profile() { return ProfileManager::instance(); }
};

TEST_F(PlayerScreensTest, AnAvatarDrawsOnlyItsMissingPartsFromThePlayersId) {
    // The part with id 1 is to be kept as it is. The array below also has an entry with id 999 at
    // index 2 and a null at index 3, so both an unusable and an absent part are covered.
    const Value part = {{"id", 1}, {"colors", Value::array({1, 2, 3})}};
    const Value unknown = {{"id", 999}, {"colors", Value::array({1, 2, 3})}};
    serveCard({{"id", 7}, {"avatar", Value::array({part, part, unknown, nullptr, part})}});
    const Ref<Avatar> avatar = avatarOf(7);

    // Replays the avatar's own draws from the same seed, the player's id. The order is part of
    // what is tested: three numbers for the colours, then one for the item, then one for the sex.
    // Swapping the expectations below, or adding a draw between them, would compare against the
    // wrong number. The braces keep the three colour calls in order from left to right.
    Random random(7);
    const Avatar::Colors colors{toUint(random.randomInt()), toUint(random.randomInt()), toUint(random.randomInt())};
    const int highest = AvatarItems::instance().highest(AvatarItems::ANTENNA);
    EXPECT_EQ(avatar->getItemColors(AvatarItems::ANTENNA), colors);
    // The modulus is highest + 1, so results run from 0 up to and including the highest id.
    EXPECT_EQ(avatar->getItem(AvatarItems::ANTENNA).id, random.randomInt() % (highest + 1));
    EXPECT_EQ(avatar->male(), random.randomInt() % 2 == 0);
    // A second avatar for the same id must come out identical, so a player looks the same wherever
    // the avatar is drawn.
    EXPECT_EQ(avatarOf(7)->avatarData(), avatar->avatarData());
    EXPECT_EQ(avatar->avatarData()[1], part);
    EXPECT_FALSE(avatar->find("uiImgSlot2")->visible());

    // Stepping down from id 1 gives 0, which leaves the slot empty and hidden. One more step down
    // wraps round to the highest id.
    avatar->changeItem(AvatarItems::MOUTH, -1);
    avatar->updateDisplay();
    EXPECT_FALSE(avatar->find("uiImgSlot1")->visible());
    avatar->changeItem(AvatarItems::MOUTH, -1);
    EXPECT_EQ(avatar->getItem(AvatarItems::MOUTH).id, AvatarItems::instance().highest(AvatarItems::MOUTH));

    // Times are seconds relative to now, negative for the past. 0 falls within the last day and
    // -100,000 is a little over one day. -259,200 is exactly three days (3 * 86,400) and already
    // counts as inactive, so the three-day limit is exclusive.
    for (const auto& [seconds, tooltip, color] : {std::tuple{0, "SID_ONLINE_LAST_DAY", 0xBFBF40U},
                                                  {-100'000, "SID_ONLINE_LAST_3_DAYS", 0xA7A758U},
                                                  {-259'200, "SID_ONLINE_INACTIVE", 0x7F7F7FU}}) {
        Avatar::applyOnlineState(avatar, false, seconds);
        EXPECT_EQ(avatar->tooltip(), tooltip);
        EXPECT_EQ(avatar->color(), color);
    }
}

TEST_F(PlayerScreensTest, TheAvatarEditorDoesNotTranslateAName) {
    ProfileManager::instance().setRegistered(true);
    // The name is also a valid text key. A label that passed it through translation would show the
    // translated word instead.
    ProfileManager::instance().setUserName("SID_OK");
    const Ref<XScreen> editor = Root::addScreen(make<EditAvatar>());
    settle();
    EXPECT_EQ(editor->findText("uiTxtLabel")->text(), "SID_OK");
}

TEST_F(PlayerScreensTest, ALookThatIsNotSavedIsForgotten) {
    const int own = ProfileManager::instance().id();
    const Ref<XScreen> editor = Root::addScreen(make<EditAvatar>());
    settle();
    awaitCards();
    // This avatar is separate from the one in the editor but has the same player id, so it shows
    // whether the editor's changes reach other views of the player.
    const Ref<Avatar> portrait = avatarOf(own);
    const Value saved = portrait->avatarData();
    editor->find<Avatar>("uiAvatar")->randomize();
    // Has to be an assertion: if randomizing changed nothing, the final comparison would hold
    // without anything having been undone.
    ASSERT_NE(portrait->avatarData(), saved);
    editor->close();
    settle();
    awaitCards();
    EXPECT_EQ(portrait->avatarData(), saved);
}

TEST_F(PlayerScreensTest, WhatIsKnownOfAPlayerShowsUntilItIsRefreshed) {
    Ranking& ranking = open<Ranking>();
    serveCard({{"id", 7}, {"name", "Ada"}});
    const Ref<Avatar> avatar = avatarOf(7);

    server.answer("player/short", Value::array({{{"id", 7}, {"name", "Adele"}}}));
    // Raised only after the first card has arrived. The wait of 800 then ends before the refreshed
    // card comes at 1000, and the further run of 1000 passes that point.
    server.setLatency(1000);
    VCardManager::instance().requestPlayerData({7}); // As each page of a ranking does.
    awaitCards();
    // The row is created while the refresh is under way, so it has to start with the known name
    // and replace it later without being created again.
    const auto row = PlayerRankingContainer::create(&ranking, Value{{"userId", 7}});
    EXPECT_EQ(row->findText("uiTxtName")->text(), "Ada");
    EXPECT_TRUE(avatar->visible());
    run(1000);
    EXPECT_EQ(row->findText("uiTxtName")->text(), "Adele");
    EXPECT_EQ(avatar->playerName(), "Adele");
}

TEST_F(PlayerScreensTest, ARecycledRowShowsNothingOfThePreviousPlayer) {
    Ranking& ranking = open<Ranking>();
    serveCard({{"id", 7}, {"name", "Fifteen letters"}, {"bestRank", 100}, {"profits", Value::array({5, 0})}});
    const Ref<PlayerRankingContainer> row =
        PlayerRankingContainer::create(&ranking, Value{{"userId", 7}, {"id", 8}, {"score", 12}});
    // The name has 15 characters. It is cut after 14 and the dots are added, so the shown text is
    // longer than the name itself.
    EXPECT_EQ(row->findText("uiTxtName")->text(), "Fifteen letter...");
    EXPECT_EQ(row->findImage("uiPlayerBadge")->image(), "ui_rank3");
    EXPECT_EQ(row->findText("uiTxtProfit")->text(), "~5/h");

    // A recycled row is handed out again by the next create, which the pointer comparison
    // confirms. Without that, the checks below would look at a fresh row and prove nothing about
    // leftovers.
    row->recycle();
    ASSERT_EQ(PlayerRankingContainer::create(&ranking, Value{{"userId", 9}}), row);
    // Player 7's card arrives when the row already belongs to player 9, for whom no card was
    // served. The row must no longer react to its former player.
    serveCard({{"id", 7}, {"name", "Late answer"}});
    const std::string none = Loca::translate("SID_NA");
    std::vector<std::string> shownTexts = texts(row);
    // Empty texts are dropped, so exactly two placeholders may remain and any leftover name, score
    // or profit would show up as a difference.
    std::erase(shownTexts, "");
    EXPECT_EQ(shownTexts, (std::vector{none, none}));
    EXPECT_FALSE(row->find("uiAvatar")->visible());
    EXPECT_FALSE(row->find("uiPlayerBadge")->visible());
    EXPECT_FALSE(row->find("uiTxtName")->data().isSet());
}

TEST_F(PlayerScreensTest, FriendsComeBeforeOpenRequestsAndATapOnANameOpensTheProfile) {
    const std::vector<int> ids = server.neighbourIds();
    const auto relation = [&](int index, FriendStatus status) {
        return Value{{"playerId", ids[index]}, {"status", status}, {"onServer", true}};
    };
    XList& list = *open<FriendList>().findList("uiList");
    // Applied after the list is open, so the list has to rebuild itself from the change. The
    // relations are given in an order that differs from the expected one.
    FriendManager::instance().applyData(
        Value::array({relation(0, FriendStatus::REQUESTED), relation(1, FriendStatus::REMOVED),
                      relation(2, FriendStatus::CONFIRMED)}));
    awaitCards();
    std::vector<int> order;
    for (XContainer* row : list.rows<XContainer>()) {
        // Rows that are not player rows are recorded as 0. The expected order is thus the
        // confirmed friend, one separating row, then the open request; the removed relation has no
        // row.
        order.push_back(as<PlayerContainer>(row) ? as<PlayerContainer>(row)->playerId() : 0);
    }
    EXPECT_EQ(order, (std::vector{ids[2], 0, ids[0]}));

    tap(list.getContainerAt(0)->find("uiTxtName"));
    settle();
    EXPECT_EQ(server.lastParams("player/details")["id"], ids[2]);
}

TEST_F(PlayerScreensTest, TheRankingPagesWithinItsLengthAndFiltersByColony) {
    server.answer("scores/list", {{"pos", 10}, {"all", 20}, {"scores", Value::array({{{"userId", 7}}})}});
    // While the answer is held the screen doesn't know the length of the ranking. Paging down then
    // moves on from the player's own position without a limit: the page starts 3 before it and
    // moves by 6, which gives + 3.
    server.holdAnswers("scores/list");
    open<Ranking>();
    tap("uiBtDown");
    EXPECT_EQ(server.lastParams("scores/list")["from"], ProfileManager::instance().rankingPos() + 3)
        << "the end is not known yet";
    server.releaseAnswers("scores/list");
    settle();
    // With position 10 of 20, the own page starts at 10 - 3 = 7. Down adds 6 and gives 13; the
    // next step would be 19 but stops at 20 - 6 = 14. Up goes back by 6 to 8. The displayed rank
    // is one more than the start, as starts count from 0.
    for (const auto& [button, start] : {std::pair{"uiBtMyPos", 7}, {"uiBtDown", 13}, {"uiBtDown", 14}, {"uiBtUp", 8}}) {
        tap(button);
        frames(3);
        EXPECT_EQ(server.lastParams("scores/list")["from"], start);
        EXPECT_EQ(text("uiList/uiTxtRank"), std::to_string(start + 1));
    }
    tap("uiMiniMap/uiBtColony");
    EXPECT_EQ(server.lastParams("scores/list")["filterColony"], element("uiMiniMap/uiBtColony").data());
    tap("uiMiniMap/uiBtColony");
    // Compares the whole parameter set, so the second tap must remove the colony filter
    // altogether, not just empty it, and must return to the start of the list.
    EXPECT_EQ(server.lastParams("scores/list"), (Value{{"level", 0}, {"from", 0}, {"to", 6}, {"friends", false}}));

    // Both rewards start at 1000 for first place, but tritium falls faster: at place 500 it has
    // reached 0 while fame is still 9.
    for (const auto& [place, fame, tritium] : {std::tuple{1, 1000, 1000}, {2, 892, 826}, {50, 119, 29}, {500, 9, 0}}) {
        EXPECT_EQ(PlayerEndgameRankingContainer::metaPointsFor(place), fame);
        EXPECT_EQ(PlayerEndgameRankingContainer::tritiumFor(place), tritium);
    }
}

TEST_F(PlayerScreensTest, TheProfileOffersGuildActionsByRank) {
    // One combination of the viewer's rank in guild 5, the viewed player's guild and rank, and the
    // buttons expected. A guildId of 0 stands for no guild.
    struct Case {
        GuildRank own;
        int guildId;
        GuildRank other;
        bool invites;
        bool commands;
        int members = 14;
    };
    using enum GuildRank;
    // Commands need the same guild and a lower rank: a deputy gets none over another deputy.
    // Invitations go to players outside the guild, even those in another one, but need a rank
    // above member and room. The third and fourth cases differ only in the member count, 14
    // against 15.
    for (const Case& c : {Case{CHAIR, 5, MEMBER, false, true},
                          {DEPUTY, 5, DEPUTY, false, false},
                          {DEPUTY, 6, MEMBER, true, false},
                          {DEPUTY, 6, MEMBER, false, false, 15},
                          {MEMBER, 0, MEMBER, false, false}}) {
        // Rank and member list must be set before the profile opens, and are set anew for each
        // case because the manager is shared.
        GuildManager::instance().init(5, c.own);
        const std::vector<Value> members(c.members, {{"id", 1}});
        GuildManager::instance().applyData({{"id", 5}, {"name", "Haulers"}, {"members", Value::array(members)}});
        server.answer("player/details", {{"name", "Adele"}, {"guildId", c.guildId}, {"guildRank", c.other}});
        open<PlayerInfo>(7);
        EXPECT_EQ(shown("uiInvite") != nullptr, c.invites);
        EXPECT_EQ(shown("uiDemote") != nullptr, c.commands);
    }
    // The player is still a guest here, so the tap must end in a notice and send no friend
    // request.
    tap("uiBtAddFriend");
    settle();
    EXPECT_TRUE(showsText(Loca::translate("SID_NOT_REGISTERED_TITLE")));
    EXPECT_EQ(server.count("friends/request"), 0);
}

TEST_F(PlayerScreensTest, TheProfileLeadsToItsPlayer) {
    // A guest would only get the notice about registering when adding a friend.
    profile().setRegistered(true);
    const int other = server.neighbourIds().back();
    // The smaller id comes first, so both players arrive at the same channel name: ids 12 and 7
    // give private_7_12 from either side.
    const std::string whisper =
        fmt::format("private_{}_{}", std::min(other, profile().id()), std::max(other, profile().id()));
    // The order counts, as entries build on earlier ones: a friend can be removed only after being
    // added, and the second tap on the ignore button undoes the first. The profile is opened
    // afresh for each.
    const std::pair<const char*, std::function<bool()>> ways[] = {
        {"uiBtAddFriend", [] { return shown("uiBtRemoveFriend") != nullptr; }},
        {"uiBtRemoveFriend", [] { return shown("uiBtAddFriend") != nullptr; }},
        {"uiBtChatIgnore", [&] { return ChatManager::instance().isIgnored(other); }},
        {"uiBtChatIgnore", [&] { return !ChatManager::instance().isIgnored(other); }},
        {"uiBtTransporterWatch", [&] { return TransporterManager::instance().getView(other) != nullptr; }},
        {"uiChat/uiBtChat", [&] { return ChatManager::instance().findChannel(whisper) != nullptr; }},
        {"uiBtHabitat", [&] { return HabitatManager::instance().currentUserId() == other; }},
    };
    for (const auto& [button, arrived] : ways) {
        open<PlayerInfo>(other);
        tap(button);
        settle();
        EXPECT_TRUE(arrived()) << button;
    }
}

TEST_F(PlayerScreensTest, BusierPlacesSortFirstHoweverLargeTheirSums) {
    server.givePlus();
    profile().updateData();
    settle();
    open<Statistics>();
    tap(element<XList>("uiButtonList").getContainerAt(1)->find("uiBtStatistics"));
    // The rows below are made in the library of the open statistics view, so that view has to be
    // loaded first.
    XLibrary& overview = waitForElement("uiListLocations").context();
    std::vector<std::string> keys;
    // The sums fall while their keys, which are strings, must rise. Plain decimal text would fail,
    // since "9000" sorts after "25000".
    for (const int sum : {25'000, 10'001, 9000, 40}) {
        const auto row = make<TransportOverviewContainer>(&overview, 1);
        row->add(GoodType{}, GoodType{1}, sum);
        keys.push_back(row->getSortValue({}));
    }
    EXPECT_TRUE(std::ranges::is_sorted(keys));
}

TEST_F(PlayerScreensTest, OptionsActAtOnceAndAreSavedWhenTheSupportFormReplacesThem) {
    Options& options = open<Options>();
    tap(options.find("WEATHER"));
    tap(options.find("HIDE_TED"));
    tap("uiSliderMusicVolume");
    EXPECT_EQ(profile().getLocalSetting("WEATHER"), true);
    EXPECT_NEAR(profile().getLocalSetting("MUSIC_VOLUME").toNumber(), 50, 1);
    // Clears the count so that the single settings request expected below belongs to leaving the
    // options.
    server.clearHistory();
    tap(options.find("uiBtSupport"));
    settle();
    EXPECT_EQ(server.count("player/clientsettings"), 1);
    EXPECT_EQ(server.lastParams("player/clientsettings")["settings"]["HIDE_TED"], true);
    EXPECT_TRUE(contains(Storage::instance().store().read("Korvane").value(), R"("WEATHER": true)"));

    type("uiInputEmail", "not an address");
    type("uiInputTitle", " ");
    tap("uiBtOk");
    EXPECT_EQ(server.count("support/request"), 0);
    // The address and title stay as they were, so the empty message alone had kept the form from
    // being sent.
    type("uiInputMessage", "Help");
    // Holding the answer keeps the first request open when the second tap lands, which must not
    // send another one.
    server.holdAnswers("support/request");
    doubleTapAt(touchPoint(element("uiBtOk")));
    EXPECT_EQ(server.count("support/request"), 1);
    server.releaseAnswers("support/request");
    // The typed text comes first, followed by four line breaks and a block that opens with a
    // brace.
    EXPECT_TRUE(server.lastParams("support/request")["message"].textView().starts_with("Help\n\n\n\n{"));
    settle();
    EXPECT_TRUE(showsText(Loca::translate("SID_SUPPORT_REQUEST_SEND_TITLE")));
}

TEST_F(PlayerScreensTest, TheRandomPluginTellsARangeOnlyWhereThereIsOne) {
    // The phase is set before the shop opens, and the shop is opened anew for each call. In phase
    // 5 the lines show a lower and an upper value; in phase 7 only the same upper value is left,
    // as in 28 to 36 becoming 36.
    const auto bonuses = [&](int era) {
        StateManager::instance().setPhase(era);
        const XDisplayObject& package = *open<IngameShop>().find("package10004");
        std::vector<std::string> lines;
        for (const char* line : {"uiEntry0", "uiEntry2", "uiEntry4", "uiEntry6"}) {
            lines.push_back(package.find(line)->findText("uiTxtBonus")->text());
        }
        return lines;
    };
    using Lines = std::vector<std::string>;
    EXPECT_EQ(bonuses(5), (Lines{"Speed\n+28 to 36km/h", "Capacity\n+5 to 6", "Reliability\n+17 to 21%",
                                 "Efficiency\n+17 to 21%"}));
    EXPECT_EQ(bonuses(7), (Lines{"Speed\n+36km/h", "Capacity\n+6", "Reliability\n+21%", "Efficiency\n+21%"}));
}

TEST_F(PlayerScreensTest, ABoxIsPlayedOnceAndAFailedPlayCanBeRepeated) {
    TutorialManager::instance().setTutorialCount(Tutorial::FREE_LOTTERY, 1);
    server.setResource(PlayerResourceType::LOTTERY_TICKETS, 5);
    LostAndFound& lottery = open<LostAndFound>();
    XDisplayObject& box = *lottery.find("uiImgContainerBox")->getChildAt(0);
    server.fail("lottery/play", Errors::NOT_ALLOWED);
    // Held so that the second tap, on the other button of the same box, comes while the first play
    // is still open. It must not start another.
    server.hold("lottery/play");
    tap(box.find("uiBtBuyLostContainer"));
    tap(box.find("uiBtContainer"));
    EXPECT_EQ(server.count("lottery/play"), 1);
    // Opening all skips the box already in play and adds one play for each of the other two, hence
    // 3 in total. All of them fail.
    tap("uiBtOpenAll");
    server.release("lottery/play");
    settle();
    EXPECT_EQ(server.count("lottery/play"), 3);

    // Lifts the failure but not the count. The three boxes can be played again, which makes 6, and
    // opening all once more adds nothing because they are now won.
    server.forget("lottery/play");
    tap("uiBtOpenAll");
    run(500);
    tap("uiBtOpenAll");
    EXPECT_EQ(server.count("lottery/play"), 6);
    EXPECT_EQ(server.lastParams("lottery/play")["allowTritium"], false);
    EXPECT_TRUE(box.find("uiReward")->visible());
}

TEST_F(PlayerScreensTest, TheLotteryPreviewWaitsForWhatWasWon) {
    TutorialManager::instance().setTutorialCount(Tutorial::FREE_LOTTERY, 1);
    server.setResource(PlayerResourceType::LOTTERY_TICKETS, 5);
    LostAndFound& lottery = open<LostAndFound>();
    // Holds the follow-up request so that the prize is known before the player's updated data is,
    // then lets the data through. The preview has to catch up in that second phase.
    const auto win = [&](int box, LotteryPrizeType prize, const std::string& slowPath) {
        server.answer("lottery/play", {{"prizeType", prize}, {"item", 1000}});
        server.hold(slowPath);
        tap(lottery.find("uiImgContainerBox")->getChildAt(box)->find("uiBtBuyLostContainer"));
        settle();
        server.release(slowPath);
        settle();
    };

    // Taken before the win, because the tile of the item won is expected to disappear once the
    // inventory contains it.
    const int tiles = lottery.findList("uiList")->length();
    server.answer("player", {{"inventory", {{"slots", Value::array({Value{{"item", 1000}}})}}}});
    win(0, LotteryPrizeType::PLAYER_ITEM, "player");
    EXPECT_EQ(lottery.findList("uiList")->length(), tiles - 1);

    EXPECT_FALSE(lottery.find("uiAlreadyWonBlock")->visible());
    server.answer("transporter/player/info", Value::array());
    server.answer("transporter/player/details", Value::array({Value{{"id", 987654}, {"typeId", 101}}}));
    // Uses the second box, as the first has been played. The block was still hidden after the item
    // prize, so only the transporter can have brought it up.
    win(1, LotteryPrizeType::BONUS_TRANSPORTER, "transporter/player/details");
    EXPECT_TRUE(lottery.find("uiAlreadyWonBlock")->visible());
}

} // namespace

} // namespace quellan::test
