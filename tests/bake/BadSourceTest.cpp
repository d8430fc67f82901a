#include <fmt/core.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <string>

#include "bake/Registry.h"
#include "bake/TinyProject.h"

namespace quellan::test {
namespace {

struct BadSource {
    const char* file;
    /// Its fault is on line 2.
    const char* text;
    const char* message;
};

constexpr BadSource BAD_SOURCES[] = {
    {"texts/b.json", "{\n\"SID_B\": {\"en-US\": \"b\"}}", "has no de-DE text"},
    {"texts/b.json", "{\n\"SID_A\": {\"en-US\": \"b\", \"de-DE\": \"b\"}}", "already defined at assets/texts/a.json:1"},
    {"texts/b.json", "{\"SID_B\": {},\n\"SID_B\": {\"en-US\": \"b\", \"de-DE\": \"b\"}}", "already defined"},
    {"texts/b.json", "{\n\"SID_B\" 1}", "line 2"},
    {"ui/B.xml", "<data><library/>\n<screen x=1/></data>", "line 2"},
    {"ui/B.xml", "<data><library/>\n<screen color=\"$mauve\"/></data>", "no colour $mauve"},
    {"ui/B.xml", "<data><library><templates>\n<image/></templates></library></data>", "only hold <template>"},
    {"sprites/b.icons", "// comment\nb no-such-icon", "no icon \"no-such-icon\""},
    {"sprites/b.icons", "b eye\nc eye shiny", "no style \"shiny\""},
    {"sprites/b.icons", "b eye\nb gear", "already drawn"},
    {"sprites/b.svg", "<svg>\n<symbol id=\"b\"/></svg>", "needs a viewBox"},
    {"pictures/b.atf.svg", "\n<svg viewBox=\"0 0 100 64\"/>", "powers of two"},
    {"sounds/b.sound", "once 1\nbell 0 1 0.2 H4", "not a note"},
    {"map/quellan.map", "seed 1\ncolony 400 400", "too far from the centre"},
    {"map/quellan.map", "seed 1\nfactories 1 42", "no number from 1 to 41"},
    {"map/quellan.map", "\nseed 1\nfactories 1 4\ncolony -300 0\ncolony 300 0",
     "no track leads from colony 1 to colony 2"},
    {"ground/b.txt", "\nsand b.atf #102030 red", "red is no colour"},
    {"ground/b.txt", "\ndust b.atf", "ends too soon"},
};

/// The jobs that read the file.
bake::JobList jobsReading(const TinyProject& project, const std::string& file) {
    bake::JobList all(project.path("assets"));
    bake::addAllJobs(all);
    bake::JobList chosen(project.path("assets"));
    chosen.beginFolder("frame");
    for (bake::Job job : all.jobs()) {
        // A job's sources are taken as beginnings of paths: "texts" would choose the job for
        // texts/b.json. A job without sources is never chosen.
        if (std::ranges::any_of(job.sources, [&](const std::string& source) { return file.starts_with(source); })) {
            job.code.clear(); // The tiny project has none of the client's.
            chosen.add(job);
        }
    }
    return chosen;
}

TEST(BadSourceTest, StopsTheBakeWithItsFileAndLine) {
    for (const BadSource& bad : BAD_SOURCES) {
        SCOPED_TRACE(bad.text);
        // A new project for each row keeps the broken file of the last row out of this one.
        const TinyProject project;
        project.writeSource("palette.txt", "accent #DFC463");
        project.writeSource("texts/a.json", R"({"SID_A": {"en-US": "a", "de-DE": "a"}})");
        project.writeSource(bad.file, bad.text);

        const auto errors = project.bake(jobsReading(project, bad.file), bake::compiledCode()).errors;
        // Stops the whole test when the count is wrong, because errors[0] is read next.
        ASSERT_EQ(errors.size(), 1U);
        EXPECT_TRUE(errors[0].starts_with(fmt::format("assets/{}:2: ", bad.file))) << errors[0];
        EXPECT_NE(errors[0].find(bad.message), std::string::npos) << errors[0];
    }
}

} // namespace
} // namespace quellan::test
