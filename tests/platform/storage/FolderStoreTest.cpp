/*
 * Checks FolderStore against real files in a temporary folder, where an entry is a file of the
 * same name. Separate stores on one path must see the same entries, since nothing but the folder
 * links them. The tests cover file modes, a path where no folder can be, reads that race with
 * writes, setting entries aside, and a folder that may be read but not written.
 */
#include "platform/storage/FolderStore.h"

#include "harness/TempFolder.h"

#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <cstdlib>
#include <filesystem>
#include <optional>
#include <string>
#include <thread>

namespace quellan::test {
namespace {

using platform::FolderStore;
namespace fs = std::filesystem;

TEST(FolderStore, KeepsEntriesInFilesThatOnlyTheUserCanRead) {
    const TempFolder folder;
    const std::string path = folder.path() + "/new/store";
    EXPECT_EQ(FolderStore(path).read("a"), std::nullopt);
    ASSERT_TRUE(FolderStore(path).write("a", "one"));

    EXPECT_EQ(FolderStore(path).read("a"), "one");
    EXPECT_EQ(fs::status(path + "/a").permissions(), fs::perms::owner_read | fs::perms::owner_write);
    // A regular file already has this path, so no folder can be opened there and the write has to
    // report failure.
    EXPECT_FALSE(FolderStore(path + "/a").open());
    EXPECT_FALSE(FolderStore(path + "/a").write("b", "two"));
}

TEST(FolderStore, NeverShowsHalfAnEntry) {
    const TempFolder folder;
    FolderStore store(folder.path());
    // Length and letter both differ, so a cut-off or mixed read equals neither text.
    const std::string texts[] = {std::string(200'000, 'a'), std::string(100'000, 'b')};
    ASSERT_TRUE(store.write("entry", texts[0]));

    std::atomic<bool> done = false;
    // Declared after all that it captures, so it is joined before they go, even if the ASSERT
    // below leaves the test early.
    std::jthread writer([&] {
        for (int i = 0; i < 10; ++i) {
            store.write("entry", texts[i % 2]);
        }
        done = true;
    });
    while (!done) {
        const auto text = store.read("entry");
        ASSERT_TRUE(text == texts[0] || text == texts[1]);
    }
}

TEST(FolderStore, SettingAsideOverwritesNoEarlierCopy) {
    const TempFolder folder;
    FolderStore store(folder.path());
    store.write("a", "first");
    const auto first = store.setAside("a");
    store.write("a", "second");
    const auto second = store.setAside("a");

    ASSERT_TRUE(first && second);
    EXPECT_EQ(store.read(*first), "first");
    EXPECT_EQ(store.read(*second), "second");
    EXPECT_EQ(store.read("a"), std::nullopt);
}

TEST(ReadOnlyFolder, IsStillRead) {
    const TempFolder folder;
    FolderStore store(folder.path());
    ASSERT_TRUE(store.write("record", "guest"));
    const auto readsButCannotWrite = [&] {
        constexpr uid_t NOBODY = 65534; // The superuser may write anywhere.
        // Both modes are set before setuid, as the new user does not own the files and could not
        // change them.
        return ::chmod((folder.path() + "/record").c_str(), 0444) == 0 && ::chmod(folder.path().c_str(), 0555) == 0 &&
               (::getuid() != 0 || ::setuid(NOBODY) == 0) && store.open() && store.read("record") == "guest" &&
               !store.write("record", "other");
    };
    // Runs in a child process, since the change of user cannot be undone. The modes stay on disk,
    // so the folder is made writable again afterwards.
    EXPECT_EXIT(std::_Exit(readsButCannotWrite() ? 0 : 1), testing::ExitedWithCode(0), "");
    ::chmod(folder.path().c_str(), 0700);
}

} // namespace
} // namespace quellan::test
