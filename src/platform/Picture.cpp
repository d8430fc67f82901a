/*
 * Fills, reads and writes pixels as packed colours, and scales pictures. Scaling works out the
 * contributing source pixels once per axis, and `blend` then combines one column's list with one
 * row's for each target pixel. The weights need not add up to 1, since `blend` divides by their
 * sum.
 */
#include "platform/Picture.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace quellan::platform {
namespace {

// Both the place of the alpha byte and the number of colour channels before it.
constexpr int ALPHA = 3;
/// Where each byte of a pixel stands in 0xAARRGGBB.
constexpr std::array<int, Picture::BYTES_PER_PIXEL> ARGB_SHIFTS{16, 8, 0, 24};

struct Tap {
    int source;
    float weight;
};
using Taps = std::vector<Tap>;

/// The source pixels that make up each target pixel along one axis: a tent filter, widened when shrinking.
std::vector<Taps> tapsAlong(int sourceSize, int targetSize) {
    const double step = static_cast<double>(sourceSize) / targetSize;
    // At least 1, so that growing still interpolates between neighbouring pixels.
    const double radius = std::max(1.0, step);
    std::vector<Taps> result(targetSize);
    for (int target = 0; target < targetSize; ++target) {
        // Lines up pixel centres, not corners. Going from 4 pixels to 2, the step and radius are 2
        // and target 0 has its centre at 0.5: sources -1 to 2 weigh 0.25, 0.75, 0.75 and 0.25.
        const double centre = (target + 0.5) * step - 0.5;
        for (int source = static_cast<int>(std::floor(centre - radius)) + 1; source < centre + radius; ++source) {
            const double weight = 1 - std::abs(source - centre) / radius;
            // Beyond the border the edge pixel is repeated, so in that example source 0 gets two
            // taps.
            result[target].push_back({std::clamp(source, 0, sourceSize - 1), static_cast<float>(weight)});
        }
    }
    return result;
}

void blend(const Picture& source, const Taps& columns, const Taps& rows, std::uint8_t* target) {
    // Keeps the colour of an area that is transparent throughout, which a texture's filter may still sample.
    constexpr float LEAST_COVERAGE = 0.001f;
    float colour[ALPHA] = {};
    float coverage = 0;
    float area = 0;
    for (const Tap& row : rows) {
        for (const Tap& column : columns) {
            const std::uint8_t* pixel = &source.pixels[source.offsetOf(column.source, row.source)];
            const float weight = row.weight * column.weight;
            // Colour counts by its alpha. Opaque red and transparent black in equal parts give red
            // 255 at alpha 128, not a darkened red. The small extra also keeps the divisor below
            // above zero.
            const float covered = weight * (pixel[ALPHA] + LEAST_COVERAGE);
            for (int channel = 0; channel < ALPHA; ++channel) {
                colour[channel] += covered * pixel[channel];
            }
            coverage += covered;
            area += weight;
        }
    }
    for (int channel = 0; channel < ALPHA; ++channel) {
        target[channel] = static_cast<std::uint8_t>(std::lround(colour[channel] / coverage));
    }
    target[ALPHA] = static_cast<std::uint8_t>(std::lround(coverage / area));
}

} // namespace

Picture Picture::filled(int width, int height, std::uint32_t argb) {
    Picture picture{std::max(width, 0), std::max(height, 0), {}};
    // The offset of the row after the last is the size of the whole picture. The new bytes are
    // zero, so colour 0 needs no loop.
    picture.pixels.resize(picture.offsetOf(0, picture.height));
    for (std::size_t i = 0; argb != 0 && i < picture.pixels.size(); ++i) {
        // 0xFF102030 is stored as the bytes 10, 20, 30, FF.
        picture.pixels[i] = static_cast<std::uint8_t>(argb >> ARGB_SHIFTS[i % BYTES_PER_PIXEL]);
    }
    return picture;
}

std::uint32_t Picture::argbAt(int x, int y) const {
    std::uint32_t argb = 0;
    for (int channel = 0; contains(x, y) && channel < BYTES_PER_PIXEL; ++channel) {
        argb |= std::uint32_t{pixels[offsetOf(x, y) + channel]} << ARGB_SHIFTS[channel];
    }
    return argb;
}

void Picture::setArgb(int x, int y, std::uint32_t argb) {
    for (int channel = 0; contains(x, y) && channel < BYTES_PER_PIXEL; ++channel) {
        pixels[offsetOf(x, y) + channel] = static_cast<std::uint8_t>(argb >> ARGB_SHIFTS[channel]);
    }
}

Picture scalePicture(const Picture& source, int width, int height) {
    if (source.width == width && source.height == height) {
        return source;
    }
    Picture target = Picture::filled(width, height);
    // An empty source has no edge pixel to repeat, so the target stays transparent.
    if (source.empty() || target.empty()) {
        return target;
    }
    const std::vector<Taps> columns = tapsAlong(source.width, width);
    const std::vector<Taps> rows = tapsAlong(source.height, height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            blend(source, columns[x], rows[y], &target.pixels[target.offsetOf(x, y)]);
        }
    }
    return target;
}

} // namespace quellan::platform
