#include <cmath>
#include <numbers>

#include "bake/ground/Patterns.h"
#include "bake/ground/Tile.h"

namespace quellan::bake::ground {

namespace {

constexpr int SIZE = 512;
constexpr double TURN = 2 * std::numbers::pi;

/// 1 within the dots of various sizes that `share` of the cells hold.
double dots(const Tile& tile, uint32_t seed, int count, double share, double radius) {
    const Noise::Cell cell = tile.cell(seed, count);
    const double size = radius * (0.45 + 0.55 * cell.shade / share);
    return cell.shade < share ? smoothStep(size, 0.7 * size, cell.nearest) : 0;
}

/// Lays pebbles, with their shadows and lit sides, on a colour.
Color strew(Color color, const Color& stone, const Tile& tile, uint32_t seed, int count, double share) {
    constexpr double RADIUS = 0.2;
    const Tile here = tile.warped(seed, 2 * count, 0.07 / count);
    const double body = dots(here, seed, count, share, RADIUS);
    const double behind = dots(here.sunward(0.07 / count), seed, count, share, RADIUS);
    return mix(color.shaded(1 - 0.22 * behind), stone.shaded(1.3 - 0.28 * behind), 0.8 * body);
}

/// Crests that wander and fork, -1 to 1. Whole numbers of them cross each edge.
double ripples(const Tile& tile, int alongU, int alongV, int wander) {
    const double phase = TURN * (alongU * tile.u + alongV * tile.v + 1.1 * tile.noise(40, wander, 2, 0.35));
    return std::sin(phase + 0.5 * std::sin(phase));
}

/// Small craters: -1 in the bowl, a little above 0 on the rim.
double pits(const Tile& tile, uint32_t seed, int count, double share) {
    const Noise::Cell cell = tile.cell(seed, count);
    if (cell.shade > share) {
        return 0;
    }
    const double r = cell.nearest / (0.1 + 0.12 * cell.shade / share);
    const double apart = smoothStep(0, 0.15, cell.secondNearest - cell.nearest);
    return apart * (0.45 * smoothStep(1.8, 0.9, r) - 1.3 * smoothStep(1, 0.2, r));
}

} // namespace

Image soil(RecipeLine& settings) {
    const Color dark = settings.color();
    const Color light = settings.color();
    const Color patches = settings.color();
    const Color stone = settings.color();
    const double cover = settings.number(0, 1);
    const double grass = settings.number(0, 1);
    return Image::generate(SIZE, SIZE, [&](double u, double v) {
        const Tile tile{u, v};
        Color color = mix(dark, light, 0.5 + 0.45 * tile.noise(1, 16, 5, 0.9));
        const double patch = tile.noise(2, 14, 4, 0.65) + 0.7 * (cover - 0.5);
        color = mix(color, patches, 0.36 * smoothStep(-0.01, 0.03, patch));

        const Noise::Cell plate = tile.warped(3, 30, 0.006).cell(5, 19);
        const double crack = smoothStep(0.07, 0.01, plate.secondNearest - plate.nearest);
        color = color.shaded(1 - 0.1 * (1 - grass) * crack * smoothStep(-0.1, 0.4, tile.noise(6, 7)));

        const double tufts = tile.noise(7, 64, 2) - tile.sunward(0.004).noise(7, 64, 2);
        color = color.shaded(1 + (0.035 + 0.075 * grass) * tufts + 0.025 * tile.noise(8, 200));
        color = strew(color, stone, tile, 10, 44, 0.14 - 0.1 * grass);
        return grass < 1 ? strew(color, stone, tile, 20, 21, 0.07) : color;
    });
}

Image rock(RecipeLine& settings) {
    const Color dark = settings.color();
    const Color light = settings.color();
    const Color seams = settings.color();
    // Angular slabs of two sizes, each at a level of its own, so that they catch light and shade each other.
    const auto level = [](const Tile& place) {
        const Tile tile = place.warped(1, 14, 0.005);
        return 0.65 * tile.cell(3, 10).shade + 0.35 * tile.cell(4, 23).shade;
    };
    return Image::generate(SIZE, SIZE, [&](double u, double v) {
        const Tile tile{u, v};
        const double here = level(tile);
        const Color face = mix(dark, light, 0.1 + 0.8 * here + 0.25 * tile.noise(8, 24, 4, 0.8));
        const double step = (level(tile.sunward(0.003)) + level(tile.sunward(0.007))) / 2 - here;
        return mix(face, seams, 0.75 * smoothStep(0.03, 0.35, step)).shaded(1 + 0.14 * smoothStep(-0.03, -0.3, step));
    });
}

Image sand(RecipeLine& settings) {
    const Color dark = settings.color();
    const Color light = settings.color();
    return Image::generate(SIZE, SIZE, [&](double u, double v) {
        const Tile tile{u, v};
        const double crests = ripples(tile, 5, 12, 4) * (0.7 + 0.5 * tile.noise(1, 6));
        return mix(dark, light, 0.5 + 0.3 * crests + 0.3 * tile.noise(2, 14, 5, 0.8));
    });
}

Image relief(RecipeLine& settings) {
    const double rippled = settings.number(0, 2);
    const double pitted = settings.number(0, 2);
    const double swell = settings.number(0, 2);
    return normalMap(2 * SIZE, 2 * SIZE, [&](double u, double v) {
        const Tile tile{u, v};
        const double drifts = smoothStep(-0.05, 0.4, tile.noise(1, 5, 2));
        const double strata = tile.noise(2, 9, 4, 0.45);
        const double ledges = smoothStep(0, 0.09, strata) + smoothStep(0.26, 0.34, strata);
        return swell * 0.004 * tile.noise(3, 8, 4, 0.42) + 0.0008 * pitted * ledges * (1 - drifts) +
               rippled * 0.0006 * drifts * ripples(tile, 17, 38, 9) +
               pitted * (0.0028 * pits(tile, 4, 9, 0.13) + 0.001 * pits(tile, 5, 22, 0.08));
    });
}

Image growth(RecipeLine& settings) {
    const Color dark = settings.color();
    const Color light = settings.color();
    const Color blossom = settings.color();
    const double cover = settings.number(0.01, 1);
    return Image::generate(SIZE, SIZE, [&](double u, double v) {
        const Tile tile{u, v};
        const double bed = smoothStep(0, 0.3, tile.noise(1, 7, 3, 0.7) + 0.6 * (cover - 0.5));
        const double tuft = dots(tile.warped(2, 150, 0.002), 4, 84, 0.8, 0.48);
        const double flower = dots(tile, 5, 60, 0.12 * cover, 0.24) * bed;
        const Color leaves = mix(dark, light, 0.5 + 0.9 * tile.noise(6, 40, 2));
        // The pass dims it by the light that it catches.
        return mix(leaves, blossom, flower).shaded(1.15).withAlpha(std::max(bed * (0.04 + 0.24 * tuft), 0.55 * flower));
    });
}

} // namespace quellan::bake::ground
