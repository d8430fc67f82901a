/*
 * Tests the pacer with made-up times in milliseconds, so nothing sleeps.
 */
#include "platform/window/FramePacer.h"

#include <gtest/gtest.h>

namespace quellan::test {
namespace {

// At 50 frames a second a frame lasts 20: after 1000 the next is due at 1020, so 1005 waits 15.
// The late call at 1500 restarts the count, and 1502 waits until 1520. The last wait is capped at
// one frame of the new rate.
TEST(FramePacer, SleepsForTheRestOfAFrameAndNeverCatchesUp) {
    platform::FramePacer pacer;
    EXPECT_EQ(pacer.timeToNextFrame(1000, 50), 0);
    EXPECT_EQ(pacer.timeToNextFrame(1005, 50), 15);
    EXPECT_EQ(pacer.timeToNextFrame(1500, 50), 0);
    EXPECT_EQ(pacer.timeToNextFrame(1502, 50), 18);
    EXPECT_EQ(pacer.timeToNextFrame(1520, 1), 1000);
    EXPECT_EQ(pacer.timeToNextFrame(1600, 50), 20) << "after being woken early";
}

} // namespace
} // namespace quellan::test
