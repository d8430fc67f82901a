/*
 * Runs guilds from their founding until the last member leaves. Membership is kept in the player,
 * as guild id and rank, while the guild keeps its invitations, applications and donors. Every
 * change of membership goes through setMembership, which also pushes the player's record. The
 * handlers check rank and room with ownGuild, subordinate and requireRoom before they change
 * anything. A smaller Rank value is a higher rank, and the comparisons here rely on that.
 */
#include "standin/game/Guilds.h"

#include <algorithm>
#include <cstddef>
#include <iterator>
#include <utility>
#include <vector>

#include "standin/game/Investments.h"
#include "standin/game/Newsfeed.h"
#include "standin/game/Players.h"
#include "standin/game/Wallet.h"
#include "support/Text.h"

namespace quellan::standin::guilds {
namespace {

constexpr std::size_t EMBLEM_LAYERS = 3;

void tell(Realm& realm, const Guild& guild, News kind, std::vector<Value> vars) {
    newsfeed::sendToGuild(realm, guild.id, {.kind = kind, .vars = Value::array(std::move(vars))});
}

void setMembership(Realm& realm, Player& player, int guildId, Rank rank) {
    // The exchange gives back the old guild, so moved is true for joining and leaving but not for
    // a mere change of rank, which needs no review of the leaders. Both fields are set before the
    // push, so that the record shows them together.
    const bool moved = std::exchange(player.guildId, guildId) != guildId;
    player.guildRank = rank;
    players::pushRecord(realm, player);
    if (moved) {
        investments::reviewLeaders(realm);
    }
}

// Does not lower the present chair: promote does that beforehand, and in remove the old chair has
// already left.
void makeChair(Realm& realm, Player& member) {
    setMembership(realm, member, member.guildId, Rank::CHAIR);
    tell(realm, realm.guild(member.guildId), News::NEW_CHAIR, {member.id});
}

void remove(Realm& realm, Player& member, Guild& guild) {
    // The rank must be read now, because the next step overwrites it. That step in turn has to
    // come before membersOf, so that the leaving member is not among the rest.
    const bool wasChair = member.guildRank == Rank::CHAIR;
    setMembership(realm, member, 0, Rank::NONE);
    tell(realm, guild, News::LEFT_GUILD, {member.id});
    const std::vector<Player*> rest = realm.membersOf(guild.id);
    if (rest.empty()) {
        // The braces make a copy of the id, since the guild is the very entry that is erased.
        // After this the reference is dead, and callers must not use it.
        realm.guilds.erase(int{guild.id});
    } else if (wasChair) {
        // The smallest value is the highest rank, so a deputy goes before plain members; among
        // equals the first in the list becomes chair.
        makeChair(realm, *std::ranges::min(rest, {}, &Player::guildRank));
    }
}

Guild& ownGuild(Realm& realm, const Player& player, Rank needed = Rank::MEMBER) {
    require(player.guildId != 0, Error::GUILD_UNAUTHORIZED, "the player is in no guild");
    // Asking for DEPUTY lets the chair through as well, as the chair's value is smaller.
    require(player.guildRank <= needed, Error::GUILD_OWN_RANK_TOO_LOW, "the own rank is too low");
    return realm.guild(player.guildId);
}

Player& subordinate(Realm& realm, const Player& leader, const Params& params) {
    const Guild& guild = ownGuild(realm, leader, Rank::DEPUTY);
    Player& member = realm.player(params.number("playerId"));
    require(member.guildId == guild.id, Error::GUILD_UNAUTHORIZED, "the player is not in the guild");
    // The comparison is strict, so a deputy can act on members but not on another deputy, and
    // nobody on themselves.
    require(member.guildRank > leader.guildRank, Error::GUILD_TARGET_RANK_TO_HIGH, "the player's rank is too high");
    return member;
}

void requireRoom(Realm& realm, const Player& player, const Guild& guild) {
    // canJoin would refuse such a player too, but then the answer would be that the guild is full.
    require(player.guildId == 0, Error::GUILD_ALREADY_MEMBER, "the player is in a guild already");
    require(canJoin(realm, player, guild), Error::GUILD_LIMIT_REACHED, "the guild is full");
}

/// The guild with the texts and the emblem of the request.
Guild described(Guild guild, const Params& params) {
    const Params emblem(params["emblem"]);
    const std::vector<int> layers = emblem.numbers("layers");
    const std::vector<int> colors = emblem.numbers("colors");
    // The guild came in by value, so a refusal here leaves the stored one as it was. Fields that
    // the request does not cover, such as id, level and donors, pass through unchanged.
    require(layers.size() == EMBLEM_LAYERS && colors.size() == EMBLEM_LAYERS, Error::WRONG_PARAMS,
            "an emblem has three layers");
    guild.emblem = {{"layers", Value::arrayOf(layers)}, {"colors", Value::arrayOf(colors)}};
    guild.description = params.optionalText("desc");
    guild.motto = params.optionalText("motto");
    return guild;
}

Value find(Realm& realm, Player&, const Params& params) {
    return record(realm, realm.guild(params.number("id")));
}

Value infos(Realm& realm, Player&, const Params& params) {
    Value list = Value::array();
    for (const int id : params.numbers("ids")) {
        // Unknown ids are skipped instead of failing the whole request, so the answer can be
        // shorter than the question.
        if (realm.guilds.contains(id)) {
            list.push(record(realm, realm.guild(id)));
        }
    }
    return list;
}

Value create(Realm& realm, Player& player, const Params& params) {
    const Guild guild = described({.name = params.text("name")}, params);
    require(player.guildId == 0, Error::GUILD_ALREADY_MEMBER, "the player is in a guild already");
    for (const auto& [id, other] : realm.guilds) {
        // Case does not count, so "Rail" and "RAIL" are the same name.
        require(toLowerCase(other.name) != toLowerCase(guild.name), Error::ENTITY_ALREADY_EXISTS, "the name is taken");
    }
    return record(realm, found(realm, player, guild));
}

Value edit(Realm& realm, Player& player, const Params& params) {
    Guild& guild = ownGuild(realm, player, Rank::DEPUTY);
    guild = described(guild, params);
    return record(realm, guild);
}

Value donate(Realm& realm, Player& player, const Params&) {
    Guild& guild = ownGuild(realm, player);
    // A player can give once per guild level; bookDonation empties the list when the level rises,
    // and that opens the next round.
    require(!guild.donors.contains(player.id), Error::NOT_ALLOWED, "the player has donated for this level");
    // The amount depends on the level, so it is charged before bookDonation, which may raise that
    // level.
    wallet::charge(realm, player, Resource::MONEY, realm.tables.curve("guild", "guildAmountFactors", guild.level));
    bookDonation(realm, guild, player);
    return record(realm, guild);
}

Value leave(Realm& realm, Player& player, const Params&) {
    remove(realm, player, ownGuild(realm, player));
    return true;
}

Value promote(Realm& realm, Player& player, const Params& params) {
    Player& member = subordinate(realm, player, params);
    if (member.guildRank == Rank::DEPUTY) {
        // Only the chair outranks a deputy, so the player here is the chair, and the two change
        // places. The old chair steps down first, so there are never two.
        setMembership(realm, player, player.guildId, Rank::DEPUTY);
        makeChair(realm, member);
    } else {
        setMembership(realm, member, member.guildId, Rank::DEPUTY);
    }
    return record(realm, realm.guild(player.guildId));
}

Value demote(Realm& realm, Player& player, const Params& params) {
    Player& member = subordinate(realm, player, params);
    if (member.guildRank == Rank::MEMBER) {
        // Demoting a plain member means removal. The leader stays behind, so the guild cannot
        // become empty and the record below still finds it.
        remove(realm, member, realm.guild(player.guildId));
    } else {
        setMembership(realm, member, member.guildId, Rank::MEMBER);
    }
    return record(realm, realm.guild(player.guildId));
}

Value invite(Realm& realm, Player& player, const Params& params) {
    Guild& guild = ownGuild(realm, player, Rank::DEPUTY);
    const Player& guest = realm.player(params.number("playerId"));
    requireRoom(realm, guest, guild);
    // The insertion tests and books in one step, so the check for room has to come before it;
    // otherwise a refused guest would stay on the list.
    require(guild.invited.insert(guest.id).second, Error::GUILD_ALREADY_INVITED, "the player is invited already");
    tell(realm, guild, News::INVITED, {player.id, guest.id});
    newsfeed::send(realm, guest.id,
                   {.kind = News::GUILD_INVITATION, .from = player.id, .vars = Value::array({player.id, guild.id})});
    return true;
}

Value acceptInvitation(Realm& realm, Player& player, const Params& params) {
    Guild& guild = realm.guild(params.number("guildId"));
    // Room is checked again, because since the invitation the guild may have filled up or the
    // player may have joined another.
    requireRoom(realm, player, guild);
    require(guild.invited.contains(player.id), Error::GUILD_UNAUTHORIZED, "the player is not invited");
    join(realm, player, guild, News::INVITATION_ACCEPTED);
    return true;
}

Value apply(Realm& realm, Player& player, const Params& params) {
    Guild& guild = realm.guild(params.number("guildId"));
    requireRoom(realm, player, guild);
    require(guild.applicants.insert(player.id).second, Error::GUILD_ALREADY_APPLIED, "the player has applied already");
    tell(realm, guild, News::APPLIED, {player.id});
    return true;
}

Value acceptApplicant(Realm& realm, Player& player, const Params& params) {
    Guild& guild = ownGuild(realm, player, Rank::DEPUTY);
    Player& applicant = realm.player(params.number("playerId"));
    requireRoom(realm, applicant, guild);
    require(guild.applicants.contains(applicant.id), Error::ENTITY_NOT_FOUND, "the player has not applied");
    join(realm, applicant, guild, News::APPLICATION_ACCEPTED);
    return true;
}

} // namespace

Guild& found(Realm& realm, Player& founder, Guild guild) {
    // The id is also kept outside the guild, which is moved away in the next line.
    const int id = guild.id = realm.newId();
    realm.guilds[id] = std::move(guild);
    // The guild is stored before its founder becomes a member, so it can already be found when the
    // player's record is pushed.
    setMembership(realm, founder, id, Rank::CHAIR);
    return realm.guild(id);
}

// The player is not yet counted, so the size must be below the cap: with a cap of 20, a guild of
// 19 still takes one.
bool canJoin(Realm& realm, const Player& player, const Guild& guild) {
    return player.guildId == 0 &&
           std::ssize(realm.membersOf(guild.id)) < realm.tables.setting("guild", "guildMemberCap");
}

void join(Realm& realm, Player& player, Guild& guild, News news) {
    // Both lists are cleared, whichever way the player came in. Entries in other guilds remain,
    // but requireRoom refuses them while the player has a guild.
    guild.applicants.erase(player.id);
    guild.invited.erase(player.id);
    setMembership(realm, player, guild.id, Rank::MEMBER);
    tell(realm, guild, news, {player.id});
}

void bookDonation(Realm& realm, Guild& guild, const Player& donor) {
    guild.donors.insert(donor.id);
    // The number needed depends on the level: if it is 5, the fifth donor completes the level and
    // the count starts again from none.
    if (std::ssize(guild.donors) >= realm.tables.curve("guild", "guildNumberFactors", guild.level)) {
        guild.donors.clear();
        // The level rises while the news is put together, so the news carries the new level, and
        // the records pushed below are made after the rise.
        tell(realm, guild, News::GUILD_LEVELUP, {++guild.level});
        for (Player* member : realm.membersOf(guild.id)) {
            players::pushRecord(realm, *member);
        }
    }
}

Value record(Realm& realm, const Guild& guild) {
    Value members = Value::array();
    double points = 0;
    int homeColony = 0;
    for (const Player* member : realm.membersOf(guild.id)) {
        const double score = member->amount(Resource::POINTS);
        members.push(
            {{"id", member->id}, {"rank", member->guildRank}, {"score", score}, {"collected", member->collected}});
        points += score;
        // The guild's home is that of its chair, and it stays 0 if no member holds that rank. Like
        // the points, it is worked out anew for each record and not stored.
        homeColony = member->guildRank == Rank::CHAIR ? member->homeColony : homeColony;
    }
    return {{"id", guild.id},
            {"name", guild.name},
            {"desc", guild.description},
            {"motto", guild.motto},
            {"emblem", guild.emblem},
            {"level", guild.level},
            {"points", points},
            {"homeColony", homeColony},
            {"members", members},
            {"donations", Value::arrayOf(guild.donors)}};
}

void addRoutes(Routes& routes) {
    routes.add("guild/find", find);
    routes.add("guild/infos", infos);
    routes.add("guild/create", create);
    routes.add("guild/edit", edit);
    routes.add("guild/donate", donate);
    routes.add("guild/leave", leave);
    routes.add("guild/promote", promote);
    routes.add("guild/demote", demote);
    routes.add("guild/invite", invite);
    routes.add("guild/invite/accept", acceptInvitation);
    routes.add("guild/apply", apply);
    routes.add("guild/confirm", acceptApplicant);
}

} // namespace quellan::standin::guilds
