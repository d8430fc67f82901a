// However late answers are, and whichever are lost, the client ends up with what the server has, and pays once.

#include <fmt/core.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdint>
#include <exception>
#include <iterator>
#include <string>
#include <utility>
#include <vector>

#include "enums/BuildingType.h"
#include "harness/app/Game.h"
#include "play/agreement/Comparison.h"
#include "play/agreement/CountingLink.h"
#include "play/agreement/HastyPlayer.h"
#include "play/survival/Environment.h"
#include "play/survival/Fate.h"
#include "standin/game/Realm.h"
#include "support/Text.h"
#include "system/utils/Utils.h"

namespace quellan::test {
namespace {

constexpr int SHORT_RUN = 4;
constexpr int NEIGHBOURS = 6;
constexpr int STRETCHES_IN_A_ROUND = 3;
constexpr int ACTIONS_IN_A_STRETCH = 20;
// With 20 actions in a stretch this gives one stroke of fate per stretch on average, and three in
// a full round.
constexpr double FATE_PER_ACTION = 0.05;
constexpr int LONGEST_LATENCY_MS = 2500;
constexpr double MOST_LOSSES = 0.1;
/// Longer than the client waits for its last answers, with all that it then fetches.
constexpr std::uint32_t REST_MS = 45'000;
constexpr std::uint32_t FRAME_AT_REST_MS = 250;

// Plays seeded rounds of hasty play over a bad line, and compares client and server whenever the
// line has been calm for a while.
class Agreement : public testing::Test {
protected:
    // The one seed feeds the dice, the client's random numbers and the server, so that it names
    // the whole round. The round ends at the first disagreement, as later stretches would only
    // build on it.
    void playRound(int seed) {
        Dice dice(seed);
        Utils::seedRandom(seed);
        Spoiler spoiler(dice);
        const double speeds[] = {1, 10, 30};
        CountingLink server(
            {.seed = static_cast<std::uint32_t>(seed), .neighbours = NEIGHBOURS, .speed = dice.oneOf(speeds)}, dice,
            spoiler, mJournal);
        Game game(server, {});
        game.createGuest();
        Fate fate(server, dice, mJournal);
        fate.makeRich();
        // Needs the guest's id, so it follows createGuest; it comes before playToMap, so that the
        // client finds all this when it loads the map.
        settleIn(server, dice);
        game.playToMap();

        HastyPlayer player(game, server, dice, mJournal);
        for (int stretch = 0; stretch < STRETCHES_IN_A_ROUND; ++stretch) {
            // Drawn anew for each stretch: up to a tenth is lost, and lateness stays below 2500
            // ms.
            server.setTemper({.losses = dice.between(0, MOST_LOSSES), .lateness = dice.below(LONGEST_LATENCY_MS)});
            for (int i = 0; i < ACTIONS_IN_A_STRETCH; ++i) {
                server.stir();
                if (dice.chance(FATE_PER_ACTION)) {
                    fate.strikeAtOnce();
                }
                player.act();
            }
            // Calm has to come before the rest, or answers could still be lost while the client
            // catches up. The rest is 45,000 ms in frames of 250 ms, which makes 180 frames.
            server.calmDown();
            mJournal.note("all is calm");
            game.skipAhead(REST_MS, FRAME_AT_REST_MS);
            if (!agrees(server, game, player)) {
                return;
            }
        }
    }

    /// All have old transporters, plugins to wear and a second colony; some have room in the bank, a guild with
    /// members of every rank, or a habitat.
    static void settleIn(StandinLink& server, Dice& dice) {
        const int me = server.playerId();
        server.realm().player(me).network.insert({2, 101, 102});
        for (auto& [id, transporter] : server.realm().transporters) {
            transporter.condition = 0.7;
        }
        for (const auto& [id, item] : server.realm().tables.items()) {
            if (item.type == standin::ItemType::PLAYER) {
                server.giveItem(id);
            }
        }
        if (dice.chance(0.5)) {
            server.setResource(PlayerResourceType::MONEY, 40'000);
        }
        std::vector<int> others;
        for (const char* name : {"Adele", "Boris", "Cleopatra"}) {
            others.push_back(server.addPlayer(name));
        }
        // The player founds the guild and is its master. Adele is promoted after joining, while
        // Boris and Cleopatra stay plain members.
        if (dice.chance(0.6)) {
            const Value emblem = {{"layers", Value::array({0, 1, 2})}, {"colors", Value::array({1, 2, 3})}};
            const Value guild =
                server.callAs(me, "guild/create", {{"name", "Haulers"}, {"desc", "-"}, {"emblem", emblem}});
            for (const int other : others) {
                server.callAs(me, "guild/invite", {{"playerId", other}});
                server.callAs(other, "guild/invite/accept", {{"guildId", guild["id"]}});
            }
            server.callAs(me, "guild/promote", {{"playerId", others.front()}});
        }
        if (dice.chance(0.6)) {
            constexpr std::pair<BuildingType, int> SITES[] = {{BuildingType::CONSTRUCTIONYARD, 6},
                                                              {BuildingType::REFINERY, 7}};
            // The clock moves on by 3600 after each order, so the refinery is ordered that much
            // later than the yard.
            for (const auto& [type, site] : SITES) {
                server.callAs(me, "building/create", {{"buildingType", type}, {"hotspot", site}});
                server.skip(3600);
            }
        }
    }

    // Collects differences in the data, buttons left locked and faults that the server noted
    // itself, and reports them together in one failure with the last steps. Returns true if there
    // are none.
    bool agrees(CountingLink& server, Game& game, HastyPlayer& player) {
        // Whatever has fallen due by now is told, without more coming.
        for (int i = 0; i < 5; ++i) {
            server.realm();
            server.settle();
            game.frame(0);
        }
        std::vector<std::string> faults = differencesFrom(server);
        std::ranges::move(player.findLockedButtons(), std::back_inserter(faults));
        faults.insert(faults.end(), server.faults().begin(), server.faults().end());
        if (!faults.empty()) {
            ADD_FAILURE() << join(faults, "\n") << '\n' << mJournal.lastSteps();
        }
        return faults.empty();
    }

    // Belongs to the fixture and not to a round, so the steps can still be printed when an
    // exception has already torn down the game and the server.
    Journal mJournal;
};

TEST_F(Agreement, AfterHastyPlayOnABadLine) {
    // By default seeds 1 to 4 are played. QUELLAN_SEED=7 with QUELLAN_ROUNDS=1 replays seed 7
    // alone, and the trace below prints that pair for a failing round.
    const int rounds = fromEnvironment("QUELLAN_ROUNDS", SHORT_RUN);
    const int firstSeed = fromEnvironment("QUELLAN_SEED", 1);
    for (int seed = firstSeed; seed < firstSeed + rounds; ++seed) {
        SCOPED_TRACE(fmt::format("QUELLAN_SEED={} QUELLAN_ROUNDS=1", seed));
        mJournal.note(fmt::format("seed {}", seed));
        // An exception ends its own round as a failure, and the next seed is still played.
        try {
            playRound(seed);
        } catch (const std::exception& error) {
            ADD_FAILURE() << error.what() << '\n' << mJournal.lastSteps();
        }
    }
    fmt::print("{} rounds; {}\n", rounds, mJournal.summary());
}

} // namespace
} // namespace quellan::test
