#include "bake/map/Landscape.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <numbers>
#include <utility>
#include <vector>

#include "bake/toolbox/Color.h"
#include "bake/toolbox/Noise.h"
#include "system/math/Random.h"

namespace quellan::bake::map {

namespace {

constexpr double PLAIN = 0.95;
constexpr double SEA_FLOOR = -3.4;
/// Below the lowest eye of the camera, with room to spare.
constexpr double SUMMIT = 11;
constexpr double COAST_RADIUS = 462;
/// The seas leave every colony about this much land on all sides.
constexpr double HOMELAND = 54;
constexpr int SMALL_CRATERS = 420;
/// No small crater comes nearer to a colony.
constexpr double COLONY_CLEARING = 21;

/// Where a spot lies among the regions.
struct Whereabouts {
    int colony = 0;
    double fromColony = INFINITY;
    double fromBorder = 0;
    /// From the straight way between the two nearest colonies.
    double fromPass = 0;
};

/// What a colony has in sight, so that no player starts on an empty plain.
struct Landmarks {
    Circle pond;
    Circle butte;
};

class Landscape {
public:
    explicit Landscape(const Plan& plan) : mPlan(plan), mRandom(plan.seed) {
        for (const Spot& colony : plan.colonies) {
            mLandmarks.push_back(placeLandmarks(colony));
        }
    }

    Field shape() {
        Field heights = Field::generate([this](Spot spot) { return heightAt(spot); });
        for (const Circle& crater : mPlan.craters) {
            strike(heights, crater);
        }
        for (int i = 0; i < SMALL_CRATERS; ++i) {
            const Spot spot = Spot::polar(between(0, 2 * std::numbers::pi), COAST_RADIUS * std::sqrt(between(0, 1)));
            const double radius = 3.5 + 5 * std::pow(between(0, 1), 3);
            const double fromColony = distance(spot, mPlan.colonies[mPlan.nearestColony(spot)]);
            if (fromColony > COLONY_CLEARING + radius && std::abs(heights.sample(spot) - PLAIN) < 0.6) {
                strike(heights, {spot, radius});
            }
        }
        return heights;
    }

private:
    double between(double min, double max) { return mix(min, max, mRandom.randomNumber()); }

    /// Each `layer` is a noise of its own, with features about `size` units wide.
    double noise(int layer, Spot spot, double size, int octaves = 1) const {
        return Noise(mPlan.seed * 100 + layer).fractal(spot.x / size, spot.z / size, octaves);
    }

    Spot warped(int layer, Spot spot, double size, double amount) const {
        return spot + Spot{noise(layer, spot, size, 2), noise(layer + 1, spot, size, 2)} * amount;
    }

    /// The camera starts by looking north, so they flank the first factories there.
    Landmarks placeLandmarks(Spot colony) {
        const double side = mRandom.nextMax(2) == 0 ? 1 : -1;
        const auto place = [&](double turn, double away) {
            return colony + Spot::polar(std::numbers::pi / 2 + turn, away);
        };
        return {{place(side * between(1.35, 1.55), between(17, 18)), between(6.5, 7.5)},
                {place(-side * between(1.25, 1.45), between(15.5, 16.5)), between(3.8, 4.8)}};
    }

    Whereabouts locate(Spot spot) const {
        Whereabouts where;
        int second = 0;
        double fromSecond = INFINITY;
        for (int i = 0; i < std::ssize(mPlan.colonies); ++i) {
            const double away = distance(spot, mPlan.colonies[i]);
            if (away < where.fromColony) {
                second = std::exchange(where.colony, i);
                fromSecond = std::exchange(where.fromColony, away);
            } else if (away < fromSecond) {
                second = i;
                fromSecond = away;
            }
        }
        const Spot way = mPlan.colonies[second] - mPlan.colonies[where.colony];
        const Spot offset = spot - mPlan.colonies[where.colony];
        where.fromBorder = (fromSecond - where.fromColony) / 2;
        where.fromPass = std::abs(dot(way.sideways(), offset)) / way.length();
        return where;
    }

    /// Gentle enough to drive anywhere: swells, low shelves, and fields of dunes with their steep side downwind.
    double plains(Spot spot) const {
        const double shelf = smoothStep(0.02, 0.14, noise(1, spot, 21, 3));
        const double phase = 1.05 * (0.8 * spot.x + 0.6 * spot.z) + 4 * noise(6, spot, 13);
        const double dunes = std::sin(phase + 0.5 * std::sin(phase)) * smoothStep(0.05, 0.4, noise(7, spot, 34));
        return PLAIN + 0.35 * noise(0, spot, 42, 2) + 0.36 * (shelf - 0.3) + 0.19 * dunes;
    }

    /// Flat storeys on a skirt of rubble. `rise` is about the distance inwards from the foot of the cliff.
    static double mesa(double rise) {
        return 0.6 * smoothStep(-3.5, 1.5, rise) + 1.9 * smoothStep(-0.5, 1.6, rise) +
               1.5 * smoothStep(4.4, 6.3, rise) + 1.2 * smoothStep(8.5, 10.3, rise);
    }

    double mountains(Spot spot, double strength) const {
        if (strength <= 0) {
            return 0;
        }
        // The flanks of cells meet in straight, sharp crests.
        const auto facets = [&](int layer, double size) {
            const Noise::Cell cell = Noise(mPlan.seed + layer).cell(spot.x / size, spot.z / size);
            return cell.secondNearest - cell.nearest;
        };
        const double crests = Noise(mPlan.seed).ridged(spot.x / 34, spot.z / 34, 2, 0.4);
        return strength * (0.4 + 4.6 * crests * crests + 4.6 * facets(1, 14) + 1.5 * facets(2, 5.5));
    }

    /// About the distance from the shore of the nearest sea or of the ocean; negative on land.
    double offshore(Spot spot, double fromColony) const {
        const double fromEdge = Field::EDGE - std::max(std::abs(spot.x), std::abs(spot.z));
        double open = std::max(spot.length() - COAST_RADIUS - 210 * noise(9, spot, 170, 2), 24 - fromEdge);
        for (const Circle& sea : mPlan.seas) {
            open = std::max(open, sea.radius - distance(spot, sea.centre));
        }
        for (const Strait& strait : mPlan.straits) {
            open = std::max(open, strait.halfWidth - strait.distanceTo(spot));
        }
        const double shore = std::min(open, fromColony - HOMELAND) + 24 * noise(2, spot, 48, 3);
        const double islands = 45 * (0.36 - noise(8, spot, 36, 2));
        return std::min(shore, std::max(islands, 9 - shore));
    }

    double heightAt(Spot spot) const {
        const Spot bent = warped(10, spot, 60, 15);
        const Spot frayed = warped(12, spot, 7, 2.4);
        const Whereabouts home = locate(spot);
        const Whereabouts region = locate(bent);
        const Landmarks& landmarks = mLandmarks[home.colony];
        const auto inside = [&](const Circle& circle) { return circle.radius - distance(frayed, circle.centre); };

        // Borders are ridges in some parts of the planet and sounds in others, always with a pass between neighbours.
        const double border = smoothStep(23, 3, region.fromBorder) * smoothStep(4, 18, region.fromPass);
        const double upland = noise(3, spot, 150);
        const double ridge = border * smoothStep(-0.14, 0.02, upland);
        const double sound = border * smoothStep(-0.02, -0.2, upland);

        // One noise makes mesas of its peaks and ponds of its hollows, so that the two never collide.
        const double wild =
            smoothStep(14, 30, home.fromColony) * smoothStep(4, 16, region.fromPass + 0.4 * region.fromBorder);
        const double relief = 26 * wild * (noise(4, frayed, 30, 2) + 0.12 * upland);
        const double wet = std::max({-relief - 8, inside(landmarks.pond) - 1.5, 22 * sound - 8 - relief / 2, //
                                     offshore(frayed, home.fromColony)});
        const double buttresses = 2.2 * (0.45 - Noise(mPlan.seed).cell(spot.x / 4.2, spot.z / 4.2).nearest);
        const double rise = std::max(relief - 7, inside(landmarks.butte)) + buttresses;

        const double highland = mesa(rise) * (1 - ridge) + mountains(spot + (frayed - spot) * 0.4, ridge);
        const double land = plains(spot) + highland * smoothStep(0, -11, wet);
        const double floor = SEA_FLOOR + 0.7 * noise(5, spot, 11, 2);
        const double beach = mix(land, 0.15, smoothStep(-4.5, 0.5, wet));
        const double depth = 0.3 * smoothStep(-1.4, 2, wet) + 0.7 * smoothStep(0.5, 9, wet);
        return std::min(SUMMIT, mix(beach, floor, depth));
    }

    /// A bowl within a raised rim. Large ones are deep enough to hold a lake, around a central peak.
    static void strike(Field& heights, const Circle& crater) {
        constexpr double REACH = 1.7;
        const double rim = std::min(0.17 * crater.radius, 3.8);
        const double floor = std::max(PLAIN - 0.3 * crater.radius + 0.35, SEA_FLOOR);
        const double peak = crater.radius > 15 ? 5.5 : 0;
        heights.edit({crater.centre, REACH * crater.radius}, [&](double height, double away) {
            const double r = away / crater.radius;
            const double outside =
                mix(height, PLAIN, 0.7 * smoothStep(REACH, 1, r)) + rim * std::pow(smoothStep(REACH, 0.9, r), 2);
            return mix(outside, floor + peak * smoothStep(0.28, 0, r), smoothStep(1.02, 0.35, r));
        });
    }

    const Plan& mPlan;
    Random mRandom;
    std::vector<Landmarks> mLandmarks;
};

} // namespace

Field shapeLandscape(const Plan& plan) {
    return Landscape(plan).shape();
}

} // namespace quellan::bake::map
