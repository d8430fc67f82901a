/*
 * Plays one random move after another against the running game, without waiting for answers. Every
 * choice comes from the shared dice, so a seed leads through the same choices as long as the game
 * behaves the same. A move that spends or destroys something first announces its paths to the
 * counting link and only then calls the model, since the link judges a request when it is sent.
 * Moves that find nothing to work on do nothing or turn to another move.
 */
#include "play/agreement/HastyPlayer.h"

#include <fmt/core.h>

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

#include "game/chat/ChatManager.h"
#include "game/data/TransporterReplacement.h"
#include "game/data/TransporterView.h"
#include "game/guild/GuildManager.h"
#include "game/habitat/HabitatManager.h"
#include "game/manager/ContainerManager.h"
#include "game/manager/FriendManager.h"
#include "game/manager/TransporterManager.h"
#include "game/plugins/InventoryManager.h"
#include "game/profile/ProfileManager.h"
#include "game/research/ResearchManager.h"
#include "game/schedule/ScheduleManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/world/data/TrackManager.h"
#include "harness/app/Home.h"
#include "standin/game/Realm.h"

namespace quellan::test {
namespace {

/// So few that one is met again.
constexpr std::size_t ACQUAINTANCES = 4;

ProfileManager& profile() {
    return ProfileManager::instance();
}

} // namespace

// Picks one move by weight, plays it at least once, and then lets the game run on.
void HastyPlayer::act() {
    struct Move {
        double weight;
        void (HastyPlayer::*play)();
    };
    // The weights are relative and add up to 87, so tapButton comes up in 25 of 87 draws, about 29
    // percent. A draw in the middle starts at 43.5; taking off 8, 25, 6 and 3 leaves 1.5, and the
    // next 8 brings it below zero, which selects workWithTransporter.
    static constexpr Move MOVES[] = {
        {8, &HastyPlayer::openScreen},
        {25, &HastyPlayer::tapButton},
        {6, &HastyPlayer::answerQuestion},
        {3, &HastyPlayer::closeScreens},
        {8, &HastyPlayer::workWithTransporter},
        {3, &HastyPlayer::moveTransporterPlugin},
        {4, &HastyPlayer::movePlayerPlugin},
        {2, &HastyPlayer::recyclePlugin},
        {2, &HastyPlayer::buyTransporter},
        {1, &HastyPlayer::replaceTransporter},
        {2, &HastyPlayer::editRoute},
        {3, &HastyPlayer::tradeLicences},
        {5, &HastyPlayer::build},
        {2, &HastyPlayer::research},
        {2, &HastyPlayer::connect},
        {3, &HastyPlayer::callOnPlayer},
        {3, &HastyPlayer::workInGuild},
        {1, &HastyPlayer::solveTutorial},
        {1, &HastyPlayer::changeSettings},
        {1, &HastyPlayer::chat},
        {2, &HastyPlayer::invest},
    };
    const Move& move = *mDice.weighted(MOVES);
    // The same move is repeated, not a new one drawn: a second time in one of 4 cases, a third in
    // one of 16.
    do {
        (this->*move.play)();
    } while (mDice.chance(0.25)); // Before anything has been answered.
    pause();
}

// One frame always runs; in 60 percent of cases the clock also jumps by less than
// LONGEST_PAUSE_MS. In the others the next move follows almost at once, while requests may still
// be under way.
void HastyPlayer::pause() {
    mGame.frame();
    if (mDice.chance(0.6)) {
        mGame.skipAhead(mDice.below(LONGEST_PAUSE_MS));
    }
}

// Grants one sending for each path in the list. It has to come before the call that sends, or the
// link would record a fault. What is not used lapses in the link after its longest wait.
void HastyPlayer::allow(const std::vector<std::string>& paths) {
    for (const std::string& path : paths) {
        mServer.allow(path);
    }
}

// Null when the fleet is empty, so callers have to check it.
Transporter* HastyPlayer::anyTransporter() {
    const auto& fleet = ownFleet().transporters();
    return fleet.empty() ? nullptr : fleet[mDice.below(fleet.size())];
}

GoodType HastyPlayer::anyGood() {
    return mDice.chance(0.5) ? GoodType::FOOD : GoodType::SALTS;
}

// Takes every other player who is not a neighbour, but neighbours only while fewer than
// ACQUAINTANCES players are collected. Of six neighbours and nobody else, the first four are
// eligible. The realm must hold at least one other player, since the dice cannot choose from an
// empty list.
int HastyPlayer::anyNeighbour() {
    std::vector<int> others;
    for (const auto& [id, player] : mServer.realm().players) {
        if (id != mServer.playerId() && (!player.isNeighbour || others.size() < ACQUAINTANCES)) {
            others.push_back(id);
        }
    }
    return mDice.oneOf(others);
}

// Gives the slot of a random item as the client sees it, or 0 when the list is empty.
int HastyPlayer::anySlot() {
    const auto& items = InventoryManager::instance().itemList();
    return items.empty() ? 0 : InventoryManager::instance().getItemSlot(mDice.oneOf(items));
}

void HastyPlayer::workWithTransporter() {
    Transporter* transporter = anyTransporter();
    if (!transporter) {
        return buyTransporter();
    }
    // The numbers 4 and 5 both end in the default case, so sending is twice as likely as any other
    // work, 2 in 6. Renaming and sending are played without an allowance.
    const int work = mDice.below(6);
    mJournal.note(fmt::format("work {} with transporter {}", work, transporter->id()));
    switch (work) {
        case 0:
            allow({"transporter/boost"});
            return transporter->toggleBoost();
        case 1:
            allow({"transporter/repair"});
            return transporter->repair();
        case 2:
            return transporter->rename(fmt::format("Hauler {}", mDice.below(100)));
        case 3:
            allow({"player/sell/transporter"});
            return transporter->sell();
        default: {
            const GoodType good = anyGood();
            return transporter->send(homeFactory(good).id(), HOME, good);
        }
    }
}

void HastyPlayer::moveTransporterPlugin() {
    Transporter* transporter = anyTransporter();
    // Slots are only named while the inventory is current, because the link compares the item seen
    // there with the one the realm holds.
    if (!transporter || !InventoryManager::instance().isCurrent()) {
        return;
    }
    // With items at hand, one is put in with a chance of 60 percent. Otherwise a plugin is taken
    // out, provided the transporter has no free slot; if it has one, the move does nothing.
    if (!InventoryManager::instance().itemList().empty() && mDice.chance(0.6)) {
        const int slot = anySlot();
        mJournal.note(fmt::format("puts the plugin of slot {} into transporter {}", slot, transporter->id()));
        allow({"transporter/item"});
        transporter->useItem(slot);
    } else if (!transporter->hasFreeSlot()) {
        mJournal.note(fmt::format("takes the plugin out of transporter {}", transporter->id()));
        allow({"transporter/item/unequip"});
        transporter->removeItem();
    }
}

void HastyPlayer::movePlayerPlugin() {
    InventoryManager& inventory = InventoryManager::instance();
    if (!inventory.isCurrent()) {
        return;
    }
    // The target is an index into the player's own slots, so there must be at least one. A value
    // above 0 there means that something is equipped, and only then is there anything to take off.
    const int target = mDice.below(profile().slots().size());
    if (inventory.hasPlayerItems() && mDice.chance(0.6)) {
        const int slot = inventory.getItemSlot(mDice.oneOf(inventory.playerItemList()));
        mJournal.note(fmt::format("equips the plugin of slot {} at {}", slot, target));
        allow({"player/item/equip"});
        profile().useItem(slot, target);
    } else if (profile().slots()[target] > 0) {
        mJournal.note(fmt::format("takes off the plugin at {}", target));
        allow({"player/item/unequip"});
        profile().removeItem(target);
    }
}

void HastyPlayer::recyclePlugin() {
    InventoryManager& inventory = InventoryManager::instance();
    // As with the other plugin moves, an inventory that is not current is left alone, so that the
    // slot still means the item that was picked.
    if (inventory.isCurrent() && inventory.hasTransporterItems()) {
        const int slot = anySlot();
        mJournal.note(fmt::format("recycles the plugin of slot {}", slot));
        allow({"player/item/destroy"});
        inventory.deleteItem(slot);
    }
}

void HastyPlayer::buyTransporter() {
    mJournal.note("buys a transporter");
    allow({"player/buy/transporter"});
    TransporterManager::instance().buy(1, HOME);
}

void HastyPlayer::replaceTransporter() {
    TransporterReplacement& replacement = TransporterReplacement::instance();
    Transporter* transporter = anyTransporter();
    // One replacement runs through several requests, and each path gets a single allowance for it.
    // A second one is therefore not started while the first is running.
    if (transporter && !replacement.running()) {
        mJournal.note(fmt::format("replaces transporter {}", transporter->id()));
        allow({"player/sell/transporter", "player/buy/transporter", "transporter/item", "transporter/boost"});
        replacement.start(*transporter, 1, HOME);
    }
}

void HastyPlayer::editRoute() {
    ScheduleManager& editor = ScheduleManager::instance();
    // An editor left active by an earlier call is used again as it is, whichever transporter it
    // belongs to. Only a new one is started and given up to twice the usual pause.
    if (!editor.active()) {
        if (const Transporter* transporter = anyTransporter()) {
            mJournal.note(fmt::format("edits the route of transporter {}", transporter->id()));
            editor.start(transporter->id());
            mGame.skipAhead(mDice.below(2 * LONGEST_PAUSE_MS));
        }
    }
    // Asked again because start may not have made the editor active by now. The old stops are
    // deleted first, so the route becomes one loading at the factory and one unloading at home.
    if (editor.active()) {
        const GoodType good = anyGood();
        editor.deleteAll();
        editor.load(homeFactory(good).id(), good);
        editor.unload(HOME);
    }
}

void HastyPlayer::tradeLicences() {
    // The order covers 1 to 4 licences of one good. Its single allowance is for the whole order,
    // so 3 licences must still go out as one request.
    const std::vector<ContainerOrder> order = {{anyGood(), 1 + mDice.below(4)}};
    const bool buys = mDice.chance(0.7);
    mJournal.note(fmt::format("{} {} licences", buys ? "buys" : "sells", order.front().number));
    allow({buys ? "player/buy/container" : "player/sell/container"});
    buys ? ContainerManager::instance().buyContainer(order) : ContainerManager::instance().sellContainer(order);
}

// Chooses the work by the state of the building: under construction, not built yet, producing, or
// simply finished. Branches that return are done with the call; the others go on to the
// confirmation at the end.
void HastyPlayer::build() {
    const auto& buildings = HabitatManager::instance().ownView().getBuildings();
    HabitatBuilding& building = *mDice.oneOf(buildings);
    mJournal.note(fmt::format("works at the {}", building.typeName()));
    if (building.underConstruction()) {
        if (mDice.chance(0.4)) {
            allow({"building/upgrade/cancel"});
            return building.cancel();
        }
        allow({"building/upgrade/quicken"});
        building.finishInstant();
    } else if (building.level() == 0) {
        // Looks for the lowest free site, counting from 1: with 1, 2 and 4 taken it stops at 3.
        // The site must be set before upgrade, which here counts as building/create.
        int site = 1;
        while (std::ranges::count(buildings, site, &HabitatBuilding::hotspotId) > 0) {
            ++site;
        }
        building.setHotspotId(site);
        allow({"building/create"});
        return building.upgrade();
    } else if (building.producer() && mDice.chance(0.7)) {
        // A finished producer gets here in 70 percent of cases. Three tenths of those, 21 percent
        // in all, change the interval; the rest collect what is ready or pay to finish it at once.
        if (mDice.chance(0.3)) {
            allow({"building/production/change"});
            return building.changeIntervall(mDice.oneOf(building.productionList()).id);
        }
        if (building.readyForCollect()) {
            allow({"building/production/collect"});
            return building.collect();
        }
        allow({"building/production/finish"});
        building.collectInstant();
    } else if (building.destroyable() && mDice.chance(0.2)) {
        allow({"building/destroy"});
        building.destroy();
    } else {
        allow({"building/upgrade"});
        return building.upgrade();
    }
    // Finishing, collecting at once and destroying may ask the player first. After half a second
    // the question is confirmed if it is there; the allowance given above covers the request that
    // follows.
    mGame.skipAhead(500);
    tap("uiBtOk");
}

void HastyPlayer::research() {
    std::vector<int> open;
    for (const Ref<Tech>& tech : ResearchManager::instance().ownView()->techs()) {
        // Only what can be started now is a candidate: researchable, not yet researched, and still
        // in phase 0.
        if (tech->researchable() && !tech->researched() && tech->phase() == 0) {
            open.push_back(tech->id());
        }
    }
    if (!open.empty()) {
        const int id = mDice.oneOf(open);
        mJournal.note(fmt::format("researches tech {}", id));
        allow({"player/research"});
        ResearchManager::instance().ownView()->research(id);
    }
}

void HastyPlayer::connect() {
    TrackManager& tracks = TrackManager::instance();
    std::vector<int> open;
    for (const int id : tracks.availableLocations()) {
        // Leaves out locations that the player owns or has already ordered, so that none is bought
        // a second time on purpose.
        if (!tracks.isUserLocation(id) && !tracks.isOrdered(id)) {
            open.push_back(id);
        }
    }
    if (!open.empty()) {
        const int id = mDice.oneOf(open);
        mJournal.note(fmt::format("connects location {}", id));
        allow({"player/buy/location"});
        tracks.buyLocation(id);
    }
}

void HastyPlayer::callOnPlayer() {
    FriendManager& friends = FriendManager::instance();
    const int other = anyNeighbour();
    mJournal.note(fmt::format("calls on player {}", other));
    // The realm is asked here, not the client, whether the other player already lists this one as
    // a friend. Such a player is mostly confirmed, without an allowance; the branches below go by
    // the client's own friend list instead.
    if (mServer.realm().player(other).friends.contains(mServer.playerId()) && mDice.chance(0.8)) {
        friends.confirm(other);
    } else if (friends.getFriends().contains(other)) {
        allow({"friends/unfriend"});
        friends.removePlayer(other);
    } else {
        allow({"friends/request"});
        friends.invitePlayer(other);
    }
}

void HastyPlayer::workInGuild() {
    GuildManager& guild = GuildManager::instance();
    if (!guild.hasGuild()) {
        return foundGuild();
    }
    // Numbers 0 to 2 donate, change the message and invite. With fewer than two members, 3 to 5
    // invite as well. Otherwise 3 leaves the guild in one of 5 cases, 1 in 30 overall, and
    // whatever remains promotes or demotes a member.
    const int work = mDice.below(6);
    mJournal.note(fmt::format("work {} in the guild", work));
    if (work == 0) {
        allow({"guild/donate"});
        guild.donate();
    } else if (work == 1) {
        guild.saveMOTD(fmt::format("Haul {}", mDice.below(100)));
    } else if (work == 2 || guild.members().size() < 2) {
        allow({"guild/invite"});
        guild.invitePlayer(anyNeighbour());
    } else if (work == 3 && mDice.chance(0.2)) {
        allow({"guild/leave"});
        guild.leave();
    } else {
        const int member = mDice.oneOf(guild.members()).id;
        const bool raises = mDice.chance(0.6);
        allow({raises ? "guild/promote" : "guild/demote"});
        raises ? guild.promote(member) : guild.demote(member);
    }
}

void HastyPlayer::solveTutorial() {
    // Any tutorial may be drawn, whatever its order and whether or not it has been solved before.
    const Tutorial id{mDice.oneOf(enumRows<Tutorial>()).value};
    mJournal.note(fmt::format("solves {}", enumName(id)));
    TutorialManager::instance().solve(id);
}

void HastyPlayer::chat() {
    mJournal.note("chats");
    ChatManager::instance().globalChannel().send(fmt::format("Hello {}", mDice.below(100)));
}

void HastyPlayer::changeSettings() {
    mJournal.note("changes the settings");
    // Both values are set before the one save, so that they are saved together.
    profile().setSetting(ProfileSettings::NO_MTX_POPUP, mDice.chance(0.8));
    profile().setSetting(ProfileSettings::TRANSPORTER_LIST_SORT_IDX, mDice.below(4));
    profile().saveSettings();
}

} // namespace quellan::test
