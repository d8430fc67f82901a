#include "harness/TempFolder.h"
#include "platform/storage/KeyringSecretStore.h"

#include <fmt/core.h>
#include <gtest/gtest.h>

#include <cstdlib>

namespace quellan::test {
namespace {

using namespace platform;

/// A process keeps its first session bus, and the user's own must not be touched. So each step of a test runs in a
/// process of its own, on a private bus with a real keyring or on none: this program, started for the same test and
/// told which step is its turn.
class SecretStoreTest : public ::testing::Test {
protected:
    using Step = void (*)();

    void withKeyring(Step step) {
        run(step, "dbus-run-session -- sh -c 'printf test | gnome-keyring-daemon --unlock -c secrets && \"$@\"' sh");
    }

    void withoutKeyring(Step step) { run(step, "DBUS_SESSION_BUS_ADDRESS=unix:path=/nonexistent"); }

private:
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
        const std::string command = fmt::format(
            "cd '{}' && env -u DISPLAY -u GNOME_KEYRING_CONTROL HOME=\"$PWD\" XDG_DATA_HOME=\"$PWD\" "
            "XDG_RUNTIME_DIR=\"$PWD\" QUELLAN_TEST_STEP={} {} '{}' --gtest_filter=SecretStoreTest.{} > log 2>&1; "
            "[ $? = {} ] || {{ cat log; false; }}",
            home(), number, launcher, std::filesystem::read_symlink("/proc/self/exe").string(),
            ::testing::UnitTest::GetInstance()->current_test_info()->name(), STEP_PASSED);
        EXPECT_EQ(std::system(command.c_str()), 0) << "step " << number;
    }

    const std::string& home() { return (mHome ? *mHome : mHome.emplace()).path(); }

    /// Not 0, which a program that never reached the step would give too.
    static constexpr int STEP_PASSED = 42;

    std::optional<TempFolder> mHome;
    int mSteps = 0;
};

constexpr const char* FOLDER = "secrets";

void saveBoth() {
    KeyringSecretStore store(FOLDER);
    store.set("token", "t0ken", SecretKind::Token);
    store.set("password", "pässword", SecretKind::Password);
    EXPECT_EQ(store.get("password"), "pässword");
}

void removeThePassword() {
    KeyringSecretStore(FOLDER).set("password", "", SecretKind::Password);
}

void expectOnlyTheToken() {
    const KeyringSecretStore store(FOLDER);
    EXPECT_EQ(store.get("token"), "t0ken");
    EXPECT_EQ(store.get("password"), "");
}

void expectNoFiles() {
    EXPECT_TRUE(FolderStore(FOLDER).names().empty());
}

TEST_F(SecretStoreTest, TheKeyringHoldsTokensAndPasswords) {
    withKeyring(saveBoth);
    withKeyring([] {
        expectNoFiles();
        EXPECT_EQ(KeyringSecretStore(FOLDER).get("password"), "pässword");
        EXPECT_EQ(KeyringSecretStore("elsewhere").get("password"), "");
        removeThePassword();
    });
    withKeyring(expectOnlyTheToken);
}

TEST_F(SecretStoreTest, WithoutAKeyringOnlyTokensLastAndMoveThereLater) {
    withoutKeyring(saveBoth);
    withoutKeyring(expectOnlyTheToken);
    withKeyring(expectOnlyTheToken);
    withKeyring([] {
        expectNoFiles();
        expectOnlyTheToken();
    });
}

TEST_F(SecretStoreTest, WhatWasRemovedWithoutTheKeyringDoesNotComeBack) {
    withKeyring(saveBoth);
    withoutKeyring(removeThePassword);
    withKeyring(expectOnlyTheToken);
}

} // namespace
} // namespace quellan::test
