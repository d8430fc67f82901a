// The entry point of every test program: each test starts from nothing, and must neither warn nor leak an object.

#include <gtest/gtest.h>

#include <cstddef>

#include "harness/Warnings.h"
#include "system/basic/ObjectHeap.h"
#include "system/utils/Utils.h"

namespace quellan::test {
namespace {

class CleanSlate : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        Utils::seedRandom(1);
        mObjectsBefore = liveObjectCount();
    }

    void OnTestEnd(const testing::TestInfo&) override {
        shutDownObjects();
        EXPECT_LE(liveObjectCount(), mObjectsBefore) << "Objects outlived the test: a cycle of Refs, or a static one";
    }

    std::size_t mObjectsBefore = 0;
};

void failOnWarning(const LogLine& line) {
    if (line.level == LogLevel::Warning && !AllowWarnings::claim(line.text)) {
        ADD_FAILURE() << "Unexpected warning: " << line.text;
    }
}

} // namespace
} // namespace quellan::test

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    testing::UnitTest::GetInstance()->listeners().Append(new quellan::test::CleanSlate);
    const quellan::LogSink sink(quellan::test::failOnWarning, false);
    return RUN_ALL_TESTS();
}
