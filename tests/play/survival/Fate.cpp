#include "play/survival/Fate.h"

#include <fmt/core.h>

#include <algorithm>
#include <stdexcept>
#include <string>
#include <vector>

#include "standin/game/Realm.h"

namespace quellan::test {
namespace {

constexpr int LATEST_ERA_PLAYED = 5;

} // namespace

void Fate::makeRich() {
    mServer.setResource(PlayerResourceType::MONEY, 5e7);
    mServer.setResource(PlayerResourceType::MTX, 1e5);
    mServer.setResource(PlayerResourceType::RESEARCH, 200);
    // May give fewer than eight, since a drawn item without a chance is passed over and not
    // replaced. A refusal here goes to the caller, because the catch is in strikeAtOnce.
    for (int i = 0; i < 8; ++i) {
        giveItem();
    }
    for (int left = mDice.below(3); left > 0; --left) {
        mServer.setCondition(mServer.addTransporter(), mDice.between(0, 1));
    }
    if (mDice.chance(0.3)) {
        mServer.researchAll();
    }
    if (mDice.chance(0.7)) {
        mServer.givePlus();
    }
}

void Fate::strike() {
    if (mDice.chance(0.1)) {
        mJournal.note("time passes on the server");
        mServer.skip(mDice.below(1800));
    } else {
        strikeAtOnce();
    }
}

void Fate::strikeAtOnce() {
    try {
        // A tenth of the rolls advance the round, a tenth draw an item, a twentieth announce a
        // storm, and the other three quarters bring a neighbour.
        const double roll = mDice.between(0, 1);
        if (roll < 0.1) {
            advanceRound();
        } else if (roll < 0.2) {
            giveItem();
        } else if (roll < 0.25) {
            mServer.announce("Dust storms are coming.");
        } else {
            beApproached();
        }
    } catch (const std::runtime_error& refusal) {
        mJournal.note(refusal.what()); // The rules are the stand-in's: a full inventory, a second request.
    }
}

void Fate::giveItem() {
    const auto& [id, item] = mDice.oneOf(mServer.realm().tables.items());
    if (item.chance > 0) {
        mJournal.note(fmt::format("item {} is given", id));
        mServer.giveItem(id);
    }
}

void Fate::advanceRound() {
    mJournal.note("the round advances");
    const standin::Realm& realm = mServer.realm();
    // Era 4 becomes 5; at 5 the next call starts the endgame, and once the stage is no longer
    // Eras, another ends the round.
    if (realm.era < LATEST_ERA_PLAYED) {
        mServer.setEra(realm.era + 1);
    } else if (realm.stage == standin::Stage::Eras) {
        mServer.startEndgame();
    } else {
        mServer.endRound();
    }
}

void Fate::beApproached() {
    const int me = mServer.playerId();
    const std::vector<int> neighbours = mServer.neighbourIds();
    const int other = mDice.oneOf(neighbours);
    // The smaller id comes first whoever speaks, so players 7 and 3 share private_3_7.
    const std::string privateChat = fmt::format("private_{}_{}", std::min(me, other), std::max(me, other));
    // Rolls 6 and 7 both reach the default, so a guild invitation is twice as likely as any other
    // approach.
    const int approach = mDice.below(8);
    mJournal.note(fmt::format("approach {} by player {}", approach, other));
    switch (approach) {
        case 0:
            return mServer.chatAs(other, "global", "Hello, all");
        case 1:
            mServer.chatAs(other, privateChat, "Hello, you");
            return mServer.sendAs(other, SocketEvent::CHAT_ADD_SUBSCRIBER, {{"chan", privateChat}, {"playerId", me}});
        case 2:
            mServer.callAs(other, "message/write", {{"to", me}, {"text", "A letter"}});
            break;
        case 3:
            mServer.callAs(other, mDice.chance(0.7) ? "friends/request" : "friends/unfriend", {{"playerId", me}});
            break;
        case 4:
            mServer.callAs(other, "guild/apply", {{"guildId", mServer.realm().player(me).guildId}});
            break;
        case 5:
            mServer.callAs(other, mDice.chance(0.5) ? "guild/promote" : "guild/demote", {{"playerId", me}});
            break;
        default:
            mServer.callAs(other, "guild/invite", {{"playerId", me}});
    }
}

} // namespace quellan::test
