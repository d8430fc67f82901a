#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace quellan::platform {

/// A decoded picture in memory, and the decoding, scaling and writing of pictures.
struct Picture {
    static constexpr int BYTES_PER_PIXEL = 4;

    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> pixels; ///< red, green, blue and straight alpha; the top row first, without padding

    static Picture filled(int width, int height, std::uint32_t argb = 0);

    bool empty() const { return width <= 0 || height <= 0; }
    bool contains(int x, int y) const { return x >= 0 && y >= 0 && x < width && y < height; }
    std::size_t offsetOf(int x, int y) const { return (static_cast<std::size_t>(y) * width + x) * BYTES_PER_PIXEL; }

    /// The pixel as 0xAARRGGBB; 0 outside the picture.
    std::uint32_t argbAt(int x, int y) const;
    /// Does nothing outside the picture.
    void setArgb(int x, int y, std::uint32_t argb);
};

/// Decodes a PNG or JPEG file; nothing for other, damaged or absurdly large files.
std::optional<Picture> decodePicture(std::span<const std::uint8_t> file);

/// The picture stretched to a size: averaged when it shrinks, interpolated when it grows. Transparent pixels do not
/// tint their neighbours.
Picture scalePicture(const Picture& source, int width, int height);

/// The bytes of a PNG file; none for an empty picture.
std::vector<std::uint8_t> encodePng(const Picture& picture);
bool writePng(const Picture& picture, const std::string& path);

} // namespace quellan::platform
