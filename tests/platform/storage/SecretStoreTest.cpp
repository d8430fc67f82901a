/*
 * Checks which secrets last from one KeyringSecretStore to the next, with a keyring, without one,
 * and with one that hangs. A test is a row of sessions: one saves or removes, and a later one
 * reads through a store of its own, so the values must come from the keyring or from files.
 * FolderStore looks into the same folder to tell which of the two holds them.
 */
#include "harness/KeyringTest.h"
#include "platform/storage/KeyringSecretStore.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <string>

namespace quellan::test {
namespace {

using namespace platform;

using SecretStoreTest = KeyringTest;

// A relative path, so the folder, or a file put in its way, lies in the working directory.
constexpr const char* FOLDER = "secrets";

// Reading goes on after the constructor returns, so this waits for its end before it asks for the
// value.
std::string storedIn(const char* folder, const char* name) {
    const KeyringSecretStore store(folder);
    EXPECT_TRUE(KeyringTest::eventually([&] { return !store.isReading(); }));
    return store.get(name);
}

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
    EXPECT_EQ(storedIn(FOLDER, "token"), "t0ken");
    EXPECT_EQ(storedIn(FOLDER, "password"), "");
}

void expectNoFiles() {
    EXPECT_TRUE(FolderStore(FOLDER).names().empty());
}

TEST_F(SecretStoreTest, TheKeyringHoldsTokensAndPasswords) {
    withKeyring(saveBoth);
    withKeyring([] {
        expectNoFiles();
        EXPECT_EQ(storedIn(FOLDER, "password"), "pässword");
        EXPECT_EQ(storedIn("elsewhere", "password"), "");
        removeThePassword();
    });
    withKeyring(expectOnlyTheToken);
}

TEST_F(SecretStoreTest, WithoutAKeyringOnlyTokensLastAndMoveThereLater) {
    withoutKeyring(saveBoth);
    withoutKeyring(expectOnlyTheToken);
    withKeyring(expectOnlyTheToken);
    // No store has been opened in this session yet, so the files must have gone by the end of the
    // one before.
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

TEST_F(SecretStoreTest, ATokenOutlivesAKillWhileTheKeyringHangs) {
    withKeyring([] {
        KeyringSecretStore store(FOLDER);
        // Reading has to end first, so that the pause hits the writes and not the reading.
        ASSERT_TRUE(eventually([&] { return !store.isReading(); }));
        pauseKeyring();
        store.set("password", "pässword", SecretKind::Password);
        store.set("token", "t0ken", SecretKind::Token);
        EXPECT_TRUE(eventually([] { return FolderStore(FOLDER).read("token") == "t0ken"; }));
        EXPECT_EQ(FolderStore(FOLDER).read("password"), "");
        resumeKeyring();
        EXPECT_TRUE(eventually([] { return FolderStore(FOLDER).names().empty(); }));
    });
}

TEST_F(SecretStoreTest, ATokenThatFoundNoPlaceIsStoredOnceThereIsSome) {
    withoutKeyring([] {
        // A file with the folder's name keeps the store from making its folder.
        std::ofstream obstacle(FOLDER);
        KeyringSecretStore store(FOLDER);
        store.set("token", "t0ken", SecretKind::Token);
        EXPECT_TRUE(eventually([&] { return store.writeHasFailed(); }));
        std::filesystem::remove(FOLDER);
        // No further set() is made: the store must try again by itself.
        EXPECT_TRUE(eventually([&] { return !store.writeHasFailed(); }));
        expectOnlyTheToken();

        // Moves the good folder away, so that a second obstacle can take its name.
        std::filesystem::rename(FOLDER, "elsewhere");
        std::ofstream obstacle2(FOLDER);
        store.set("token", "newer", SecretKind::Token);
        EXPECT_TRUE(eventually([&] { return store.writeHasFailed(); }));
        // The store is destroyed right after this, which leaves it one last chance to write the
        // newer token.
        std::filesystem::remove(FOLDER);
    });
    withoutKeyring([] { EXPECT_EQ(storedIn(FOLDER, "token"), "newer") << "the last attempt is made at the end"; });
}

} // namespace
} // namespace quellan::test
