/*
 * Paints the water's normal map, the cloud shadows, the blowing dust and the sky's cube map. Each
 * function first reads its settings, in the order of the recipe's words, and then works out every
 * pixel on its own from noise. The flat textures take their noise through Tile with whole feature
 * counts, so that they repeat. The sky takes it from directions in space instead, so that its
 * faces meet without seams.
 */
#include <algorithm>
#include <array>
#include <cmath>

#include "bake/ground/Patterns.h"
#include "bake/ground/Tile.h"
#include "system/math/V3D.h"

namespace quellan::bake::ground {

namespace {

constexpr int SIZE = 256;
constexpr int SKY_SIZE = 128;

/// `s` and `t` run from -1 to 1, to the right and down the face.
V3D cubeDirection(size_t face, double s, double t) {
    // The faces come in the usual cube map order: +x, -x, +y, -y, +z, -z, with y upwards. The
    // centre of face 2 thus looks straight up.
    const std::array<V3D, 6> directions{{{1, -t, -s}, {-1, -t, s}, {s, 1, t}, {s, -1, -t}, {s, -t, 1}, {-s, -t, -1}}};
    return directions[face].normalized();
}

} // namespace

Image waves(RecipeLine& settings) {
    const double steepness = settings.number(0, 10);
    return normalMap(SIZE, SIZE, [&](double u, double v) {
        // The warp uses seeds 1 and 2, so the waves take 3 to be independent of it.
        return steepness * 0.011 * Tile{u, v}.warped(1, 4, 0.03).noise(3, 4, 3, 0.45);
    });
}

Image cloudShadows(RecipeLine& settings) {
    const Color color = settings.color();
    const double opacity = settings.number(0, 1);
    const double cover = settings.number(0, 1);
    return Image::generate(SIZE, SIZE, [&](double u, double v) {
        // Cover moves the noise by -0.3 to 0.3 against fixed thresholds. At 0, shadows begin where
        // the noise passes 0.15; at 1, already at -0.45.
        return color.withAlpha(opacity * smoothStep(-0.15, 0.25, Tile{u, v}.noise(1, 2, 4) + 0.6 * (cover - 0.5)));
    });
}

Image dust(RecipeLine& settings) {
    const double opacity = settings.number(0, 1);
    return Image::generate(SIZE, SIZE, [&](double u, double v) {
        // It drifts along u, so its wisps are long that way.
        const Tile tile = Tile{u, v}.warped(1, 4, 0.025);
        // The factor must be whole, or the texture would not repeat along v. It fits 18 features
        // across v against 3 along u.
        const double wisps = Tile{tile.u, 6 * tile.v}.noise(3, 3, 3, 0.6);
        const double gusts = smoothStep(-0.35, 0.45, tile.noise(4, 3, 2));
        return Color::grey(1, opacity * gusts * smoothStep(-0.25, 0.5, wisps));
    });
}

std::array<Image, 6> sky(RecipeLine& settings) {
    const Color zenith = settings.color();
    const Color horizon = settings.color();
    const Color ground = settings.color();
    const Color clouds = settings.color();
    const double cover = settings.number(0, 1);
    const V3D sun = V3D{1, 2, 1}.normalized();
    // The layers go on from back to front, so their order counts: the ground comes last and hides
    // all else when looking steeply down. As directions have length 1, y is the sine of the angle
    // above the horizon.
    const auto shade = [&](const V3D& direction) {
        // The water reflects what lies just below the horizon, so the sky reaches well down.
        Color color = mix(horizon, zenith, smoothStep(0.1, 0.9, direction.y));
        color = color.shaded(mix(0.78, 1.05, smoothStep(-0.3, 0, direction.y)));
        // Height counts more than twice as much as the sides, which flattens the clouds into
        // layers.
        const double billow = Noise(1).fractal3D(2.5 * direction.x, 6 * direction.y, 2.5 * direction.z, 4);
        const double veil = smoothStep(-0.05, 0.3, billow + 0.6 * (cover - 0.5)) * smoothStep(-0.1, 0.15, direction.y);
        color = mix(color, clouds, 0.55 * smoothStep(0.09, 0, std::abs(direction.y - 0.1)));
        // The sun's glow has the clouds' colour. It starts about 26 degrees from the sun and is
        // full within about 6.
        color = mix(color, clouds, std::max(0.85 * veil, smoothStep(0.9, 0.995, dot(direction, sun))));
        return mix(color, ground, smoothStep(-0.35, -0.85, direction.y));
    };
    std::array<Image, 6> faces;
    for (size_t face = 0; face < faces.size(); ++face) {
        faces[face] = Image::generate(
            SKY_SIZE, SKY_SIZE, [&](double u, double v) { return shade(cubeDirection(face, 2 * u - 1, 2 * v - 1)); });
    }
    return faces;
}

} // namespace quellan::bake::ground
