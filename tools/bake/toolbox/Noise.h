#pragma once

#include <cstdint>

namespace quellan::bake {

/// Noise fields that follow from a seed alone. Features are about one unit wide. With a period, a field repeats every
/// `period` units in x and y: `Noise(seed, 8).fractal(u * 8, v * 8, 5)` tiles a texture.
class Noise {
public:
    /// The scattered points around a place.
    struct Cell {
        double nearest = 0;
        double secondNearest = 0;
        /// 0 to 1, the same throughout the nearest point's cell.
        double shade = 0;
    };

    explicit Noise(uint32_t seed, int period = 0) : mSeed(seed), mPeriod(period) {}

    /// 0 to 1, with no relation between neighbours.
    double white(int x, int y, int z = 0) const;
    /// Smooth hills, about -1 to 1.
    double smooth(double x, double y) const;
    /// The same in space, for skies and spheres.
    double smooth(double x, double y, double z) const;
    /// Octaves of `smooth`, each twice as fine and `gain` times as strong as the last; about -1 to 1.
    double fractal(double x, double y, int octaves, double gain = 0.5) const;
    double fractal3D(double x, double y, double z, int octaves, double gain = 0.5) const;
    /// Sharp crests, 0 to 1.
    double ridged(double x, double y, int octaves, double gain = 0.5) const;
    /// For cracks, pebbles and craters.
    Cell cell(double x, double y) const;

private:
    uint32_t hash(int x, int y, int z) const;
    template <typename Layer>
    double sumOctaves(int octaves, double gain, Layer layer) const;

    uint32_t mSeed;
    int mPeriod;
};

} // namespace quellan::bake
