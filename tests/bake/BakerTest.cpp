/*
 * Bakes a tiny project over and over with a job that copies notes and counts its own runs. Between
 * bakes the tests change sources, code digests or outputs, then compare the count, the files in
 * the output folder and the errors returned. The last test leaves the baker out and works on the
 * result cache alone, with file times set by hand.
 */
#include <gtest/gtest.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <functional>
#include <string>
#include <tuple>
#include <vector>

#include "bake/TinyProject.h"

namespace quellan::test {
namespace {

using namespace quellan::bake;
namespace fs = std::filesystem;

class BakerTest : public testing::Test, public TinyProject {
protected:
    BakerTest() {
        writeSource("notes/a.txt", "one");
        writeSource("notes/b.txt", "two");
        jobs.beginFolder("notes");
        jobs.add({"notes", {"notes"}, [this](Workbench& bench) { copyNotes(bench); }});
    }

    void copyNotes(const Workbench& bench) {
        // Counted before anything is read, so a run that fails counts too.
        ++runs;
        for (const Source& note : bench.readAll("notes", ".txt")) {
            if (note.text.ends_with("bad")) {
                note.fail(note.lineOf("bad"), "is bad");
            }
            // The stem drops folder and ending: notes/a.txt becomes copy/a.
            bench.write("copy/" + note.stem(), note.text);
        }
    }

    std::vector<std::string> errorsOfBake(const std::string& output = "out") { return bake(jobs, code, output).errors; }

    // TinyProject is a base class, so it is ready before this member asks it for a path.
    JobList jobs{path("assets")};
    // Stands in for the digests of the real code. The folder notes2 begins like notes, which shows
    // that a job's code is found by the whole folder name.
    Baker::CodeDigests code{
        {"tools/bake/toolbox/Image.cpp", "1"}, {"tools/bake/notes/Jobs.cpp", "1"}, {"tools/bake/notes2/Jobs.cpp", "1"}};
    int runs = 0;
};

TEST_F(BakerTest, RunsAJobAgainOnlyWhenItsSourcesOrItsCodeChange) {
    // The steps build on one another, as they share one output folder and one cache. "Changed
    // back" needs no run because the first bake's result is still cached, and "lost output" must
    // bring the file back without a run.
    const std::vector<std::tuple<const char*, std::function<void()>, int>> steps{
        {"first bake", [] {}, 1},
        {"rewritten, the same", [&] { writeSource("notes/a.txt", "one"); }, 0},
        {"another job's source", [&] { writeSource("notes2/a.txt", "one"); }, 0},
        {"another job's code", [&] { code["tools/bake/notes2/Jobs.cpp"] = "2"; }, 0},
        {"changed source", [&] { writeSource("notes/a.txt", "uno"); }, 1},
        {"changed back", [&] { writeSource("notes/a.txt", "one"); }, 0},
        {"own code", [&] { code["tools/bake/notes/Jobs.cpp"] = "2"; }, 1},
        {"toolbox", [&] { code["tools/bake/toolbox/Image.cpp"] = "2"; }, 1},
        {"lost output", [&] { fs::remove(path("out/copy/a")); }, 0},
    };
    for (const auto& [what, change, expectedRuns] : steps) {
        SCOPED_TRACE(what);
        runs = 0;
        change();
        EXPECT_TRUE(errorsOfBake().empty());
        EXPECT_EQ(runs, expectedRuns);
        EXPECT_EQ(readWholeFile(path("out/copy/a")), readWholeFile(path("assets/notes/a.txt")));
    }
}

TEST_F(BakerTest, FillsASecondBuildFolderFromTheCache) {
    errorsOfBake();
    errorsOfBake("other");
    // The second bake writes to an empty folder, yet the job must not run again for it.
    EXPECT_EQ(runs, 1);
    EXPECT_EQ(readWholeFile(path("other/copy/b")), "two");
}

TEST_F(BakerTest, RemovesWhatIsNoLongerBaked) {
    errorsOfBake();
    fs::remove(path("assets/notes/b.txt"));
    errorsOfBake();
    EXPECT_TRUE(fs::exists(path("out/copy/a")));
    EXPECT_FALSE(fs::exists(path("out/copy/b")));
}

TEST_F(BakerTest, KeepsFailingUntilTheSourceIsMended) {
    writeSource("notes/b.txt", "fine\nbad");
    const std::vector<std::string> expected{"assets/notes/b.txt:2: is bad"};
    // The same bake twice: if a failure were remembered as a finished result, the second one would
    // report nothing.
    EXPECT_EQ(errorsOfBake(), expected);
    EXPECT_EQ(errorsOfBake(), expected);
    writeSource("notes/b.txt", "fine");
    EXPECT_TRUE(errorsOfBake().empty());
}

TEST_F(BakerTest, RefusesUndeclaredSourcesAndFilesWithTwoMakers) {
    // "note" is the beginning of "notes/a.txt" but not a folder that holds it, so the read has to
    // be refused. The rival then claims copy/a, which the notes job writes as well.
    jobs.add({"spy", {"note"}, [](Workbench& bench) { bench.read("notes/a.txt"); }});
    jobs.add({"rival", {}, [](Workbench& bench) { bench.write("copy/a", "mine"); }});
    EXPECT_EQ(errorsOfBake(), (std::vector<std::string>{"spy: notes/a.txt is not among the job's sources",
                                                        "copy/a is written by both \"notes\" and \"rival\""}));
}

TEST(ResultCacheTest, DropsTheLeastRecentlyUsedResults) {
    const TempFolder folder;
    const ResultCache cache(folder.path());
    // Counts down as results are stored, so a is 10 minutes old, b 9 and c 8.
    int minutesAgo = 10;
    for (const char* key : {"a", "b", "c"}) {
        const fs::path result = cache.store(key, [](const fs::path& into) { std::ofstream(into / "file") << "12345"; });
        fs::last_write_time(result, fs::file_time_type::clock::now() - std::chrono::minutes(minutesAgo--));
    }
    // Finding a result marks it as used, which leaves b as the oldest although a was stored first.
    cache.find("a");
    // Three results of 5 bytes make 15, so one has to go to get down to 10.
    cache.trim(10);
    EXPECT_TRUE(cache.find("a"));
    EXPECT_FALSE(cache.find("b"));
    EXPECT_TRUE(cache.find("c"));
}

} // namespace
} // namespace quellan::test
