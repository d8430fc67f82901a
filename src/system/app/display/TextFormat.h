#pragma once

#include "platform/paint/TextLayout.h"

#include <cstdint>
#include <string>

namespace quellan {

/// How a text on the 2D layer looks.
struct TextFormat {
    int size = 12;           ///< in pixels
    std::uint32_t color = 0; ///< 0xRRGGBB
    platform::TextAlign align = platform::TextAlign::Left;
    bool shadow = false;

    friend bool operator==(const TextFormat&, const TextFormat&) = default;

    platform::TextLayout layOut(std::u32string text, double boxWidth, bool wrap) const;
};

} // namespace quellan
