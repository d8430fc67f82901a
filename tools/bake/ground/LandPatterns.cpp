#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <utility>
#include <vector>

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

/// What the normal map holds at one place.
struct Form {
    /// In widths of the texture.
    double height = 0;
    /// The share of the light that it swallows.
    double shade = 0;

    Form operator+(const Form& other) const { return {height + other.height, shade + other.shade}; }
    Form operator*(double amount) const { return {height * amount, shade * amount}; }
};

/// Thin layers of stone, each paler than the one that it lies on.
Form strata(const Tile& tile) {
    const double rise = tile.noise(2, 4, 4, 0.42);
    const auto layer = [&](double from) { return smoothStep(from, from + 0.028, rise); };
    const double layers = layer(-0.3) + layer(-0.08) + layer(0.12) + layer(0.34);
    return {0.0017 * layers, 0.07 * (4 - layers)};
}

/// The forking channels that rain washes out, in ground that stays damp around them.
Form rills(const Tile& place) {
    const Tile tile = place.warped(20, 17, 0.008);
    const double damp = tile.noise(21, 4, 3, 0.45);
    const double channel = smoothStep(0.075, 0.02, std::abs(tile.noise(22, 7, 3, 0.4))) * smoothStep(-0.1, 0.2, damp);
    return {-0.0014 * channel, 0.07 * smoothStep(0, 0.02, damp) + 0.12 * channel};
}

/// Low bushes that stand together.
Form shrubs(const Tile& tile) {
    const Noise::Cell cell = tile.warped(6, 90, 0.003).cell(8, 40);
    const double radius = 0.55 * smoothStep(0.1, 0.45, tile.noise(9, 6, 2) + 0.25 * (cell.shade - 0.5));
    const double within = radius > 0.2 ? std::max(0.0, 1 - std::pow(cell.nearest / radius, 2)) : 0;
    return {0.004 * radius * within, 0.2 * smoothStep(0, 0.3, within)};
}

/// A patchwork of pastures and ploughed strips, with hedges here and there.
Form fields(const Tile& place) {
    // The grid lies askew, so that the repeat hides: 17 squares fill the texture.
    constexpr int SQUARES = 17;
    const Tile tile = place.warped(30, 3, 0.022);
    const double east = 4 * tile.u + tile.v;
    const double south = 4 * tile.v - tile.u;
    const int square = static_cast<int>(std::floor(east) + 4 * std::floor(south)) + SQUARES;
    const auto chance = [&](int of) { return Noise(32).white(square % SQUARES, of); };
    double along = east - std::floor(east);
    double across = south - std::floor(south);
    if (chance(0) < 0.5) {
        std::swap(along, across);
    }

    const int strip = across < chance(1) + 0.3 ? 0 : 1;
    const double inside = smoothStep(0.015, 0.04, std::min({along, across, 1 - along, 1 - across}));
    const double furrows = chance(2 + strip) < 0.45 ? std::sin(14 * TURN * across) : 0;
    constexpr int BUSHES = 11;
    const double size = 0.055 + 0.02 * place.noise(33, 40);
    const double fromBush = std::hypot(along - 0.07, std::remainder(across + 0.5 / BUSHES, 1.0 / BUSHES));
    const double hedge = chance(6) < 0.6 ? std::max(0.0, 1 - std::pow(fromBush / size, 2)) : 0;
    return {0.00026 * furrows * inside + 0.003 * hedge,
            mix(0.25 * chance(4 + strip) * inside, 0.28, smoothStep(0, 0.3, hedge))};
}

} // namespace

Image soil(RecipeLine& settings) {
    const Color dark = settings.color();
    const Color light = settings.color();
    const Color patches = settings.color();
    const Color stone = settings.color();
    const double cover = settings.number(0, 1);
    const double grass = settings.number(0, 1);
    const double strewn = settings.number(0.01, 1);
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
        color = strew(color, stone, tile, 10, 44, strewn);
        return grass < 1 ? strew(color, stone, tile, 20, 21, strewn / 2) : color;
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
        const Color face = mix(dark, light, 0.1 + 0.8 * here + 0.2 * tile.noise(8, 24, 4, 0.8));
        const double step = (level(tile.sunward(0.003)) + level(tile.sunward(0.007))) / 2 - here;
        const Noise::Cell slab = tile.warped(1, 14, 0.005).cell(4, 23);
        const double crack = smoothStep(0.13, 0.03, slab.secondNearest - slab.nearest);
        return mix(face, seams, std::max(0.75 * smoothStep(0.03, 0.35, step), 0.5 * crack))
            .shaded(1 + 0.14 * smoothStep(-0.03, -0.3, step));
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

Image meadow(RecipeLine& settings) {
    const Color dark = settings.color();
    const Color light = settings.color();
    const std::array blossoms{settings.color(), settings.color(), settings.color()};
    return Image::generate(SIZE, SIZE, [&](double u, double v) {
        const Tile tile{u, v};
        Color color = mix(dark, light, 0.5 + 0.8 * tile.noise(1, 40, 3));
        // Each kind grows in clumps of its own, or their colours would blend to grey from afar.
        for (uint32_t kind = 0; kind < blossoms.size(); ++kind) {
            const double clump = smoothStep(-0.1, 0.15, tile.noise(2 + kind, 7 + kind, 2) + (kind == 0 ? 0.4 : -0.3));
            const auto heads = [&](const Tile& at) { return dots(at, 6 + kind, 46, 0.01 + 0.95 * clump, 0.56); };
            const Color petals = blossoms[kind].shaded(1 + 0.22 * tile.noise(10 + kind, 36));
            color = mix(color, petals.shaded(0.84), 0.62 * clump);
            color = mix(color.shaded(1 - 0.16 * heads(tile.sunward(0.005))), petals, heads(tile));
        }
        return color;
    });
}

Image relief(RecipeLine& settings) {
    const double dunes = settings.number(0, 1);
    const double pitted = settings.number(0, 1);
    std::vector<std::pair<Form (*)(const Tile&), double>> forms;
    for (const auto form : {strata, rills, shrubs, fields}) {
        if (const double amount = settings.number(0, 1); amount > 0) {
            forms.emplace_back(form, amount);
        }
    }
    const auto formAt = [&](const Tile& tile) {
        Form sum{0.002 * tile.noise(3, 8, 3, 0.42) +
                 pitted * (0.0045 * pits(tile, 4, 7, 0.13) + 0.0015 * pits(tile, 5, 19, 0.07))};
        for (const auto& [form, amount] : forms) {
            sum = sum + form(tile) * amount;
        }
        const double buried = dunes * smoothStep(0.02, 0.2, tile.noise(1, 4, 2));
        return sum * (1 - buried) + Form{0.0021 * ripples(tile, 13, 25, 7), 0.02} * buried;
    };
    const Image normals = normalMap(2 * SIZE, 2 * SIZE, [&](double u, double v) { return formAt({u, v}).height; });
    // A normal shorter than 1 catches less light. That paints shapes three times as large as the colour textures can.
    return Image::generate(normals.width(), normals.height(), [&](double u, double v) {
        return mix(normals.sample(u, v), Color::grey(0.5), formAt({u, v}).shade);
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
