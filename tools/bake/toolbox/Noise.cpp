/*
 * Computes noise from a hash of whole-number coordinates and the seed. The smooth fields blend
 * slopes that the hash gives to the corners around a place, the fractal ones add up such fields
 * through sumOctaves, and cell scatters one point in each unit square. Nothing is remembered
 * between calls, so they may come in any order and from several threads. Changing the hash or its
 * constants changes every texture made with it.
 */
#include "bake/toolbox/Noise.h"

#include <cmath>

#include "bake/toolbox/Color.h"

namespace quellan::bake {

namespace {

/// Stretches gradient noise, whose extremes are rare, to about -1 to 1.
constexpr double CONTRAST = 1.7;

// Each step can be undone, as the multipliers are odd, so different inputs keep different results.
// 0 stays 0.
uint32_t scramble(uint32_t value) {
    value = (value ^ value >> 16) * 0x7FEB352DU;
    value = (value ^ value >> 15) * 0x846CA68BU;
    return value ^ value >> 16;
}

/// Ten of the bits as a number from -1 to 1.
double component(uint32_t bits, int index) {
    // 0 becomes -1 and 1023 becomes 1. Indices 0 to 2 use up 30 of the 32 bits.
    return (bits >> (10 * index) & 0x3FF) / 511.5 - 1;
}

// Runs from 0 to 1 with first and second derivatives of zero at both ends, so no creases show
// where neighbouring squares meet.
double fade(double t) {
    return t * t * t * (t * (t * 6 - 15) + 10);
}

// A bare cast would turn -0.3 into 0 instead of -1, and the fractions taken from it would leave
// the range 0 to 1.
int floorToInt(double value) {
    return static_cast<int>(std::floor(value));
}

} // namespace

uint32_t Noise::hash(int x, int y, int z) const {
    // Makes opposite edges share their corners: with period 8, both -1 and 7 become 7. z is not
    // wrapped.
    if (mPeriod > 0) {
        x = (x % mPeriod + mPeriod) % mPeriod;
        y = (y % mPeriod + mPeriod) % mPeriod;
    }
    // Unsigned on purpose of the products, which overflow and have to wrap around.
    const uint32_t place = static_cast<uint32_t>(x) * 0x9E3779B1U + static_cast<uint32_t>(y) * 0x85EBCA77U +
                           static_cast<uint32_t>(z) * 0xC2B2AE3DU;
    // The + 1 keeps seed 0 from scrambling to 0, which would leave the place unmixed.
    return scramble(place ^ scramble(mSeed + 1));
}

double Noise::white(int x, int y, int z) const {
    // Divides by 2 to the power of 32, so the result stays below 1.
    return hash(x, y, z) / 4294967296.0;
}

double Noise::smooth(double x, double y) const {
    const int left = floorToInt(x);
    const int top = floorToInt(y);
    // A corner contributes its slope times the distance from it, so it is zero at the corner
    // itself. The distance uses the corner before wrapping; only the hash sees the wrapped one.
    const auto slope = [&](int cornerX, int cornerY) {
        const uint32_t bits = hash(cornerX, cornerY, 0);
        return component(bits, 0) * (x - cornerX) + component(bits, 1) * (y - cornerY);
    };
    const auto row = [&](int line) { return mix(slope(left, line), slope(left + 1, line), fade(x - left)); };
    return CONTRAST * mix(row(top), row(top + 1), fade(y - top));
}

double Noise::smooth(double x, double y, double z) const {
    const int left = floorToInt(x);
    const int top = floorToInt(y);
    const int front = floorToInt(z);
    const auto slope = [&](int cx, int cy, int cz) {
        const uint32_t bits = hash(cx, cy, cz);
        return component(bits, 0) * (x - cx) + component(bits, 1) * (y - cy) + component(bits, 2) * (z - cz);
    };
    const auto row = [&](int cy, int cz) { return mix(slope(left, cy, cz), slope(left + 1, cy, cz), fade(x - left)); };
    const auto plane = [&](int cz) { return mix(row(top, cz), row(top + 1, cz), fade(y - top)); };
    return CONTRAST * mix(plane(front), plane(front + 1), fade(z - front));
}

template <typename Layer>
double Noise::sumOctaves(int octaves, double gain, Layer layer) const {
    double sum = 0;
    double weights = 0;
    double weight = 1;
    for (int octave = 0; octave < octaves; ++octave) {
        const int frequency = 1 << octave;
        // The shift keeps the lattices, on which every octave is zero, from lining up.
        const double shift = 0.37 * octave;
        // The period grows with the frequency, so the repeat stays put: period 8 at frequency 4 is
        // 32 steps of the lattice, still 8 units. A period of 0 stays 0. Each octave has its own
        // seed.
        sum += weight * layer(Noise(mSeed + 7919U * octave, mPeriod * frequency), frequency, shift);
        weights += weight;
        weight *= gain;
    }
    // Keeps the range the same for any number of octaves: three at gain 0.5 are divided by 1.75.
    // Zero octaves give 0.
    return weights > 0 ? sum / weights : 0;
}

double Noise::fractal(double x, double y, int octaves, double gain) const {
    return sumOctaves(octaves, gain, [&](const Noise& noise, int frequency, double shift) {
        return noise.smooth(x * frequency + shift, y * frequency + shift);
    });
}

double Noise::fractal3D(double x, double y, double z, int octaves, double gain) const {
    return sumOctaves(octaves, gain, [&](const Noise& noise, int frequency, double shift) {
        return noise.smooth(x * frequency + shift, y * frequency + shift, z * frequency + shift);
    });
}

double Noise::ridged(double x, double y, int octaves, double gain) const {
    return sumOctaves(octaves, gain, [&](const Noise& noise, int frequency, double shift) {
        // Crests run where the smooth noise crosses zero; squaring narrows them.
        const double crest = 1 - std::abs(noise.smooth(x * frequency + shift, y * frequency + shift));
        return crest * crest;
    });
}

Noise::Cell Noise::cell(double x, double y) const {
    Cell result{INFINITY, INFINITY, 0};
    for (int cellY = floorToInt(y) - 1; cellY <= floorToInt(y) + 1; ++cellY) {
        for (int cellX = floorToInt(x) - 1; cellX <= floorToInt(x) + 1; ++cellX) {
            const uint32_t bits = hash(cellX, cellY, 0);
            // Keeps the point between 0.05 and 0.95 of its own square, so points of neighbouring
            // squares cannot coincide.
            const double dx = cellX + 0.5 + 0.45 * component(bits, 0) - x;
            const double dy = cellY + 0.5 + 0.45 * component(bits, 1) - y;
            const double distance = std::sqrt(dx * dx + dy * dy);
            if (distance < result.nearest) {
                // The old nearest distance moves to second place before it is replaced.
                result = {distance, result.nearest, 0.5 + 0.5 * component(bits, 2)};
            } else if (distance < result.secondNearest) {
                result.secondNearest = distance;
            }
        }
    }
    return result;
}

} // namespace quellan::bake
