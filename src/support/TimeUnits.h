#pragma once

// The servers and the settings give every span of time in seconds.

namespace quellan {

inline constexpr double SECONDS_PER_HOUR = 60 * 60;
inline constexpr double SECONDS_PER_DAY = 24 * SECONDS_PER_HOUR;

} // namespace quellan
