/*
 * Tests the file fetcher on folders, memory files and a local web server. Answers arrive through
 * poll(), so the fixture's fetch() polls until the fetcher is idle and turns the result into one
 * string. The chain test polls by hand instead, because it counts what a single poll serves.
 */
#include "platform/FileFetcher.h"

#include <gtest/gtest.h>

#include <chrono>
#include <functional>
#include <string>
#include <thread>

#include "harness/FakeClock.h"
#include "harness/LoopbackServer.h"
#include "harness/TempFolder.h"
#include "platform/Files.h"

namespace quellan::test {
namespace {

struct Fetching : testing::Test {
    /// The file's text, or "failed".
    std::string fetch(const std::string& address) {
        std::string text = "no answer";
        fetcher.fetch(address, [&](platform::FetchResult result) {
            text = result.error.empty() ? asText(result.bytes) : "failed";
        });
        // Gives up after 10000 rounds of at least 1 ms, and "no answer" then remains as the text.
        for (int i = 0; i < 10000 && !fetcher.idle(); ++i) {
            fetcher.poll();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return text;
    }

    platform::FileFetcher fetcher;
};

TEST_F(Fetching, ReadsPathsAndFileAddressesButNoFolders) {
    const TempFolder folder;
    ASSERT_TRUE(platform::writeFile(folder.path() + "/map/a.dat", "ground"));
    fetcher.setBaseFolder(folder.path());

    EXPECT_EQ(fetch("map/a.dat"), "ground");
    EXPECT_EQ(fetch("file://" + folder.path() + "/map/a.dat"), "ground");
    EXPECT_EQ(fetch("map"), "failed");
    EXPECT_EQ(fetch("map/b.dat"), "failed");
}

TEST_F(Fetching, AChainOfFilesGoesOnWithinAPollForHalfAFrame) {
    FakeClock clock;
    fetcher.addMemoryFile("link", "");
    int served = 0;
    // A std::function, because the lambda has to name itself to ask for the next file from within
    // the answer.
    const std::function<void()> fetchNext = [&] {
        fetcher.fetch("link", [&](const platform::FetchResult&) {
            ++served;
            clock.advance(3);
            fetchNext();
        });
    };
    fetchNext();
    fetcher.poll();
    // With 6 gone on the clock a third file is still served; with 9 gone the fourth request stays
    // pending.
    EXPECT_EQ(served, 3);

    // Four more requests join the pending one. The next poll serves these five although they take
    // 15 on the clock, while the requests they make in turn are left waiting.
    for (int chain = 1; chain < 5; ++chain) {
        fetchNext();
    }
    fetcher.poll();
    EXPECT_EQ(served, 3 + 5) << "what was asked for before a poll never waits for another";
}

TEST_F(Fetching, DownloadsAndTakesAnErrorPageForAFailure) {
    LoopbackServer server([](Connection& connection) {
        // Both answers carry the same body, so the status alone makes the second fetch fail.
        connection.writeAnswer("body", connection.readRequest().starts_with("GET /a.dat ") ? 200 : 404);
    });
    EXPECT_EQ(fetch(server.url() + "/a.dat"), "body");
    EXPECT_EQ(fetch(server.url() + "/b.dat"), "failed");
}

} // namespace
} // namespace quellan::test
