// However late answers are, and whichever are lost, the client ends up with what the server has, and pays once.

#include <fmt/core.h>
#include <gtest/gtest.h>

#include <cstdint>
#include <exception>
#include <string>
#include <vector>

#include "harness/app/Game.h"
#include "play/agreement/Comparison.h"
#include "play/agreement/HastyPlayer.h"
#include "play/agreement/Ledger.h"
#include "play/survival/Environment.h"
#include "play/survival/Fate.h"
#include "support/Text.h"
#include "system/utils/Utils.h"

namespace quellan::test {
namespace {

constexpr int SHORT_RUN = 8;
constexpr int STRETCHES_IN_A_ROUND = 3;
constexpr int ACTIONS_IN_A_STRETCH = 20;
constexpr double FATE_PER_ACTION = 0.05;
constexpr int LONGEST_LATENCY_MS = 2500;
constexpr double MOST_LOSSES = 0.1;
/// Longer than the last answers take, with all that is fetched because of them.
constexpr std::uint32_t REST_MS = 15'000;

class Agreement : public testing::Test {
protected:
    void playRound(int seed) {
        Dice dice(seed);
        Utils::seedRandom(seed);
        Spoiler spoiler(dice);
        CountingLink server({.seed = static_cast<std::uint32_t>(seed), .neighbours = 12}, dice, spoiler, mJournal);
        Game game(server, {});
        game.createGuest();
        Fate fate(server, dice, mJournal);
        fate.makeRich();
        game.playToMap();

        HastyPlayer player(game, server, dice, mJournal);
        for (int stretch = 0; stretch < STRETCHES_IN_A_ROUND; ++stretch) {
            server.setTemper({.losses = dice.between(0, MOST_LOSSES), .lateness = dice.below(LONGEST_LATENCY_MS)});
            for (int i = 0; i < ACTIONS_IN_A_STRETCH; ++i) {
                server.stir();
                if (dice.chance(FATE_PER_ACTION)) {
                    fate.strikeAtOnce();
                }
                player.act();
            }
            server.calmDown();
            mJournal.note("all is calm");
            game.client.run(REST_MS, 100);
            if (!agrees(server, game)) {
                return;
            }
        }
    }

    bool agrees(CountingLink& server, Game& game) {
        server.realm(); // What has fallen due by now is pushed.
        game.frames(2);
        std::vector<std::string> faults = differencesFrom(server);
        for (const std::string& excess : server.excesses()) {
            faults.push_back("sent once too often: " + excess);
        }
        if (!faults.empty()) {
            ADD_FAILURE() << join(faults, "\n") << '\n' << mJournal.lastSteps();
        }
        return faults.empty();
    }

    Journal mJournal;
};

TEST_F(Agreement, AfterHastyPlayOnABadLine) {
    const int rounds = fromEnvironment("QUELLAN_ROUNDS", SHORT_RUN);
    const int firstSeed = fromEnvironment("QUELLAN_SEED", 1);
    for (int seed = firstSeed; seed < firstSeed + rounds; ++seed) {
        SCOPED_TRACE(fmt::format("QUELLAN_SEED={} QUELLAN_ROUNDS=1", seed));
        mJournal.note(fmt::format("seed {}", seed));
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
