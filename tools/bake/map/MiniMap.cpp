#include "bake/map/MiniMap.h"

namespace quellan::bake::map {

namespace {

constexpr int SIZE = 512;

constexpr Color DEEP = Color::hex(0x182634);
constexpr Color SHALLOW = Color::hex(0x2F5A70);
constexpr Color LOWLAND = Color::hex(0x7A6248);
constexpr Color HIGHLAND = Color::hex(0xC9A878);
constexpr Color TRACK = Color::hex(0xDFC463);

} // namespace

Image drawMiniMap(const Field& heights, const Settlement& settlement) {
    const Field soft = heights.blurred(1);
    const Field shelf = heights.blurred(6);
    return Image::generate(SIZE, SIZE, [&](double u, double v) {
        const Spot spot = Spot{u - 0.5, 0.5 - v} * (2 * Field::EDGE);
        const double height = soft.sample(spot);
        const Spot rise = soft.gradient(spot);
        // Lit from the top left, or a chart's hills read as pits.
        Color land = mix(LOWLAND, HIGHLAND, smoothStep(0, 8, height)).shaded(1 + 0.45 * (rise.x - rise.z));
        land = mix(land, TRACK, 0.22 * smoothStep(2, 0.5, settlement.fromTrack.sample(spot)));
        const Color water = mix(DEEP, SHALLOW, smoothStep(-3.4, 0, shelf.sample(spot)));
        return mix(water, land, smoothStep(-0.6, 0.2, height));
    });
}

} // namespace quellan::bake::map
