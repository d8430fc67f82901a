#include <gtest/gtest.h>

#include <map>

#include "game/chat/ChatManager.h"
#include "game/manager/FriendManager.h"
#include "game/newsfeed/NewsFeedManager.h"
#include "harness/EventLog.h"
#include "harness/FakeServer.h"
#include "harness/game/RecordedNotices.h"
#include "system/network/CopyKeeper.h"

namespace quellan::test {
namespace {

struct FriendTest : testing::Test {
    FriendTest() {
        server.respond("friends/list", {.body = R"({"data":{"friends":[{"playerId":5,"status":2,"onServer":true},
                                                                       {"playerId":6,"status":2,"onServer":false}]}})"});
        friends.init();
        CopyKeeper::instance().goOn();
        server.settle();
        log.watch(friends, FriendManager::EVENT_FRIENDLIST_UPDATE, "update");
    }

    FakeServer server;
    EventLog log;
    RecordedNotices notices;
    FriendManager& friends = FriendManager::instance();
};

TEST_F(FriendTest, ListsThisServersPlayersAndKeepsThemWhenAFetchFails) {
    server.makeUnreachable("friends/list");
    friends.updateData();
    server.settle();
    EXPECT_EQ(friends.getFriends(), (std::map<int, FriendStatus>{{5, FriendStatus::CONFIRMED}}));
    EXPECT_EQ(log.take(), Texts{"update"});
}

TEST_F(FriendTest, AnswersChangeTheTable) {
    server.answer("friends/confirm", true);
    friends.invitePlayer(7);
    server.settle();
    friends.removePlayer(5);
    server.settle();
    friends.confirm(8);
    server.settle();
    EXPECT_EQ(server.lastParams("friends/unfriend").toJson(), R"({"playerId":5})");
    EXPECT_TRUE(friends.isFriendRequested(7));
    EXPECT_EQ(friends.getFriendState(5), FriendStatus::REMOVED);
    EXPECT_TRUE(friends.isFriend(8));
    EXPECT_EQ(log.take(), Texts(3, "update"));
    EXPECT_EQ(notices.toasts,
              (Texts{"SID_SI_FRIEND_INVITE", "SID_SI_FRIEND_REMOVED", "SID_SI_FRIEND_REQUEST_CONFIRMED"}));
}

TEST_F(FriendTest, RefusalsChangeNothing) {
    server.fail("friends/unfriend", Errors::UNAUTHORIZED);
    server.answer("friends/confirm", false);
    friends.removePlayer(5);
    friends.confirm(8);
    server.settle();
    EXPECT_TRUE(friends.isFriend(5));
    EXPECT_FALSE(friends.isFriend(8));
    EXPECT_EQ(notices.toasts, Texts{"Error: 2."});
}

TEST_F(FriendTest, TheNewsThatARequestWasAcceptedMakesAFriend) {
    Value news = Value::array();
    const auto deliver = [&](int id, int subtype) {
        server.answer("message/player", news.push({{"id", id}, {"mainType", 1}, {"subType", subtype}}));
        NewsFeedManager::instance().updateData();
        server.settle();
    };
    deliver(1, 1);
    friends.invitePlayer(7);
    server.settle();
    server.respond("friends/list", {.body = R"({"data":{"friends":[{"playerId":7,"status":2,"onServer":true}]}})"});
    deliver(2, 8);
    EXPECT_TRUE(friends.isFriend(7));
}

TEST_F(FriendTest, AnnouncesOnlyFriends) {
    ChatChannel& global = ChatManager::instance().globalChannel();
    global.dispatchXEvent(ChatUserEvent(ChatChannel::CHAT_USER_ONLINE, {5, "Ada"}));
    global.dispatchXEvent(ChatUserEvent(ChatChannel::CHAT_USER_OFFLINE, {6, "Bob"}));
    EXPECT_EQ(notices.toasts, Texts{"Ada is online."});
}

} // namespace
} // namespace quellan::test
