/*
 * Checks the order of a game mode switch: the old mode is left, the new one entered, and then the
 * change event goes out. The modes and the listener append to one shared string, so a single
 * comparison covers the whole sequence.
 */
#include <gtest/gtest.h>

#include <string>
#include <utility>

#include "system/gamemode/GameModeManager.h"

namespace quellan::test {
namespace {

struct NamedMode : GameMode {
    NamedMode(std::string letter, std::string* log) : name(std::move(letter)), trace(*log) {}

    void onEnter() override {
        trace += " +" + name;
        // Asking for a further mode while this one is still being entered is the nested case.
        if (next) {
            GameModeManager::instance().setGameMode(next);
        }
    }
    void onExit() override { trace += " -" + name; }

    std::string name;
    std::string& trace;
    Ref<GameMode> next;
};

TEST(GameModes, SwitchInOrderAndANestedSwitchWaits) {
    std::string trace;
    GameModeManager& modes = GameModeManager::instance();
    const auto nameOf = [](GameMode* mode) { return mode ? as<NamedMode>(mode)->name : "_"; };
    modes.registerXEventListener(modes, GameModeChangeEvent::CHANGE_EVENT, [&](GameModeChangeEvent& event) {
        trace += " " + nameOf(event.oldMode) + ">" + nameOf(event.newMode);
    });

    const auto first = make<NamedMode>("a", &trace);
    first->next = make<NamedMode>("b", &trace);
    modes.setGameMode(first);
    modes.setGameMode(nullptr);
    // The event _>a comes before -a, so b waited until the switch to a had been announced.
    EXPECT_EQ(trace, " +a _>a -a +b a>b -b b>_");
}

} // namespace
} // namespace quellan::test
