// The client under random input and a hostile server (docs/survival.md).
#include <fmt/core.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <exception>
#include <string>

#include "harness/Warnings.h"
#include "platform/Browser.h"
#include "play/survival/Environment.h"
#include "play/survival/Ordeal.h"
#include "support/Text.h"

namespace quellan::test {
namespace {

constexpr int SHORT_RUN = 400;
/// A long run is made of ordeals of this length, so that whatever it finds is repeated in a moment.
constexpr int LONGEST_ORDEAL = 1500;

// Stands in for the browser as long as it exists and reports success for every address without
// opening one.
struct NoBrowser : platform::Browser {
    bool launch(const std::string&) override { return true; }
    Hook<platform::Browser> hook{*this};
};

// Runs ordeals under the rules each test hands over. One journal is shared by all ordeals of a
// test, so its steps and summary span every seed.
class Survival : public testing::Test {
protected:
    void endure(const Ordeal::Rules& rules) {
        const int actions = fromEnvironment("QUELLAN_ACTIONS", SHORT_RUN);
        int seed = fromEnvironment("QUELLAN_SEED", 1);
        // Splits the run and gives each part its own seed. 4000 actions from seed 1 become 1500
        // with seed 1, 1500 with seed 2 and 1000 with seed 3.
        for (int left = actions; left > 0; left -= LONGEST_ORDEAL, ++seed) {
            const int length = std::min(left, LONGEST_ORDEAL);
            // A failure is reported with the very values that repeat this ordeal alone.
            SCOPED_TRACE(fmt::format("QUELLAN_SEED={} QUELLAN_ACTIONS={}", seed, length));
            mJournal.note(fmt::format("seed {}", seed));
            try {
                Ordeal(rules, seed, mJournal).play(length);
            } catch (const std::exception& error) {
                ADD_FAILURE() << error.what() << '\n' << mJournal.lastSteps();
            }
        }
        fmt::print("{} actions; {}\n", actions, mJournal.summary());
        // Guards against a run that passes because it did next to nothing.
        EXPECT_GE(mJournal.reached("screens").size(), 10U) << "The monkey did not get far";
    }

    /// The client rightly warns of bad answers. It still must not throw.
    void endureWithWarnings(const Ordeal::Rules& rules) {
        const AllowWarnings all;
        // With all warnings allowed, an uncaught error that is merely logged would go unnoticed,
        // so each one is turned into a failure here. Both objects must live until endure()
        // returns.
        const LogSink errors([this](const LogLine& line) {
            if (line.text.starts_with("Uncaught error")) {
                ADD_FAILURE() << line.text << '\n' << mJournal.lastSteps();
            }
        });
        endure(rules);
    }

private:
    NoBrowser mBrowser;
    Journal mJournal;
};

TEST_F(Survival, ANewPlayer) {
    endure({});
}

TEST_F(Survival, ARichPlayerAtADesk) {
    endure({.rich = true, .tutorials = false});
}

TEST_F(Survival, ARichPlayerOnAPhone) {
    endure({.rich = true, .onPhone = true});
}

TEST_F(Survival, ALineThatKeepsFailing) {
    endureWithWarnings({.rich = true, .temper = {.outages = 0.15}, .actionsInAVisit = 500});
}

TEST_F(Survival, AServerThatLies) {
    endureWithWarnings({.rich = true, .tutorials = false, .temper = {.lies = 0.4}, .actionsInAVisit = 500});
}

TEST_F(Survival, AServerThatDoesItsWorstFromTheStart) {
    endureWithWarnings({.rich = true, .temper = {.lies = 0.8, .outages = 0.05}, .actionsInAVisit = 300});
}

} // namespace
} // namespace quellan::test
