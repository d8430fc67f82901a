#include "harness/TempFolder.h"
#include "platform/storage/KeyringSecretStore.h"

#include <fmt/core.h>
#include <gtest/gtest.h>

#include <cstdlib>

// A process keeps its first session bus, and the user's own must not be touched. So each test starts this program
// again, once for each step, on a private bus with a real keyring or on none.
namespace quellan::test {
namespace {

using namespace platform;

constexpr const char* FOLDER_VARIABLE = "QUELLAN_TEST_SECRETS";

std::string secretsFolder() {
    const char* folder = std::getenv(FOLDER_VARIABLE);
    return folder ? folder : throw std::runtime_error("This step is run by the SecretStore tests");
}

std::vector<std::string> secretFiles() {
    return FolderStore(secretsFolder()).names();
}

TEST(DISABLED_SecretStep, Save) {
    KeyringSecretStore store(secretsFolder());
    store.set("token", "t0ken", SecretKind::Token);
    store.set("password", "pässword", SecretKind::Password);
    EXPECT_EQ(store.get("password"), "pässword");
}

TEST(DISABLED_SecretStep, FindBothInTheKeyring) {
    EXPECT_TRUE(secretFiles().empty());
    const KeyringSecretStore store(secretsFolder());
    EXPECT_EQ(store.get("token"), "t0ken");
    EXPECT_EQ(store.get("password"), "pässword");
    EXPECT_EQ(KeyringSecretStore(secretsFolder() + "-other").get("token"), "");
}

TEST(DISABLED_SecretStep, FindOnlyTheToken) {
    const KeyringSecretStore store(secretsFolder());
    EXPECT_EQ(store.get("token"), "t0ken");
    EXPECT_EQ(store.get("password"), "");
}

TEST(DISABLED_SecretStep, RemoveThePassword) {
    KeyringSecretStore(secretsFolder()).set("password", "", SecretKind::Password);
}

TEST(DISABLED_SecretStep, FindNoFiles) {
    EXPECT_TRUE(secretFiles().empty());
}

class SecretStoreTest : public ::testing::Test {
protected:
    static std::string step(std::string_view name) {
        return fmt::format("\"{}\" --gtest_also_run_disabled_tests --gtest_filter=DISABLED_SecretStep.{}",
                           std::filesystem::read_symlink("/proc/self/exe").string(), name);
    }

    void runWithoutKeyring(std::string_view name) { run("DBUS_SESSION_BUS_ADDRESS=unix:path=/nonexistent " + step(name)); }

    void runWithKeyring(std::string_view name) {
        run("dbus-run-session -- sh -c 'printf test | gnome-keyring-daemon --unlock --components=secrets && " +
            step(name) + "'");
    }

private:
    void run(const std::string& command) {
        const std::string line = fmt::format(
            "cd '{0}' && env -u DISPLAY -u GNOME_KEYRING_CONTROL HOME=\"$PWD\" XDG_DATA_HOME=\"$PWD\" "
            "XDG_RUNTIME_DIR=\"$PWD\" {1}=\"$PWD/secrets\" {2} > log 2>&1 && grep -q 'PASSED.* 1 test' log "
            "|| {{ cat log; false; }}",
            mHome.path(), FOLDER_VARIABLE, command);
        EXPECT_EQ(std::system(line.c_str()), 0) << command;
    }

    TempFolder mHome;
};

TEST_F(SecretStoreTest, TheKeyringHoldsTokensAndPasswords) {
    runWithKeyring("Save");
    runWithKeyring("FindBothInTheKeyring");
    runWithKeyring("RemoveThePassword");
    runWithKeyring("FindOnlyTheToken");
}

TEST_F(SecretStoreTest, WithoutAKeyringOnlyTokensLastAndMoveThereLater) {
    runWithoutKeyring("Save");
    runWithoutKeyring("FindOnlyTheToken");
    runWithKeyring("FindOnlyTheToken");
    runWithKeyring("FindNoFiles");
    runWithKeyring("FindOnlyTheToken");
}

TEST_F(SecretStoreTest, WhatWasRemovedWithoutTheKeyringDoesNotComeBack) {
    runWithKeyring("Save");
    runWithoutKeyring("RemoveThePassword");
    runWithKeyring("FindOnlyTheToken");
}

} // namespace
} // namespace quellan::test
