// The textures of the world's effects that are made of noise and glow. Those that are drawn are in
// assets/pictures/compress/zoom_map.svg.

#include <fmt/core.h>

#include <cmath>
#include <functional>
#include <vector>

#include "bake/toolbox/Atlas.h"
#include "bake/toolbox/Noise.h"

namespace quellan::bake::effects {

namespace {

constexpr TextureOptions UNCOMPRESSED{TextureFormat::BGRA};
constexpr int CLOUD_KINDS = 8;

/// `shade(x, y)` is asked from -1 to 1.
Image centred(int side, const std::function<Color(double x, double y)>& shade) {
    return Image::generate(side, side, [&](double u, double v) { return shade(2 * u - 1, 2 * v - 1); });
}

double bell(double distance, double width) {
    return std::exp(-(distance * distance) / (width * width));
}

/// Reaches nothing just inside the edge of the picture.
double withinDisc(double x, double y) {
    return smoothStep(0.97, 0.6, std::hypot(x, y));
}

/// A puff of dust, and a snowflake.
Image puff() {
    const Noise noise(11);
    return centred(32, [&](double x, double y) {
        const double radius = std::hypot(x, y) + 0.18 * noise.fractal(2 * x, 2 * y, 2);
        return Color::grey(1, 0.85 * smoothStep(0.95, 0.1, radius) * withinDisc(x, y));
    });
}

/// Red and green are the direction in which hot air bends the light.
Image shimmer() {
    const Noise across(21);
    const Noise down(22);
    return centred(128, [&](double x, double y) {
        const auto bend = [&](const Noise& noise) { return 0.5 + 0.9 * noise.fractal(3 * x, 3 * y, 2); };
        return Color{bend(across), bend(down), 1, smoothStep(1, 0.3, std::hypot(x, y))};
    });
}

/// It is only a few pixels wide on screen, so the glow fills the picture.
Image headlight() {
    return centred(128, [](double x, double y) {
        const double radius = std::hypot(x, y);
        const double streak = bell(y, 0.1) * bell(x, 0.9);
        return Color::grey(1, (1.6 * bell(radius, 0.4) + 0.4 * bell(radius, 0.8) + 0.5 * streak) * withinDisc(x, y));
    });
}

Image spark() {
    return centred(64, [](double x, double y) {
        const double radius = std::hypot(x, y);
        return Color::grey(1, (1.8 * bell(radius, 0.15) + 0.14 * bell(radius, 0.45)) * withinDisc(x, y));
    });
}

/// Seen from above: billows that thin out into wisps, shaded on the side away from the sun.
Image cloud(uint32_t seed) {
    const Noise noise(seed);
    const double squash = 1 + 0.5 * noise.white(0, 0);
    const auto density = [&](double x, double y) {
        return 0.8 - std::hypot(x, y * squash) + 0.5 * noise.fractal(1.9 * x + 7, 1.9 * y + 3, 5);
    };
    return centred(256, [&](double x, double y) {
        const double here = density(x, y);
        const double lit = here - density(x + 0.06, y - 0.06);
        return Color::grey(0.94 + 0.45 * lit, 0.9 * smoothStep(0, 0.75, here) * withinDisc(x, y));
    });
}

/// Night blue, lighter in the middle. The grain keeps so dark a gradient from banding.
Image zoomBackground() {
    constexpr int SIDE = 512;
    const Noise noise(31);
    return centred(SIDE, [&](double x, double y) {
        const double glow = smoothStep(1.6, 0, std::hypot(x, y)) + 0.06 * noise.fractal(2.5 * x, 1.5 * y, 3);
        const double grain = 0.05 * (noise.white(int(x * SIDE), int(y * SIDE)) - 0.5);
        return mix(Color::hex(0x0B0F15), Color::hex(0x1A2736), glow + grain);
    });
}

void bakeEffects(const Workbench& bench) {
    bench.write("compress/dust2_32.atf", encodeTexture(puff(), UNCOMPRESSED));
    bench.write("compress/big_dust_128_nrm.atf", encodeTexture(shimmer(), UNCOMPRESSED));
    bench.write("compress/flare1.atf", encodeTexture(headlight(), UNCOMPRESSED));
    bench.write("bitmap/flare2.png", encodePng(spark()));
    bench.write("compress/techtree_zoom_background.atf", encodeTexture(zoomBackground(), UNCOMPRESSED));

    std::vector<Sprite> clouds;
    for (int kind = 1; kind <= CLOUD_KINDS; ++kind) {
        clouds.push_back({fmt::format("cloud{:02}", kind), cloud(40 + kind)});
    }
    Atlas::pack(clouds, 4).write(bench, "spritesheets/compress/clouds01.atlas", {});
}

} // namespace

void addJobs(JobList& jobs) {
    jobs.add({"effects", {}, bakeEffects});
}

} // namespace quellan::bake::effects
