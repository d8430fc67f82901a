#include "bake/map/Painter.h"

#include "bake/frame/Parallel.h"
#include "bake/toolbox/Color.h"
#include "bake/toolbox/Noise.h"

namespace quellan::bake::map {

namespace {

/// Factors on the textures' colours.
constexpr Color WARM{1.12, 1.06, 0.92};
constexpr Color COOL{0.86, 0.87, 0.95};
constexpr Color DRIFT{1.17, 1.17, 1.08};
constexpr Color BEACH{1.36, 1.25, 1.16};
constexpr Color TRODDEN{1.13, 1.08, 1.06};
constexpr Color SUMMIT{1.28, 1.3, 1.32};
constexpr Color SHADE{0.9, 0.95, 1.14};

/// The baked sun stands where the client's light does, but lower, for shadows that show the relief.
constexpr Spot TOWARDS_SUN{0.7071, 0.7071};
constexpr double SUN_RISE = 0.5;
constexpr int LONGEST_SHADOW = 18;

/// Few significant bits make the file a third of the size, and as much quicker to load.
float coarse(double value, double steps) {
    return static_cast<float>(std::round(value * steps) / steps) + 0.0F;
}

Float3 coarse(const V3D& direction) {
    constexpr double STEPS = 128;
    return {coarse(direction.x, STEPS), coarse(direction.y, STEPS), coarse(direction.z, STEPS)};
}

Color tinted(const Color& color, const Color& factor, double amount) {
    const Color by = mix(Color::grey(1), factor, amount);
    return {color.r * by.r, color.g * by.g, color.b * by.b};
}

class Painter {
public:
    Painter(const Field& heights, const Settlement& settlement, int seed)
        : mHeights(heights),
          mSettlement(settlement),
          mSeed(seed),
          mNearMean(heights.blurred(1)),
          mWideMean(heights.blurred(5)),
          mSunlight(Field::generate([this](Spot spot) { return sunlight(spot); }).blurred(1)) {}

    TerrainVertex vertex(Spot spot) const {
        constexpr double STEPS = 128;
        const Spot rise = mHeights.gradient(spot);
        const double rock = rockiness(spot);
        const Color color = tint(spot, rock);
        return {
            .position = {static_cast<float>(spot.x), coarse(mHeights.sample(spot), STEPS), static_cast<float>(spot.z)},
            .normal = coarse(V3D{-rise.x, 1, -rise.z}.normalized()),
            // The passes take a normal map's red along the negative tangent, and its u runs along x.
            .tangent = coarse(V3D{-1, -rise.x, 0}.normalized()),
            .red = coarse(color.r, STEPS),
            .green = coarse(color.g, STEPS),
            .blue = coarse(color.b, STEPS),
            .alpha = coarse(1 - rock, STEPS / 4),
            .shadow = coarse(light(spot), STEPS)};
    }

private:
    double noise(int layer, Spot spot, double size, int octaves) const {
        return Noise(mSeed * 100 + 50 + layer).fractal(spot.x / size, spot.z / size, octaves, 0.55);
    }

    /// 1 on sites and tracks, 0 a few steps away.
    double wear(Spot spot) const {
        return std::max(smoothStep(2.2, -0.5, mSettlement.fromSite.sample(spot)),
                        0.6 * smoothStep(2.2, 0.3, mSettlement.fromTrack.sample(spot)));
    }

    double rockiness(Spot spot) const {
        const double height = mHeights.sample(spot);
        const double ragged = noise(0, spot, 4, 2);
        const double cliff = smoothStep(0.3, 0.7, mHeights.slope(spot) + 0.15 * ragged) * smoothStep(0, 0.9, height);
        const double alpine = smoothStep(5.5, 7.5, height + 2 * ragged);
        const double outcrop = 0.6 * smoothStep(0.3, 0.5, noise(1, spot, 13, 2) + 0.25 * ragged) * (1 - wear(spot));
        return std::max({cliff, alpine, outcrop});
    }

    Color tint(Spot spot, double rock) const {
        const double height = mHeights.sample(spot);
        const double dry = smoothStep(-1.5, 0, height);
        Color color = mix(COOL, WARM, smoothStep(-0.6, 0.5, noise(2, spot, 70, 2) + 0.7 * noise(3, spot, 15, 3)));
        color = mix(Color::grey(1), color, 0.4 + 0.6 * dry);

        // The wind draws dust out into streaks.
        const Spot downwind{(spot.x + 0.45 * spot.z) / 3, spot.z - 0.45 * spot.x};
        color = tinted(color, DRIFT, smoothStep(0.05, 0.5, noise(4, downwind, 5, 2)) * (1 - rock) * dry * 0.7);
        color = tinted(color, BEACH, smoothStep(0.55, 0.1, height) * smoothStep(-1.2, -0.1, height));
        color = tinted(color, TRODDEN, wear(spot));
        color = tinted(color, SUMMIT, smoothStep(3, 10, height));
        color = tinted(color, SHADE, 1 - mSunlight.sample(spot));
        const double strata = std::sin(3.4 * height + 2 * noise(5, spot, 25, 1));
        return color.shaded(1 + 0.1 * strata * rock + 0.05 * noise(6, spot, 2.7, 1));
    }

    double sunlight(Spot spot) const {
        const double height = mHeights.sample(spot);
        double horizon = 0;
        for (int step = 1; step <= LONGEST_SHADOW; ++step) {
            horizon = std::max(horizon, (mHeights.sample(spot + TOWARDS_SUN * step) - height) / step);
        }
        return smoothStep(SUN_RISE + 0.15, SUN_RISE - 0.3, horizon);
    }

    /// Edges catch light and hollows lose it. Slopes that the client's light misses get some back, as from the sky.
    double light(Spot spot) const {
        const double height = mHeights.sample(spot);
        const double edge = std::clamp(0.45 * (height - mNearMean.sample(spot)), -0.14, 0.2);
        const double hollow = std::clamp(0.1 * (height - mWideMean.sample(spot)), -0.14, 0.08);
        const Spot rise = mHeights.gradient(spot);
        const double averted = smoothStep(0.2, 1.4, rise.x * TOWARDS_SUN.x + rise.z * TOWARDS_SUN.z);
        return (1 + edge + hollow) * mix(0.7, 1, mSunlight.sample(spot)) * (1 + 0.75 * averted);
    }

    const Field& mHeights;
    const Settlement& mSettlement;
    int mSeed;
    Field mNearMean;
    Field mWideMean;
    Field mSunlight;
};

} // namespace

std::vector<TerrainVertex> paintVertices(const Field& heights, const Settlement& settlement, int seed) {
    const Painter painter(heights, settlement, seed);
    std::vector<TerrainVertex> vertices(Field::SIDE * Field::SIDE);
    parallelFor(Field::SIDE, [&](int row) {
        for (int column = 0; column < Field::SIDE; ++column) {
            vertices[row * Field::SIDE + column] =
                painter.vertex({1.0 * column - Field::EDGE, 1.0 * row - Field::EDGE});
        }
    });
    return vertices;
}

} // namespace quellan::bake::map
