#include "bake/map/MiniMap.h"

namespace quellan::bake::map {

namespace {

constexpr int SIZE = 512;

constexpr Color DEEP = Color::hex(0x14202E);
constexpr Color SHALLOW = Color::hex(0x27506A);
constexpr Color LOWLAND = Color::hex(0x56605C);
constexpr Color HIGHLAND = Color::hex(0xC2B08C);

} // namespace

Image drawMiniMap(const Field& heights) {
    // It is shown small, where every pond and butte would only be noise.
    const Field soft = heights.blurred(2);
    const Field shelf = heights.blurred(12);
    return Image::generate(SIZE, SIZE, [&](double u, double v) {
        const Spot spot = Spot{u - 0.5, 0.5 - v} * (2 * Field::EDGE);
        const double height = soft.sample(spot);
        const Spot rise = soft.gradient(spot);
        // Lit from the top left, or a chart's hills read as pits.
        const Color land = mix(LOWLAND, HIGHLAND, smoothStep(0, 7, mix(height, shelf.sample(spot), 0.5)))
                               .shaded(1 + 0.3 * (rise.x - rise.z));
        const Color water = mix(DEEP, SHALLOW, smoothStep(-3.4, 0, shelf.sample(spot)));
        return mix(water, land, smoothStep(-0.55, -0.3, mix(height, shelf.sample(spot), 0.55)));
    });
}

} // namespace quellan::bake::map
