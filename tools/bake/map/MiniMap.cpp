#include "bake/map/MiniMap.h"

namespace quellan::bake::map {

namespace {

constexpr int SIZE = 1024;

constexpr Color DEEP = Color::hex(0x14202E);
constexpr Color SHALLOW = Color::hex(0x27506A);
constexpr Color COAST = Color::hex(0x8C9A94);
constexpr Color LOWLAND = Color::hex(0x56605C);
constexpr Color HIGHLAND = Color::hex(0xC2B08C);

} // namespace

Image drawMiniMap(const Field& heights) {
    const Field shelf = heights.blurred(10);
    return Image::generate(SIZE, SIZE, [&](double u, double v) {
        const Spot spot = Spot{u - 0.5, 0.5 - v} * (2 * Field::EDGE);
        const Spot rise = heights.gradient(spot);
        // Small ponds and buttes count for less than seas and ridges, or the chart would be all specks.
        const double height = mix(heights.sample(spot), shelf.sample(spot), 0.4);
        // Flat steps stay sharp when the chart is shown large. It is lit from the top left, or hills read as pits.
        const auto above = [&](double level) { return smoothStep(level - 0.12, level + 0.12, height); };
        const Color land = mix(LOWLAND, HIGHLAND, (above(1.9) + above(3.3) + above(5)) / 3)
                               .shaded(1 + 0.22 * (rise.x - rise.z) * above(1.3));
        const Color water = mix(DEEP, SHALLOW, (above(-2.7) + above(-1.7)) / 2);
        return mix(water, mix(COAST, land, 0.5 + 0.5 * above(0.1)), above(-0.5));
    });
}

} // namespace quellan::bake::map
