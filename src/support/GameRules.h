#pragma once

// The rules that the client and the servers both know, and that no table or setting tells.

#include "support/Numbers.h"

namespace quellan {

/// Eras count from 0.
inline constexpr int ERA_COUNT = 8;
inline constexpr int LAST_ERA = ERA_COUNT - 1;

/// Plugins come in five generations over the eight eras.
inline constexpr double ERAS_PER_PLUGIN_GENERATION = 1.5;

/// The transporter types on sale are numbered from 1, era by era.
inline constexpr int TYPES_PER_ERA = 4;
/// Each era has one more, which can only be won.
inline constexpr int FIRST_BONUS_TYPE = 101;

constexpr int firstTypeOfEra(int era) {
    return TYPES_PER_ERA * era + 1;
}

constexpr int lastTypeOfEra(int era) {
    return firstTypeOfEra(era + 1) - 1;
}

/// The experience with which a factory's or colony's level begins. Each level takes `xpPerLevel` more than the last.
inline int xpToReach(int level, double xpPerLevel) {
    return toInt(xpPerLevel * (level - 1) * level / 2);
}

} // namespace quellan
