#pragma once

#include <fmt/core.h>
#include <gtest/gtest.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <thread>

#include "harness/TempFolder.h"

namespace quellan::test {

/// A process keeps its first session bus, and the user's own must not be touched. So each step of a test runs in a
/// process of its own, on a private bus with a real keyring or on none: this program, started for the same test and
/// told which step is its turn.
class KeyringTest : public ::testing::Test {
public:
    /// Waits in real time, which the keyring's thread lives in.
    static bool eventually(const std::function<bool()>& condition) {
        const auto deadline = std::chrono::steady_clock::now() + std::chrono::minutes(1);
        while (!condition() && std::chrono::steady_clock::now() < deadline) {
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        return condition();
    }

protected:
    using Step = void (*)();

    void withKeyring(Step step) {
        run(step, "dbus-run-session -- sh -c 'printf test | gnome-keyring-daemon --unlock -c secrets && \"$@\"' sh");
    }

    void withoutKeyring(Step step) { run(step, "DBUS_SESSION_BUS_ADDRESS=unix:path=/nonexistent"); }

    // For a step that has a keyring.

    /// A paused keyring answers nothing, like one that waits for its password.
    static void pauseKeyring() { signalKeyring("STOP"); }
    static void resumeKeyring() { signalKeyring("CONT"); }
    /// Without a display nobody can be asked for its password, as if the user had declined.
    static void lockKeyring() {
        shell(
            "dbus-send --print-reply --dest=org.freedesktop.secrets /org/freedesktop/secrets "
            "org.freedesktop.Secret.Service.Lock array:objpath:/org/freedesktop/secrets/collection/login");
    }
    static void unlockKeyring() { shell("printf test | gnome-keyring-daemon --replace --unlock -c secrets"); }

private:
    static void shell(const std::string& command) { EXPECT_EQ(std::system(command.c_str()), 0) << command; }

    static void signalKeyring(std::string_view signal) {
        shell(fmt::format(
            "kill -{} $(dbus-send --print-reply=literal --dest=org.freedesktop.DBus / "
            "org.freedesktop.DBus.GetConnectionUnixProcessID string:org.freedesktop.secrets | awk '{{print $2}}')",
            signal));
    }

    void run(Step step, std::string_view launcher) {
        const std::string number = std::to_string(++mSteps);
        if (const char* turn = std::getenv("QUELLAN_TEST_STEP")) {
            if (turn == number) {
                step();
                std::fflush(stdout);
                std::_Exit(HasFailure() ? 1 : STEP_PASSED);
            }
            return;
        }
        const ::testing::TestInfo& test = *::testing::UnitTest::GetInstance()->current_test_info();
        const std::string command = fmt::format(
            "cd '{}' && env -u DISPLAY -u GNOME_KEYRING_CONTROL HOME=\"$PWD\" XDG_DATA_HOME=\"$PWD\" "
            "XDG_RUNTIME_DIR=\"$PWD\" QUELLAN_TEST_STEP={} {} '{}' --gtest_filter={}.{} > log 2>&1; "
            "[ $? = {} ] || {{ cat log; false; }}",
            home(), number, launcher, std::filesystem::read_symlink("/proc/self/exe").string(), test.test_suite_name(),
            test.name(), STEP_PASSED);
        EXPECT_EQ(std::system(command.c_str()), 0) << "step " << number;
    }

    const std::string& home() { return (mHome ? *mHome : mHome.emplace()).path(); }

    /// Not 0, which a program that never reached the step would give too.
    static constexpr int STEP_PASSED = 42;

    std::optional<TempFolder> mHome;
    int mSteps = 0;
};

} // namespace quellan::test
