/*
 * Compares vectors and matrices within a tolerance and words the mismatch for the test log.
 * Vectors are judged by the distance between them, matrices entry by entry up to the first that is
 * off.
 */
#pragma once

#include <gtest/gtest.h>

#include <cstddef>

#include "system/math/M3D.h"

namespace quellan::test {

/// Use as `EXPECT_TRUE(isNear(actual, {1, 2, 3}))`.
inline testing::AssertionResult isNear(const V3D& actual, const V3D& expected, double tolerance = 1e-6) {
    if (distance(actual, expected) <= tolerance) {
        return testing::AssertionSuccess();
    }
    return testing::AssertionFailure() << "the vector is " << actual.x << ", " << actual.y << ", " << actual.z;
}

inline testing::AssertionResult isNear(const M3D& actual, const M3D& expected, double tolerance = 1e-9) {
    for (std::size_t i = 0; i < M3D_ENTRIES.size(); ++i) {
        const auto entry = M3D_ENTRIES[i];
        // Negated so that a NaN entry, which fails `<=`, counts as a mismatch.
        if (!(std::abs(actual.*entry - expected.*entry) <= tolerance)) {
            // Entry 4 is named m12: 4 % 4 + 1 is 1, and 4 / 4 + 1 is 2.
            return testing::AssertionFailure()
                   << "m" << i % 4 + 1 << i / 4 + 1 << " is " << actual.*entry << ", not " << expected.*entry;
        }
    }
    return testing::AssertionSuccess();
}

} // namespace quellan::test
