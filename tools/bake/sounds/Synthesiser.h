#pragma once

#include <array>
#include <vector>

#include "bake/sounds/Score.h"

namespace quellan::bake::sounds {

constexpr int SAMPLE_RATE = 44100;

/// Left and right, -1 to 1.
using Stereo = std::array<std::vector<float>, 2>;

Stereo synthesise(const Score& score);

} // namespace quellan::bake::sounds
