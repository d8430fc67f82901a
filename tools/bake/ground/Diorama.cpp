/*
 * Keeps a grid of heights and colours, filled by shapes that callers pass in as functions, and
 * turns it into a picture and a normal map. Solids compete by height alone, so the order in which
 * they are added matters only where heights tie: the first one stays. setGround overwrites the
 * whole grid and so has to come before such solids. Shadows are not stored but worked out from the
 * heights when the picture is made.
 */
#include "bake/ground/Diorama.h"

#include <algorithm>
#include <cmath>

namespace quellan::bake::ground {

namespace {

constexpr Color SHADOW = Color::hex(0x14141E);
constexpr double SHADOW_OPACITY = 0.42;

} // namespace

void Diorama::addSolid(double u, double v, double radius, const Shape& shape) {
    mHasSolids = true;
    const auto toPixel = [](double place) { return std::clamp(static_cast<int>(place * FINE), 0, FINE - 1); };
    for (int y = toPixel(v - radius); y <= toPixel(v + radius); ++y) {
        for (int x = toPixel(u - radius); x <= toPixel(u + radius); ++x) {
            const Point point = shape(((x + 0.5) / FINE - u) / radius, ((y + 0.5) / FINE - v) / radius);
            // The loop covers a square, corners included. Points start at height 0, so a shape
            // leaves its surroundings bare by returning 0 or less there.
            if (point.height > mPoints[y * FINE + x].height) {
                mPoints[y * FINE + x] = point;
            }
        }
    }
}

void Diorama::setGround(const Shape& shape) {
    for (int y = 0; y < FINE; ++y) {
        for (int x = 0; x < FINE; ++x) {
            mPoints[y * FINE + x] = shape((2.0 * x + 1) / FINE - 1, (2.0 * y + 1) / FINE - 1);
        }
    }
}

const Diorama::Point& Diorama::at(double u, double v) const {
    const auto toPixel = [](double place) { return std::clamp(static_cast<int>(place * FINE), 0, FINE - 1); };
    return mPoints[toPixel(v) * FINE + toPixel(u)];
}

// Walks north-east in 12 steps, up to 0.084 away, and finds how far this place lies below a ray
// that rises 1.5 per unit. A solid 0.09 high thus shades bare ground up to 0.06 away.
double Diorama::shadow(double u, double v) const {
    constexpr int STEPS = 12;
    constexpr double STEP = 0.007;
    constexpr double SUN_RISE = 1.5;
    double depth = 0;
    for (int step = 1; mHasSolids && step <= STEPS; ++step) {
        const double away = step * STEP;
        depth = std::max(depth, at(u + away, v - away).height - at(u, v).height - SUN_RISE * away);
    }
    // Shadows fall to the south-west, so they fade out towards the left and bottom edges instead
    // of being cut off there.
    return smoothStep(0, 0.025, depth) * smoothStep(0, 0.04, std::min(u, 1 - v));
}

Image Diorama::colors() const {
    Image image = Image::generate(FINE, FINE, [this](double u, double v) {
                      const Color& color = at(u, v).color;
                      const double shade = shadow(u, v);
                      return color.a > 0 ? color.shaded(1 - 0.25 * shade) : SHADOW.withAlpha(SHADOW_OPACITY * shade);
                  }).halved();
    image.bleedColors();
    return image;
}

Image Diorama::normals() const {
    // Flattened, or the sides that face away from the sun would be all but black.
    constexpr double FLATTENING = 0.5;
    return normalMap(SIZE, SIZE, [this](double u, double v) { return FLATTENING * at(u, v).height; });
}

} // namespace quellan::bake::ground
