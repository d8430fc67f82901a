/*
 * Checks the chat, guild, friends and news feed against a fake server with a socket. The fixture
 * logs player 12 in; from then on tests push socket events or call the managers, and compare the
 * frames sent, the requests made and the toasts shown. The managers influence one another: the
 * profile's guild id decides the guild, and the guild decides which guild channel is subscribed.
 * Several tests interrupt the connection or delay an answer to see which state survives.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <initializer_list>

#include "game/chat/ChatManager.h"
#include "game/guild/GuildManager.h"
#include "game/manager/FriendManager.h"
#include "game/manager/ServerEventManager.h"
#include "game/newsfeed/NewsFeedManager.h"
#include "game/profile/ProfileManager.h"
#include "harness/EventLog.h"
#include "harness/FakeClock.h"
#include "harness/FakeServer.h"
#include "harness/Printers.h"
#include "harness/game/RecordedNotices.h"
#include "system/locale/Loca.h"

namespace quellan::test {
namespace {

struct Social : testing::Test {
    Social() {
        // The profile comes before the login so that the player's id and the ignored player 9 are
        // known by then. The guild answer repeats the requested id, so it serves for whichever
        // guild a test names.
        ProfileManager::instance().applyData({{"id", 12}, {"clientSettings", {{"IGNORE_LIST", {{"9", 9}}}}}});
        server.answerWith("guild/find", [](const Value& params) -> Value {
            return {{"id", params["id"]}, {"name", "Haulers"}, {"members", Value::array({{{"id", 12}}})}};
        });
        ServerEventManager::instance().startTask();
        server.settle();
        // Forgets the frames and requests of the login, so that the tests count their own alone.
        server.clearHistory();
    }

    /// The chat frames sent since the last time, each as its number, channel and player.
    Texts sent() {
        // Settling first lets frames that are still under way be counted. Clearing at the end is
        // what limits the next call to newer ones, and it resets the request counts as well.
        server.settle();
        Texts frames;
        for (const Value& frame : server.frames()) {
            if (const Value& data = frame["data"]; data.has("chan")) {
                frames.push_back(frame["ev"].toText() + " " + data["chan"].toText() +
                                 (data.has("playerId") ? " " + data["playerId"].toText() : ""));
            }
        }
        server.clearHistory();
        return frames;
    }

    void push(SocketEvent event, const Value& data) {
        server.push(event, data);
        server.settle();
    }

    void hear(int playerId) {
        // A message names its channel as "ch", whereas subscriptions and joins use "chan".
        push(SocketEvent::CHAT_MESSAGE, {{"ch", "global"}, {"player", {{"id", playerId}}}, {"msg", "hello"}});
    }

    FakeClock time;
    FakeServer server;
    RecordedNotices notices;
    ChatManager& chat = ChatManager::instance();
    GuildManager& guild = GuildManager::instance();
};

TEST_F(Social, APrivateChatInvitesBothAndComesBackAfterAReconnection) {
    // The channel name puts the smaller id first whatever the order of the arguments, so both
    // players arrive at the same channel.
    ChatChannel& channel = chat.createPrivateChat(12, 5);
    EXPECT_EQ(sent(), (Texts{"8 private_5_12", "8 private_5_12", "25 private_5_12 5"}));
    // The server's confirmation brings the invitations for both players. As hasRead is false, the
    // channel starts with one unread message.
    push(SocketEvent::CHAT_SUBSCRIBE, {{"chan", "private_5_12"}, {"hasRead", false}});
    channel.send("hi");
    EXPECT_EQ(sent(), (Texts{"25 private_5_12 12", "25 private_5_12 5", "25 private_5_12 5", "9 private_5_12"}));
    EXPECT_EQ(channel.unreadMessages(), 1);

    server.dropSocket();
    // Leaves time to connect again. Each channel is then subscribed once, the private one
    // included.
    time.run(1500);
    EXPECT_EQ(sent(), (Texts{"8 global", "8 private_5_12"}));
}

TEST_F(Social, HistoryIsBoundedAndIgnoredPlayersLeaveNothingUnread) {
    chat.ignorePlayer(3);
    // Both senders are ignored: 3 since the call above and 9 from the stored settings. The saved
    // list must hold both, so adding one player keeps the others.
    for (int i = 0; i < 50; ++i) {
        hear(i % 2 == 0 ? 3 : 9);
    }
    const Value saved = server.lastParams("player/clientsettings")["settings"];
    EXPECT_EQ(saved["IGNORE_LIST"], (Value{{"3", 3}, {"9", 9}}));
    EXPECT_FALSE(chat.hasUnreadMessages());
    hear(4);
    EXPECT_EQ(chat.globalChannel().unreadMessages(), 1);
    // 51 messages were heard and 41 remain. Since just one came from a player who is not ignored,
    // the ignored ones do take up room in the history.
    EXPECT_EQ(chat.globalChannel().history().size(), 41u);
}

TEST_F(Social, AFriendWhoComesOnlineIsAnnouncedOnce) {
    FriendManager::instance().applyData(
        Value::array({{{"playerId", 4}, {"onServer", true}, {"status", FriendStatus::CONFIRMED}}}));
    // The friend 4 joins twice and 5 is no friend, so one toast is expected.
    for (const int id : {4, 4, 5}) {
        push(SocketEvent::CHAT_JOIN_CHANNEL, {{"chan", "global"}, {"player", {{"id", id}, {"name", "Ada"}}}});
    }
    EXPECT_EQ(notices.toasts.size(), 1u);
}

TEST_F(Social, WhoLeftDuringAnInterruptionIsNoLongerOnline) {
    const auto present = [](std::initializer_list<int> ids) {
        Value players = Value::array();
        for (const int id : ids) {
            players.push({{"id", id}, {"name", "Ada"}});
        }
        return Value{{"chan", "global"}, {"players", players}};
    };
    push(SocketEvent::CHAT_SUBSCRIBE, present({4, 5}));
    // The second list stands for the state after a new connection. It replaces the first instead
    // of adding to it, so player 4 is gone.
    push(SocketEvent::CHAT_SUBSCRIBE, present({5, 6}));
    const ChatChannel& channel = chat.globalChannel();
    EXPECT_FALSE(channel.isUserOnline(4));
    EXPECT_TRUE(channel.isUserOnline(5) && channel.isUserOnline(6));
}

TEST_F(Social, TheGuildChannelFollowsTheGuildAndAFailedFetchKeepsIt) {
    guild.init(1, GuildRank::MEMBER);
    guild.init(2, GuildRank::MEMBER);
    // The old guild channel is left before the new one is subscribed.
    EXPECT_EQ(sent(), (Texts{"8 guild-1", "11 guild-1", "8 guild-2"}));

    server.makeUnreachable("guild/find");
    guild.updateData();
    time.run(100);
    EXPECT_EQ(guild.guildId(), 2);
    EXPECT_EQ(guild.freePlaces(), 14);
}

// Does without the fixture, whose constructor logs in before a guild could be set. Here the guild
// is known first, and the login has to subscribe its channel exactly once.
TEST(SocialLogin, AGuildThatWasKnownBeforeGetsItsChat) {
    FakeClock time;
    FakeServer server;
    RecordedNotices notices;
    GuildManager::instance().init(3, GuildRank::MEMBER);
    ServerEventManager::instance().startTask();
    server.settle();
    const auto subscribes = [](const Value& frame) { return frame["ev"] == 8 && frame["data"]["chan"] == "guild-3"; };
    EXPECT_EQ(std::ranges::count_if(server.frames(), subscribes), 1);

    server.push(SocketEvent::CHAT_JOIN_CHANNEL, {{"chan", "guild-3"}, {"player", {{"id", 4}, {"name", "Ada"}}}});
    server.settle();
    EXPECT_EQ(notices.toasts, Texts{Loca::translate("SID_SI_GUILD_MEMBER_ONLINE", {"Ada"})});
}

TEST_F(Social, APlayerWhoIsTakenIntoAGuildAsksForItOnce) {
    push(SocketEvent::PLAYER_UPDATE, {{"id", 12}, {"guildId", 3}});
    time.run(100);
    EXPECT_EQ(guild.guildId(), 3);
    EXPECT_EQ(server.count("guild/find"), 1);
}

TEST_F(Social, APlayerWhoIsPutOutOfTheGuildHasNoGuildMates) {
    guild.init(1, GuildRank::MEMBER);
    server.settle();
    // Makes sure that there were members, or the last check would hold without anything being
    // removed.
    ASSERT_FALSE(guild.members().empty());
    ProfileManager::instance().applyData({{"id", 12}, {"guildId", 0}});
    EXPECT_TRUE(guild.members().empty());
}

TEST_F(Social, LeavingForgetsTheGuildSoThatRejoiningCounts) {
    guild.init(1, GuildRank::DEPUTY);
    server.settle();
    // Keeps the answer to a guild request back until the player has left. When it is released it
    // must not bring the guild back.
    server.hold("guild/find");
    guild.updateData();
    guild.leave();
    server.settle();
    server.release("guild/find");
    server.settle();
    EXPECT_FALSE(guild.hasGuild() || guild.isLeader() || guild.chatChannel());

    EventLog log;
    log.watch(guild, GuildManager::EVENT_JOIN_GUILD, "joined");
    // The same guild id as before. It counts as joining because leaving has cleared the old one.
    guild.acceptInvitation(1);
    server.settle();
    EXPECT_EQ(log.take(), Texts{"joined"});
    EXPECT_TRUE(guild.chatChannel());
}

TEST_F(Social, OnlyNewsAfterTheFirstFetchThatAFilterShowsIsUnread) {
    NewsFeedManager& feed = NewsFeedManager::instance();
    feed.init();
    Value list = Value::array();
    const auto deliver = [&](int id, int subtype) {
        // The list grows with each call, so every answer repeats the earlier news and the feed has
        // to tell by itself what is new. The pushed event is empty and merely makes it fetch.
        server.answer("message/player", list.push({{"id", id}, {"mainType", 1}, {"subType", subtype}}));
        push(SocketEvent::MESSAGE, {});
    };
    deliver(1, 1);
    deliver(2, 10);
    // News 1 belongs to the first fetch, and news 2 has a subtype that leaves no type unread. News
    // 3 counts for the guild, while the personal total includes all three.
    EXPECT_EQ(feed.numUnreadNewsfeedTypes(), 0);
    deliver(3, 3);
    EXPECT_TRUE(feed.hasUnreadNews(NewsFeedType::GUILD));
    EXPECT_EQ(feed.numPersonalNews(), 3);
    feed.markAsRead(NewsFeedType::GUILD);
    EXPECT_EQ(feed.numUnreadNewsfeedTypes(), 0);
}

} // namespace
} // namespace quellan::test
