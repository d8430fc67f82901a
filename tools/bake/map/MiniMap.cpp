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
    const Field soft = heights.blurred(2);
    const Field shelf = heights.blurred(10);
    return Image::generate(SIZE, SIZE, [&](double u, double v) {
        const Spot spot = Spot{u - 0.5, 0.5 - v} * (2 * Field::EDGE);
        const Spot rise = soft.gradient(spot);
        // Small ponds and buttes count for less than seas and ridges, or the chart would be all specks.
        const double height = mix(soft.sample(spot), shelf.sample(spot), 0.62);
        // Flat steps stay sharp when the chart is shown large. It is lit from the top left, or hills read as pits.
        const auto above = [&](double level) { return smoothStep(level - 0.07, level + 0.07, height); };
        const Color land = mix(LOWLAND, HIGHLAND, (above(1.8) + above(2.9) + above(4.2)) / 3)
                               .shaded(1 + 0.25 * (rise.x - rise.z) * above(1.8));
        const Color water = mix(DEEP, SHALLOW, (above(-2.7) + above(-1.7)) / 2);
        return mix(water, mix(COAST, land, 0.5 + 0.5 * above(-0.2)), above(-0.5));
    });
}

} // namespace quellan::bake::map
