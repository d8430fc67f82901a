#pragma once

// Levels, eras and counts from outside are bounded in size where their record is read, so that plain `int` arithmetic
// on them is safe everywhere else. The bounds lie far beyond any round, and the sign is kept.

#include <algorithm>

#include "support/Numbers.h"
#include "support/Value.h"

namespace quellan {

inline constexpr int LEVEL_BOUND = 1000;
inline constexpr int ERA_BOUND = 99;
inline constexpr int COUNT_BOUND = 1'000'000;
/// For what one transporter holds, which is summed over whole fleets and routes.
inline constexpr int LOAD_BOUND = 100'000;

/// The number cut to an integer from `-bound` to `bound`; NaN gives 0.
inline int bounded(double number, int bound) {
    return toInt(std::clamp<double>(number, -bound, bound));
}

/// The fallback is for a value that is not set.
inline int readBounded(const Value& value, int bound, int fallback = 0) {
    return value.isSet() ? bounded(value.toNumber(), bound) : fallback;
}

inline int readLevel(const Value& value, int fallback = 0) {
    return readBounded(value, LEVEL_BOUND, fallback);
}

inline int readEra(const Value& value, int fallback = 0) {
    return readBounded(value, ERA_BOUND, fallback);
}

inline int readCount(const Value& value, int fallback = 0) {
    return readBounded(value, COUNT_BOUND, fallback);
}

} // namespace quellan
