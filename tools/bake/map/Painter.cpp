#include "bake/map/Painter.h"

#include <algorithm>
#include <cmath>
#include <ranges>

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
constexpr Color BEACH{1.1, 1.08, 1};
constexpr Color CRAG{0.76, 0.74, 0.72};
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
          mCourses(Field::generate([this](Spot spot) { return noise(6, spot, 25, 3, 0.35); })),
          mBeds(Field::generate([this](Spot spot) { return bed(spot); })),
          mOutcrops(Field::generate([this](Spot spot) { return outcrop(spot); })),
          mCarved(Field::generate([this](Spot spot) { return carvedHeight(spot); })),
          mSunlight(Field::generate([this](Spot spot) { return sunlight(spot); }).blurred(1)) {}

    TerrainVertex vertex(Spot spot) const {
        constexpr double STEPS = 128;
        const Spot rise = mHeights.gradient(spot);
        const double rock = rockiness(spot);
        const Color color = tint(spot, rock);
        return {
            .position = {static_cast<float>(spot.x), coarse(mHeights.sample(spot), STEPS), static_cast<float>(spot.z)},
            .normal = coarse(normal(mHeights, spot)),
            // The passes take a normal map's red along the negative tangent, and its u runs along x.
            .tangent = coarse(V3D{-1, -rise.x, 0}.normalized()),
            .red = coarse(color.r, STEPS / 2),
            .green = coarse(color.g, STEPS / 2),
            .blue = coarse(color.b, STEPS / 2),
            .alpha = coarse(1 - rock, STEPS / 8),
            .shadow = coarse(light(spot), STEPS / 2)};
    }

private:
    double noise(int layer, Spot spot, double size, int octaves, double gain = 0.55) const {
        return Noise(mSeed * 100 + 50 + layer).fractal(spot.x / size, spot.z / size, octaves, gain);
    }

    /// 1 on sites and tracks, 0 a few steps away.
    double wear(Spot spot) const {
        return std::max(smoothStep(2.2, -0.5, mSettlement.fromSite.sample(spot)),
                        0.6 * smoothStep(2.2, 0.3, mSettlement.fromTrack.sample(spot)));
    }

    /// 1 on the open plains, 0 on heights, under water and beside the sites.
    double plain(Spot spot) const {
        const double height = mHeights.sample(spot);
        return smoothStep(-0.4, 0.3, height) * smoothStep(2.4, 1.6, height) *
               smoothStep(-0.5, 1.2, mSettlement.fromSite.sample(spot));
    }

    /// Every colony was founded on a stream, so that no player starts on an empty plain.
    double fromHomeStream(Spot spot) const {
        constexpr double LENGTH = 24;
        double nearest = LENGTH;
        for (const Site& site : mSettlement.sites | std::views::take_while(&Site::isColony)) {
            if (const Spot offset = spot - site.spot; offset.length() < 2 * LENGTH) {
                const double bend = -0.2 * offset.x + 1.5 * std::sin(0.5 * offset.x + site.id);
                const double driedUp = 3 * smoothStep(LENGTH / 2, LENGTH, std::abs(offset.x));
                nearest = std::min(nearest, 0.85 * std::abs(offset.z + 3 + bend) + driedUp);
            }
        }
        return nearest;
    }

    /// 1 in the beds of streams that once wound across the plains.
    double bed(Spot spot) const {
        const double fromCourse = std::abs(mCourses.sample(spot)) / std::max(mCourses.slope(spot), 0.012);
        const double fromMiddle = std::min(fromCourse, fromHomeStream(spot));
        const double halfWidth = 1.15 + 0.6 * noise(7, spot, 15, 1);
        return plain(spot) * smoothStep(halfWidth + 0.5, halfWidth - 0.5, fromMiddle);
    }

    /// 1 on the patches between the beds where the wind has laid the rock bare.
    double outcrop(Spot spot) const {
        return plain(spot) * (1 - mBeds.sample(spot)) * smoothStep(0.19, 0.28, noise(8, spot, 9.5, 2));
    }

    /// The shape that the light shows. The ground itself stays smooth for the tracks.
    double carvedHeight(Spot spot) const {
        return mHeights.sample(spot) - 0.3 * mBeds.sample(spot) + 0.25 * mOutcrops.sample(spot);
    }

    static V3D normal(const Field& heights, Spot spot) {
        const Spot rise = heights.gradient(spot);
        return V3D{-rise.x, 1, -rise.z}.normalized();
    }

    double shore(Spot spot) const {
        const double height = mHeights.sample(spot);
        return smoothStep(0.42, 0.2, height + 0.12 * noise(3, spot, 6, 2)) * smoothStep(-1.1, -0.1, height);
    }

    double crag(Spot spot) const {
        const double height = mHeights.sample(spot);
        const double ragged = noise(0, spot, 4, 2);
        const double cliff = smoothStep(0.4, 0.54, mHeights.slope(spot) + 0.1 * ragged) * smoothStep(0.4, 1.2, height);
        const double alpine = smoothStep(6.2, 7.5, height + 1.5 * ragged);
        return std::max(cliff, alpine);
    }

    double rockiness(Spot spot) const {
        return std::max({crag(spot), 0.85 * shore(spot), mBeds.sample(spot), mOutcrops.sample(spot)});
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
        color = tinted(color, CRAG, crag(spot));
        color = tinted(color, CRAG, 0.4 * mOutcrops.sample(spot) * (1 - shore(spot)));
        color = tinted(color, TRODDEN, wear(spot));
        color = tinted(color, SUMMIT, smoothStep(2, 9, height));
        color = tinted(color, SHADE, 1 - mSunlight.sample(spot));
        const double strata = std::sin(4 * height + 2 * noise(5, spot, 25, 1));
        return color.shaded(1 + 0.11 * strata * rock * smoothStep(1.2, 2, height));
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
        const double facing =
            std::max(0.0, dot(normal(mCarved, spot), V3D{TOWARDS_SUN.x, SUN_RISE, TOWARDS_SUN.z}) / SUN_RISE);
        const double wanted = SKYLIGHT + (1 - SKYLIGHT) * facing * mix(0.3, 1, mSunlight.sample(spot));
        // Pale rock in full sun would burn out.
        const double softened = std::min(wanted, mix(wanted, 1, 0.5));
        const double given = 0.2 + 0.9 * std::max(0.03, dot(normal(mHeights, spot), CLIENT_LIGHT));
        return (1 + edge + hollow) * softened / given;
    }

    const Field& mHeights;
    const Settlement& mSettlement;
    int mSeed;
    Field mNearMean;
    Field mWideMean;
    /// The dry beds run where this is 0.
    Field mCourses;
    Field mBeds;
    Field mOutcrops;
    Field mCarved;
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
