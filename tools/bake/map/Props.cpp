#include "bake/map/Props.h"

#include <algorithm>
#include <array>
#include <optional>

#include "bake/ground/PropKinds.h"
#include "bake/map/Plan.h"
#include "bake/toolbox/Noise.h"
#include "system/math/Random.h"

namespace quellan::bake::map {

namespace {

using ground::PropKind;

/// At most one sprite to a square of this side, which keeps the layers' pools from running full.
constexpr int CELL = 5;
/// The lifts choose the layers: marks in the ground lie under the vegetation, and what stands up lies over it.
constexpr float FLAT_LIFT = 0.02F;
constexpr float STANDING_LIFT = 0.15F;

bool isDryAndGentle(const Field& heights, Spot centre, double radius) {
    return std::ranges::all_of(std::array<Spot, 5>{{{0, 0}, {1, 0}, {-1, 0}, {0, 1}, {0, -1}}}, [&](Spot direction) {
        const Spot spot = centre + direction * radius;
        return heights.sample(spot) > 0.1 && heights.slope(spot) < 0.55;
    });
}

/// Plants gather in woods and by the water, boulders under the cliffs.
std::optional<PropKind> chooseKind(double woodland, double height, double relief, double chance) {
    if (woodland > 0.12) {
        return chance < 0.85 ? PropKind::Grove : PropKind::Plants;
    }
    if (relief > height + 0.15 && chance < 0.6) {
        return PropKind::Boulders;
    }
    if ((woodland > 0 || relief < 0.4) && chance < 0.55) {
        return PropKind::Plants;
    }
    constexpr std::array STRAYS{PropKind::Gravel,   PropKind::Gravel, PropKind::Boulders,
                                PropKind::Boulders, PropKind::Cracks, PropKind::Plants};
    const auto index = static_cast<size_t>((1 - chance) * 2 * STRAYS.size());
    return index < STRAYS.size() ? std::optional(STRAYS[index]) : std::nullopt;
}

} // namespace

GroundSpriteRecords scatterProps(const Field& heights, const Settlement& settlement, int seed) {
    const Field relief = heights.blurred(3);
    const Noise woods(seed + 1);
    Random random(seed);
    GroundSpriteRecords records;
    constexpr int REACH = static_cast<int>(Plan::REACH);
    for (int z = -REACH; z < REACH; z += CELL) {
        for (int x = -REACH; x < REACH; x += CELL) {
            const Spot spot{x + 0.7 * CELL * random.randomNumber(), z + 0.7 * CELL * random.randomNumber()};
            const auto kind = chooseKind(woods.fractal(spot.x / 24, spot.z / 24, 2), heights.sample(spot),
                                         relief.sample(spot), random.randomNumber());
            const double wanted = (kind == PropKind::Grove ? 2.5 : 1.5) + 0.6 * random.randomNumber();
            const double room = std::min(settlement.fromSite.sample(spot), settlement.fromTrack.sample(spot) - 0.2);
            const double size = std::min(wanted, room);
            if (!kind || size < 0.6 * wanted || spot.length() > Plan::REACH ||
                !isDryAndGentle(heights, spot, 0.7 * size)) {
                continue;
            }
            const bool flat = kind == PropKind::Cracks || kind == PropKind::Gravel;
            // Only flat ones are turned: the others have their shadows painted on.
            records.sprites.push_back(
                {.type = static_cast<int8_t>(ground::propType(*kind, random.nextMax(ground::PROP_VARIANTS))),
                 .x = static_cast<float>(spot.x),
                 .z = static_cast<float>(spot.z),
                 .yOffset = flat ? FLAT_LIFT : STANDING_LIFT,
                 .halfWidth = static_cast<float>(size),
                 .halfHeight = static_cast<float>(size),
                 .rotation = flat ? 90.0F * static_cast<float>(random.nextMax(4)) : 0});
        }
    }
    return records;
}

} // namespace quellan::bake::map
