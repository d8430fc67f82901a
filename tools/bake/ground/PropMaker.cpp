/*
 * Builds a ground sprite by scattering stones, crystals or crowns over a Diorama, or by painting
 * cracks as its ground. make picks the recipe for the kind, cluster chooses places and sizes, and
 * the add methods turn each into solids. All of them draw from one random generator, seeded with
 * the sprite type, so a style, kind and variant always give the same sprite. An added, dropped or
 * moved draw changes all that follows it. No statement draws twice, because C++ leaves the order
 * of arguments and most operands open.
 */
#include "bake/ground/PropMaker.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <string_view>
#include <utility>

#include "bake/toolbox/Noise.h"

namespace quellan::bake::ground {

namespace {

constexpr double TURN = 2 * std::numbers::pi;
/// Nothing reaches further from the centre, which leaves room for the shadows.
constexpr double REACH = 0.43;

PropStyle::Plants readPlants(RecipeLine& settings) {
    // The position of a name becomes the enum's value, so the names must keep the order of
    // PropStyle::Plants.
    constexpr std::array<std::string_view, 3> NAMES{"crystals", "scrub", "trees"};
    const auto* found = std::ranges::find(NAMES, settings.word());
    if (found == NAMES.end()) {
        settings.fail("plants are crystals, scrub or trees");
    }
    return static_cast<PropStyle::Plants>(found - NAMES.begin());
}

} // namespace

PropStyle PropStyle::read(RecipeLine& settings) {
    // Braces make C++ evaluate these calls from left to right, which sets the order of the words
    // in a recipe. It has to match the order of the fields.
    return {settings.color(), settings.color(), readPlants(settings), settings.color(), settings.color()};
}

Diorama PropMaker::make(const PropStyle& style, PropKind kind, int variant) {
    PropMaker maker(style, propType(kind, variant));
    switch (kind) {
        case PropKind::Boulders:
            maker.cluster(&PropMaker::addStone, 11, 0.19, 0.03);
            break;
        case PropKind::Gravel:
            maker.cluster(&PropMaker::addStone, 26, 0.05, 0.016);
            break;
        case PropKind::Cracks:
            maker.crackGround();
            break;
        case PropKind::Plants:
            maker.addPlants(5);
            break;
        case PropKind::Grove:
            maker.addPlants(17);
            break;
    }
    // A member of a local variable is not moved by itself on return; without std::move all 480 *
    // 480 points would be copied.
    return std::move(maker.mDiorama);
}

void PropMaker::cluster(AddOne addOne, int count, double largest, double smallest) {
    // The golden angle spreads any number of them evenly.
    constexpr double GOLDEN_ANGLE = 2.4;
    const double start = between(0, TURN);
    for (int i = 0; i < count; ++i) {
        // Runs from near 0 to near 1 and drives both size and distance. For thing 5 of 11 stones,
        // with each draw at its middle, it is 0.5, which gives a radius of about 0.064 and a
        // distance of about 0.245.
        const double outwards = (i + between(0.1, 0.9)) / count;
        const double radius = mix(smallest, largest, std::pow(1 - outwards, 2) * between(0.7, 1));
        // The square root keeps the density even, as the area grows with the square of the
        // distance. Larger things are held further in, so that their rims stay on the square.
        const double away = (REACH - 1.3 * radius) * std::sqrt(outwards) * between(0.9, 1.1);
        const double angle = start + GOLDEN_ANGLE * i + between(-0.5, 0.5);
        (this->*addOne)(0.5 + away * std::cos(angle), 0.5 + away * std::sin(angle), radius);
    }
}

void PropMaker::addPlants(int count) {
    switch (mStyle.plants) {
        case PropStyle::Plants::Crystals:
            // Each crystal brings three splinters, so fewer are set: 3 for a count of 5, and 6 for
            // 17.
            cluster(&PropMaker::addCrystal, count / 4 + 2, 0.1, 0.035);
            break;
        case PropStyle::Plants::Scrub:
            cluster(&PropMaker::addCrown, count, 0.105, 0.04);
            break;
        case PropStyle::Plants::Trees:
            cluster(&PropMaker::addCrown, count, 0.16, 0.085);
            break;
    }
}

// Cuts a solid from a slightly tilted top and six slopes by taking the lowest of them at each
// place. With a top of 0.5 and no tilt, a slope of steepness 1.5 leaves the top at a third of the
// radius and meets the ground at two thirds. A top of 1 leaves almost no flat part, which makes a
// crystal's point.
void PropMaker::addFaceted(double u, double v, double radius, double top, const Color& foot, const Color& crown) {
    constexpr int FACETS = 6;
    std::array<std::pair<double, double>, FACETS> slopes;
    const double start = between(0, TURN);
    for (int i = 0; i < FACETS; ++i) {
        const double angle = start + TURN * (i + between(-0.25, 0.25)) / FACETS;
        const double steepness = between(1.25, 1.8);
        slopes[i] = {steepness * std::cos(angle), steepness * std::sin(angle)};
    }
    const double tilt = between(-0.25, 0.25);
    mDiorama.addSolid(u, v, radius, [&](double dx, double dy) {
        double height = top + tilt * (dx + dy);
        for (const auto& [alongX, alongY] : slopes) {
            height = std::min(height, 1 - alongX * dx - alongY * dy);
        }
        return Diorama::Point{1.6 * radius * height, mix(foot, crown, smoothStep(-0.3, top, height))};
    });
}

void PropMaker::addStone(double u, double v, double radius) {
    const double top = between(0.45, 0.65);
    addFaceted(u, v, radius, top, mStyle.darkStone, mix(mStyle.darkStone, mStyle.lightStone, between(0.6, 1)));
}

void PropMaker::addCrystal(double u, double v, double radius) {
    addFaceted(u, v, radius, 1, mStyle.darkPlant, mStyle.lightPlant);
    for (int i = 0; i < 3; ++i) {
        const double angle = between(0, TURN);
        addFaceted(u + radius * std::cos(angle), v + radius * std::sin(angle), 0.55 * radius, 1, mStyle.darkPlant,
                   mStyle.lightPlant);
    }
}

void PropMaker::addCrown(double u, double v, double radius) {
    constexpr int LOBES = 8;
    const double tone = between(0.5, 1);
    for (int lobe = 0; lobe < LOBES; ++lobe) {
        // Lobe 0 sits in the middle, so the other seven share the full turn.
        const double angle = TURN * (lobe + between(-0.3, 0.3)) / (LOBES - 1);
        const double away = lobe == 0 ? 0 : radius * between(0.42, 0.58);
        const double size = radius * (lobe == 0 ? 0.62 : between(0.34, 0.44));
        mDiorama.addSolid(u + away * std::cos(angle), v + away * std::sin(angle), size, [&](double dx, double dy) {
            const double inside = 1 - dx * dx - dy * dy;
            // Half a ball, raised by 0.45 of the crown's radius. Outside the ball the height is 0,
            // which addSolid ignores.
            const double height = inside > 0 ? 0.45 * radius + size * std::sqrt(inside) : 0;
            const double light = tone * smoothStep(0.4, 1.15, height / radius);
            return Diorama::Point{height, mix(mStyle.darkPlant, mStyle.lightPlant, light)};
        });
    }
}

// Uses setGround because no height here is above 0, and addSolid would drop them all. Cracks run
// where the two nearest cell points are about equally far.
void PropMaker::crackGround() {
    const Noise noise(mRandom.randomInt());
    mDiorama.setGround([&](double dx, double dy) {
        const Noise::Cell plate = noise.cell(4 * dx + 0.2 * noise.smooth(7 * dx, 7 * dy), 4 * dy);
        const double crack = smoothStep(0.12, 0.02, plate.secondNearest - plate.nearest);
        const double fade = smoothStep(0.85, 0.3, std::hypot(dx, dy) + 0.15 * noise.smooth(2 * dx, 2 * dy));
        const Color color = mix(mStyle.lightStone, mStyle.darkStone.shaded(0.7), crack);
        // The fade reaches 0 before the corners, so the patch has no square outline.
        return Diorama::Point{-0.006 * crack, color.withAlpha(fade * mix(0.2, 0.55, crack))};
    });
}

} // namespace quellan::bake::ground
