#pragma once

#include "bake/toolbox/Noise.h"

namespace quellan::bake::ground {

/// A place on a texture that repeats, and the noises there. Each `seed` is another noise; `count` says how many of its
/// features fit across the texture.
struct Tile {
    double u = 0;
    double v = 0;

    double noise(uint32_t seed, int count, int octaves = 1, double gain = 0.5) const {
        return Noise(seed, count).fractal(u * count, v * count, octaves, gain);
    }
    Noise::Cell cell(uint32_t seed, int count) const { return Noise(seed, count).cell(u * count, v * count); }

    Tile shifted(double byU, double byV) const { return {u + byU, v + byV}; }
    Tile warped(uint32_t seed, int count, double amount) const {
        return shifted(amount * noise(seed, count), amount * noise(seed + 1, count));
    }
    /// A step towards the sun, which stands to the north-east.
    Tile sunward(double step) const { return shifted(step, -step); }
};

} // namespace quellan::bake::ground
