#include "bake/map/Painter.h"

#include "bake/frame/Parallel.h"
#include "bake/toolbox/Color.h"
#include "bake/toolbox/Noise.h"

namespace quellan::bake::map {

namespace {

/// Factors on the textures' colours.
constexpr Color WARM{1.05, 1.04, 0.99};
constexpr Color COOL{0.92, 0.92, 0.96};
constexpr Color DRIFT{1.17, 1.19, 1.12};
constexpr Color DUSKY{0.82, 0.84, 0.92};
constexpr Color BEACH{1.36, 1.3, 1.18};
constexpr Color TRODDEN{1.08, 1.06, 1.08};
constexpr Color SUMMIT{1.1, 1.1, 1.14};
constexpr Color SHADE{0.93, 0.97, 1.1};

constexpr V3D CLIENT_LIGHT{0.408, 0.816, 0.408};
/// The baked sun stands lower than the client's light and more to the side, for shadows that show the relief.
constexpr Spot TOWARDS_SUN{0.92, 0.39};
constexpr double SUN_RISE = 0.6;
constexpr int LONGEST_SHADOW = 16;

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
            .normal = coarse(normal(spot)),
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

    V3D normal(Spot spot) const {
        const Spot rise = mHeights.gradient(spot);
        return V3D{-rise.x, 1, -rise.z}.normalized();
    }

    double shore(Spot spot) const {
        const double height = mHeights.sample(spot);
        return smoothStep(0.42, 0.2, height + 0.12 * noise(3, spot, 6, 2)) * smoothStep(-1.8, -0.4, height);
    }

    double rockiness(Spot spot) const {
        const double height = mHeights.sample(spot);
        const double ragged = noise(0, spot, 4, 2);
        const double cliff = smoothStep(0.4, 0.54, mHeights.slope(spot) + 0.1 * ragged) * smoothStep(0.4, 1.2, height);
        const double alpine = smoothStep(6.2, 7.5, height + 1.5 * ragged);
        // Paled by its tint, rock also makes the shingle of the shores.
        return std::max({cliff, alpine, 0.85 * shore(spot)});
    }

    Color tint(Spot spot, double rock) const {
        const double height = mHeights.sample(spot);
        const double open = smoothStep(-0.6, 0.4, height) * (1 - rock);
        Color color = tinted(Color::grey(1), mix(COOL, WARM, smoothStep(-0.5, 0.3, noise(2, spot, 55, 2))), open);

        // The wind draws pale dust and dark grit out into streaks.
        const Spot downwind{(spot.x + 0.45 * spot.z) / 2, spot.z - 0.45 * spot.x};
        const double streaks = noise(4, downwind, 7.5, 3);
        color =
            tinted(color, DRIFT, open * (0.6 * smoothStep(0.06, 0.1, streaks) + 0.4 * smoothStep(0.28, 0.32, streaks)));
        color = tinted(color, DUSKY, open * 0.7 * smoothStep(-0.2, -0.26, streaks) * (1 - wear(spot)));
        color = tinted(color, BEACH, shore(spot));
        color = tinted(color, TRODDEN, wear(spot));
        color = tinted(color, SUMMIT, smoothStep(2, 9, height));
        color = tinted(color, SHADE, 1 - mSunlight.sample(spot));
        const double strata = std::sin(4 * height + 2 * noise(5, spot, 25, 1));
        return color.shaded(1 + 0.11 * strata * rock * smoothStep(0.5, 1.5, height));
    }

    double sunlight(Spot spot) const {
        const double height = mHeights.sample(spot);
        double horizon = 0;
        for (int step = 1; step <= LONGEST_SHADOW; ++step) {
            horizon = std::max(horizon, (mHeights.sample(spot + TOWARDS_SUN * step) - height) / step);
        }
        return smoothStep(SUN_RISE + 0.15, SUN_RISE - 0.3, horizon);
    }

    /// Edges catch light and hollows lose it. The client's own light, which would leave the slopes that face the camera
    /// nearly black, is divided out.
    double light(Spot spot) const {
        constexpr double SKYLIGHT = 0.58;
        const double height = mHeights.sample(spot);
        const double edge = std::clamp(0.5 * (height - mNearMean.sample(spot)), -0.1, 0.2);
        const double hollow = std::clamp(0.06 * (height - mWideMean.sample(spot)), -0.05, 0.05);
        const double facing = std::max(0.0, dot(normal(spot), V3D{TOWARDS_SUN.x, SUN_RISE, TOWARDS_SUN.z}) / SUN_RISE);
        const double wanted = SKYLIGHT + (1 - SKYLIGHT) * facing * mix(0.3, 1, mSunlight.sample(spot));
        // Pale rock in full sun would burn out.
        const double softened = std::min(wanted, mix(wanted, 1, 0.5));
        const double given = 0.2 + 0.9 * std::max(0.03, dot(normal(spot), CLIENT_LIGHT));
        return (1 + edge + hollow) * softened / given;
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
