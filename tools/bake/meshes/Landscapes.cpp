/*
 * Computes a globe and a ring of land from noise and writes each as a mesh file with its textures.
 * Both meshes come from grid, which calls a function of u and v for every vertex. For the globe,
 * the noise is evaluated once into an image of fields, from which colours and normals are then
 * sampled, so coasts, clouds and relief agree. The land has no such image: each vertex asks
 * outsideHeight for its own height and for four neighbouring ones to get its slope.
 */
#include "bake/meshes/Landscapes.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <numbers>

#include "bake/toolbox/Encoding.h"
#include "bake/toolbox/Noise.h"
#include "system/gfx/mesh/MeshFile.h"

namespace quellan::bake {

namespace {

constexpr double PI = std::numbers::pi;
constexpr TextureOptions UNCOMPRESSED{TextureFormat::BGRA, Alpha::Data};

/// A sheet of quads over u and v from 0 to 1. It is seen from the side on which u runs right and v down.
MeshGeometry grid(int columns, int rows, const std::function<MeshVertex(double u, double v)>& vertexAt) {
    MeshGeometry geometry;
    for (int row = 0; row <= rows; ++row) {
        for (int column = 0; column <= columns; ++column) {
            geometry.vertices.push_back(vertexAt(1.0 * column / columns, 1.0 * row / rows));
            if (row < rows && column < columns) {
                const int corner = row * (columns + 1) + column;
                // Two triangles that share the diagonal from this corner to the one below and to
                // the right. With 96 columns the first quad uses 0, 1, 98 and 0, 98, 97. Indices
                // have 16 bits, so a grid may hold at most 65536 vertices; the land has 145 * 49 =
                // 7105.
                for (const int step : {0, 1, columns + 2, 0, columns + 2, columns + 1}) {
                    geometry.indices.push_back(static_cast<uint16_t>(corner + step));
                }
            }
        }
    }
    return geometry;
}

// ---- The planet: half way from rust to green

constexpr int GLOBE_WIDTH = 1024;
constexpr double SEA_LEVEL = 0.42;

V3D onGlobe(double u, double v) {
    return {std::sin(v * PI) * std::cos(u * 2 * PI), std::cos(v * PI), std::sin(v * PI) * std::sin(u * 2 * PI)};
}

double globeNoise(uint32_t seed, const V3D& point, double fineness, int octaves) {
    constexpr double ROUGHNESS = 0.6;
    // Sampling in space rather than over u and v leaves no seam where u = 1 meets u = 0, and no
    // pinching at the poles.
    return Noise(seed).fractal3D(point.x * fineness + 9, point.y * fineness + 9, point.z * fineness + 9, octaves,
                                 ROUGHNESS);
}

/// The planet's fields, as the channels height, moisture, cloud and ice.
Color globeFields(double u, double v) {
    const V3D point = onGlobe(u, v);
    const double height = 0.5 + 0.68 * globeNoise(11, point, 1.2, 5);
    const double swirl = globeNoise(12, point, 2.2, 2);
    const double cloud = globeNoise(13, V3D{point.x + swirl * 0.6, point.y * 2.2, point.z - swirl * 0.6}, 2, 5);
    // High ground freezes further from the poles: ice starts at |y| = 0.928 where the height is
    // 0.42, but at 0.83 where it is 0.7.
    return {height, 0.5 + swirl, smoothStep(0.1, 0.42, cloud),
            smoothStep(0.9, 0.93, std::abs(point.y) + (height - 0.5) * 0.35)};
}

double dryness(const Color& fields) {
    return smoothStep(SEA_LEVEL - 0.006, SEA_LEVEL + 0.006, fields.r);
}

Color globeColor(const Color& fields) {
    const auto [height, moisture, cloud, ice] = fields;
    const Color sea = mix(Color::hex(0x2C5470), Color::hex(0x55909C), smoothStep(SEA_LEVEL - 0.1, SEA_LEVEL, height));
    Color land = mix(Color::hex(0xC9A57C), Color::hex(0xB07A58), smoothStep(0.44, 0.6, height));
    land = mix(land, Color::hex(0x8C5E4A), smoothStep(0.58, 0.72, height));
    // Green covers low ground, and climbs higher where it is moist: at a moisture of 0.75 it is
    // full up to a height of 0.486 and gone at 0.536.
    land = mix(land, Color::hex(0x7C9468), smoothStep(0.05, 0.0, height - SEA_LEVEL - (moisture - 0.45) * 0.22));
    return mix(mix(sea, land, dryness(fields)), Color::hex(0xE8E4DC), std::max(ice, cloud * 0.55));
}

Color globeNormal(const Image& fields, double u, double v) {
    constexpr double STEP = 2.0 / GLOBE_WIDTH;
    constexpr double RELIEF = 4;
    // Everything below the sea level counts as level, so the sea floor leaves no relief on the
    // water.
    const auto height = [&](double du, double dv) { return std::max(fields.sample(u + du, v + dv).r, SEA_LEVEL); };
    const double clear = RELIEF * (1 - fields.sample(u, v).b) * std::sin(v * PI);
    const V3D leftUpOut =
        V3D{(height(STEP, 0) - height(-STEP, 0)) * clear, (height(0, 2 * STEP) - height(0, -2 * STEP)) * clear, 1}
            .normalized();
    return {0.5 + leftUpOut.x / 2, 0.5 + leftUpOut.y / 2, 0.5 + leftUpOut.z / 2};
}

// ---- Around the habitat, in the units of its scene

constexpr double SCENE_SCALE = 7;
constexpr double OUTSIDE_INNER_RADIUS = 60;
constexpr double OUTSIDE_OUTER_RADIUS = 420;
constexpr double GROUND_TEXTURE_WIDTH = 80;
/// Where the scene puts its works; the land is level there.
constexpr V3D WORKS[] = {{-40, -5, 190}, {140, 5, 170}, {-140, 15, -160}, {0, -15, -170}, {120, -15, 70}};

double outsideHeight(double x, double z) {
    const double radius = std::hypot(x, z);
    const double dunes = 9 * Noise(21).fractal(x / 70, z / 70, 3);
    const double mountains = 25 + 60 * Noise(22).ridged(x / 190, z / 190, 3);
    double height = mix(2, dunes - 5, smoothStep(78, 125, radius)) + mountains * smoothStep(205, 340, radius);
    for (const V3D& site : WORKS) {
        // Runs last, so that it flattens dunes and mountains alike: level within 32 of a site,
        // untouched beyond 62. The closest two sites are about 102 apart, more than 32 + 62, so no
        // site disturbs the level core of another. Keep that distance when adding one.
        height = mix(height, site.y, smoothStep(62, 32, std::hypot(x - site.x, z - site.z)));
    }
    return height;
}

MeshVertex outsideVertex(double around, double inward) {
    constexpr double STEP = 7;
    // Shrinks the radius by the same factor, about 0.96, from row to row. Quads thus keep their
    // shape while they get smaller toward the habitat; half way in, the radius is about 159.
    const double radius = OUTSIDE_OUTER_RADIUS * std::pow(OUTSIDE_INNER_RADIUS / OUTSIDE_OUTER_RADIUS, inward);
    const double x = radius * std::sin(around * 2 * PI);
    const double z = radius * std::cos(around * 2 * PI);
    const V3D east{2 * STEP, outsideHeight(x + STEP, z) - outsideHeight(x - STEP, z), 0};
    const V3D north{0, outsideHeight(x, z + STEP) - outsideHeight(x, z - STEP), 2 * STEP};
    // Only the position is scaled down, so the outer radius of 420 becomes 60 in the file. The
    // order of the cross product matters: north before east points up.
    return {Float3::from(V3D{x, outsideHeight(x, z), z} / SCENE_SCALE), static_cast<float>(x / GROUND_TEXTURE_WIDTH),
            static_cast<float>(-z / GROUND_TEXTURE_WIDTH), Float3::from(east.normalized()),
            Float3::from(cross(north, east).normalized())};
}

} // namespace

void bakePlanet(const Workbench& bench) {
    const MeshMaterial material{
        0.36, 0.78, 0.08, 12, "mesh/texture/vesk.atf", "mesh/normal/vesk_normal.atf", "mesh/texture/vesk_material.atf"};
    const Image fields = Image::generate(GLOBE_WIDTH, GLOBE_WIDTH / 2, globeFields);
    const auto colorAt = [&](double u, double v) { return globeColor(fields.sample(u, v)); };
    const auto normalAt = [&](double u, double v) { return globeNormal(fields, u, v); };
    bench.write(material.colorTexture,
                encodeTexture(Image::generate(GLOBE_WIDTH, GLOBE_WIDTH / 2, colorAt), UNCOMPRESSED));
    bench.write(material.normalTexture,
                encodeTexture(Image::generate(GLOBE_WIDTH / 2, GLOBE_WIDTH / 4, normalAt), UNCOMPRESSED));
    bench.write(material.materialTexture, encodeTexture(Image(4, 4, Color::grey(0)), UNCOMPRESSED));

    const MeshGeometry globe = grid(96, 48, [](double u, double v) {
        const Float3 point = Float3::from(onGlobe(u, v));
        // The direction in which u grows: a quarter turn ahead on the equator. It is also defined
        // at the poles, where u does not move the point.
        return MeshVertex{point, static_cast<float>(u), static_cast<float>(v), Float3::from(onGlobe(u + 0.25, 0.5)),
                          point};
    });
    bench.write("mesh/vesk.3do", writeMeshFile({material, globe, globe.calcBounds()}));
}

void bakeHabitatOutside(const Workbench& bench) {
    const MeshMaterial material{
        0.7, 0.45, 0, 8, "mesh/texture/outside.atf", "mesh/normal/outside.atf", "mesh/texture/outside_material.atf"};
    const auto gravel = [](double u, double v) { return 0.012 * Noise(23, 8).fractal(u * 8, v * 8, 4); };
    bench.write(material.colorTexture, encodeTexture(Image(4, 4, Color::hex(0xA8683F)), UNCOMPRESSED));
    bench.write(material.normalTexture, encodeTexture(normalMap(256, 256, gravel), UNCOMPRESSED));
    bench.write(material.materialTexture, encodeTexture(Image(4, 4, Color::grey(0)), UNCOMPRESSED));

    const MeshGeometry land = grid(144, 48, outsideVertex);
    bench.write("mesh/habitat_outside.3do", writeMeshFile({material, land, land.calcBounds()}));
}

} // namespace quellan::bake
