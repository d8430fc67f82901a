#pragma once

#include <array>
#include <cstdint>

#include "support/Geometry.h"

namespace quellan {

struct UIColor {
    static constexpr float COLOR_FACTOR = 1.0F / 255;

    float red = 0;
    float green = 0;
    float blue = 0;
    float alpha = 0;

    /// The top byte of 0xAARRGGBB is ignored.
    static UIColor from(std::uint32_t color, double alpha = 1) {
        const auto channel = [color](int shift) { return static_cast<float>((color >> shift) & 0xFF) * COLOR_FACTOR; };
        return {channel(16), channel(8), channel(0), static_cast<float>(alpha)};
    }
};

/// One corner of a UI quad, as the GPU reads it.
struct UIVertex {
    float x = 0; ///< canvas units from the element's pivot
    float y = 0;
    UIColor color;
    float u = 0;
    float v = 0;

    static UIVertex at(Point position, UIColor color, Point texture) {
        return {static_cast<float>(position.x), static_cast<float>(position.y), color, static_cast<float>(texture.x),
                static_cast<float>(texture.y)};
    }
};

/// Drawn as the triangles 0-1-2 and 0-2-3.
using UIQuad = std::array<UIVertex, 4>;

} // namespace quellan
