/*
 * Plays out the social side of the game between two players, me from the base fixture and you from
 * this one, with simulated neighbours around them. Steps that should work go through ask, steps
 * that should fail go through refusal with the expected code, and pushed events are read with
 * take. State builds up inside a test, so most requests depend on the ones before them, and waits
 * give neighbours and production time to act.
 */
#include "StandinTest.h"

#include <fmt/core.h>
#include <gtest/gtest.h>

#include <string>
#include <vector>

namespace quellan::standin {
namespace {

class StandinCommunity : public StandinTest {
protected:
    // Ten neighbours plus me and you make the 12 ranked players that the paging test counts.
    StandinCommunity() : StandinTest({.neighbours = 10}) {}

    int foundGuild(const Visitor& founder) {
        const Value emblem = {{"layers", Value::array({0, 1, 2})}, {"colors", Value::array({1, 2, 3})}};
        return ask(founder, "guild/create", {{"name", "Haulers"}, {"desc", "-"}, {"emblem", emblem}})["id"].toInt();
    }
    // Takes element 0, so it relies on the reply listing the newest message first.
    Value newestNews(const Visitor& visitor) {
        return ask(visitor, "message/player", {{"seconds", 3600000}, {"count", 200}})[0];
    }
    Value rankOf(const Visitor& visitor) { return ask(visitor, "player")["guildRank"]; }

    // Initialised after the base class, which join needs. A later join in a test must leave this
    // reference valid.
    Visitor& you = join();
};

TEST_F(StandinCommunity, AGuildIsJoinedOnlyByConsentAndRunByRank) {
    const Value guild = {{"guildId", foundGuild(me)}};
    const Value aboutYou = {{"playerId", you.id}};
    const Value aboutMe = {{"playerId", me.id}};
    // Neither side can act alone: accepting needs an invitation, and confirming needs an
    // application.
    EXPECT_EQ(refusal(you, "guild/invite/accept", guild), Error::GUILD_UNAUTHORIZED);
    EXPECT_EQ(refusal(me, "guild/confirm", aboutYou), Error::ENTITY_NOT_FOUND);
    ask(you, "guild/apply", guild);
    EXPECT_EQ(refusal(you, "guild/apply", guild), Error::GUILD_ALREADY_APPLIED);
    EXPECT_EQ(newestNews(me)["textVars"], Value::array({you.id}));
    ask(me, "guild/confirm", aboutYou);
    EXPECT_EQ(you.take(Event::PLAYER_UPDATE).at(0)["guildId"], guild["guildId"]);

    EXPECT_EQ(refusal(you, "guild/demote", aboutMe), Error::GUILD_OWN_RANK_TOO_LOW);
    // The first promotion lets you demote others, but me still ranks higher. The second hands over
    // the chair and makes me deputy.
    ask(me, "guild/promote", aboutYou);
    EXPECT_EQ(refusal(you, "guild/demote", aboutMe), Error::GUILD_TARGET_RANK_TO_HIGH);
    ask(me, "guild/promote", aboutYou);
    EXPECT_EQ(rankOf(you), Rank::CHAIR);
    EXPECT_EQ(rankOf(me), Rank::DEPUTY);

    // A leaving chair is succeeded by the deputy, and the guild ends when its last member leaves.
    ask(you, "guild/leave");
    EXPECT_EQ(rankOf(me), Rank::CHAIR);
    // Invests while the guild still exists, so the last check can show that the mine does not keep
    // the id of a dissolved guild.
    ask(me, "location/invest", {{"locationId", SALT_MINE}});
    ask(me, "guild/leave");
    EXPECT_EQ(refusal(me, "guild/find", {{"id", guild["guildId"]}}), Error::ENTITY_NOT_FOUND);
    EXPECT_NE(ask(me, "location", {{"id", SALT_MINE}})["guildId"], guild["guildId"]);
}

TEST_F(StandinCommunity, AGuildMateCollectsForTheOwner) {
    const int guildId = foundGuild(me);
    ask(me, "guild/invite", {{"playerId", you.id}});
    EXPECT_EQ(newestNews(you)["textVars"][1], guildId);
    ask(you, "guild/invite/accept", {{"guildId", guildId}});
    // Production needs time before there is anything to collect. The balance is read after the
    // wait, so the difference is the collected amount alone.
    wait(HOUR);
    const double money = balance(me);
    ask(you, "building/production/collect", {{"playerId", me.id}, {"buildingType", 4}});
    EXPECT_EQ(me.take(Event::PRODUCTION_COLLECTED_BY).at(0)["resource"]["value"], balance(me) - money);
    EXPECT_EQ(find(ask(me, "guild/find", {{"id", guildId}})["members"], "id", you.id)["collected"], 1);
}

TEST_F(StandinCommunity, AFriendCollectsForTheOwnerButNoStranger) {
    wait(HOUR);
    const Value mine = {{"playerId", me.id}, {"buildingType", 4}};
    ask(me, "friends/request", {{"playerId", you.id}});
    // An unanswered request gives no rights yet; the same call succeeds once you confirm.
    EXPECT_EQ(refusal(you, "building/production/collect", mine), Error::NOT_ALLOWED);
    ask(you, "friends/confirm", {{"playerId", me.id}});
    const double money = balance(me);
    ask(you, "building/production/collect", mine);
    EXPECT_GT(balance(me), money);
}

TEST_F(StandinCommunity, NeighboursAgreeWithinAMinuteButPlayersOnlyByThemselves) {
    const int ada = ask(me, "player/byname", {{"name", "ada"}}).toInt();
    const Value guildId = ask(me, "player/details", {{"id", ada}})["guildId"];
    ask(me, "friends/request", {{"playerId", ada}});
    ask(me, "friends/request", {{"playerId", you.id}});
    ask(me, "guild/apply", {{"guildId", guildId}});
    // A single share of 2000 does not finish this factory, so the neighbours have to add the rest
    // within the minute.
    ask(me, "location/build", {{"locationId", AIR_SITE}, {"amount", 2000}});
    // The one who asked cannot confirm the request on the other's behalf.
    EXPECT_EQ(refusal(me, "friends/confirm", {{"playerId", you.id}}), Error::ENTITY_NOT_FOUND);
    wait(MINUTE);
    // Asks for the list on each call, so it also sees the confirmation made further down.
    const auto status = [&](int id) { return find(ask(me, "friends/list")["friends"], "playerId", id)["status"]; };
    EXPECT_EQ(status(ada), Friendship::CONFIRMED);
    EXPECT_EQ(status(you.id), Friendship::REQUESTED);
    EXPECT_EQ(ask(me, "location", {{"id", AIR_SITE}})["level"], 1);

    ask(you, "friends/confirm", {{"playerId", me.id}});
    EXPECT_EQ(status(you.id), Friendship::CONFIRMED);
    // Works only because the guild took me in during the first minute.
    ask(me, "guild/donate");
    wait(MINUTE);
    EXPECT_EQ(ask(me, "guild/find", {{"id", guildId}})["level"], 2);
}

TEST_F(StandinCommunity, PagesEndBeforeToForPlayersAndAtItForGuildsAndColonies) {
    const Value range = {{"from", 0}, {"to", 1}};
    EXPECT_EQ(ask(me, "scores/list", range)["scores"].size(), 1);
    EXPECT_EQ(ask(me, "scores/guilds", range)["scores"].size(), 2);
    EXPECT_EQ(ask(me, "scores/colonies", range)["scores"].size(), 2);

    setBalance(you, 1e6, Resource::POINTS);
    EXPECT_EQ(ask(you, "scores/list", range)["pos"], 1);
    // Of 12 players, from 10 leaves indexes 10 and 11, so element 1 is the last player, in place
    // 12.
    const Value page = ask(me, "scores/list", {{"from", 10}, {"to", 16}});
    EXPECT_EQ(page["all"], 12);
    EXPECT_EQ(page["scores"][1]["userId"], me.id);
    EXPECT_EQ(page["pos"], ask(me, "player/details", {{"id", me.id}})["rank"]);
    EXPECT_EQ(ask(me, "scores/list", Value(range).set("filterColony", OTHER_COLONY))["all"], 3);
}

TEST_F(StandinCommunity, ChatReachesEveryFollowerOnceAndTheSenderToo) {
    const Value global = {{"chan", "global"}};
    send(me, Event::CHAT_SUBSCRIBE, global);
    send(you, Event::CHAT_SUBSCRIBE, global);
    // Subscribing twice must neither announce you again nor deliver messages to you twice.
    send(you, Event::CHAT_SUBSCRIBE, global);
    EXPECT_EQ(me.take(Event::CHAT_JOIN_CHANNEL).size(), 1);

    const Value link = {{"id", 3}, {"locationId", HOME}};
    const std::string longLine(5000, 'x');
    send(you, Event::CHAT_MESSAGE, Value(global).set("msg", longLine).set("params", link));
    const std::vector<Value> heard = me.take(Event::CHAT_MESSAGE);
    EXPECT_EQ(heard.at(0)["msg"], longLine);
    EXPECT_EQ(heard.at(0)["params"], link);
    // Compares whole lists, so an extra copy for the sender would show.
    EXPECT_EQ(you.take(Event::CHAT_MESSAGE), heard);

    server.disconnect(you.connection);
    EXPECT_EQ(me.take(Event::CHAT_LEAVE_CHANNEL).at(0)["player"]["id"], you.id);
}

TEST_F(StandinCommunity, PrivateAndGuildChatsAreClosedToOthers) {
    Visitor& spy = join();
    const std::string ours = fmt::format("private_{}_{}", me.id, you.id);
    for (const std::string& name : {ours, fmt::format("guild-{}", foundGuild(me))}) {
        send(me, Event::CHAT_SUBSCRIBE, {{"chan", name}});
        // Drops what arrived earlier. From here the spy must receive nothing at all, not even
        // after me tries to add it.
        spy.frames.clear();
        send(spy, Event::CHAT_SUBSCRIBE, {{"chan", name}});
        send(spy, Event::CHAT_MESSAGE, {{"chan", name}, {"msg", "psst"}});
        send(me, Event::CHAT_ADD_SUBSCRIBER, {{"chan", name}, {"playerId", spy.id}});
        send(me, Event::CHAT_ADD_SUBSCRIBER, {{"chan", name}, {"playerId", you.id}});
        send(me, Event::CHAT_MESSAGE, {{"chan", name}, {"msg", "hello"}});
        EXPECT_TRUE(spy.frames.empty()) << name;
        EXPECT_EQ(me.take(Event::CHAT_MESSAGE).size(), 1) << name;
    }
    // Only the private chat invites you, because you never joined the guild.
    EXPECT_EQ(you.take(Event::CHAT_CHANNEL_INVITATION), (std::vector<Value>{{{"chan", ours}}}));
    send(you, Event::CHAT_SUBSCRIBE, {{"chan", ours}});
    const Value opened = you.take(Event::CHAT_SUBSCRIBE).at(0);
    // The message was sent before you subscribed, so it has to come from the stored history and
    // count as unread.
    EXPECT_EQ(opened["history"][0]["msg"], "hello");
    EXPECT_EQ(opened["hasRead"], false);
}

} // namespace
} // namespace quellan::standin
