/*
 * Unpacks DXT pictures on the CPU. decodeDxt walks the blocks from left to right and top to
 * bottom, turns each into 16 BGRA pixels with decodeBlock, and copies the part that lies inside
 * the picture. Colours and alpha both work by a small palette, interpolated between two stored end
 * values, and a few bits per pixel that pick from it. decodeColors sets alpha as well, so
 * decodeAlpha has to run after it.
 */
#include "platform/gpu/Dxt.h"

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <vector>

namespace quellan::platform {
namespace {

constexpr int BLOCK_SIDE = 4;
constexpr std::size_t HALF_BLOCK_BYTES = 8;

using Bgra = std::array<std::uint8_t, 4>;
using Block = std::array<Bgra, BLOCK_SIDE * BLOCK_SIDE>;

std::uint64_t littleEndian(const std::uint8_t* bytes, int count) {
    std::uint64_t value = 0;
    for (int i = count - 1; i >= 0; --i) {
        value = value << 8 | bytes[i];
    }
    return value;
}

Bgra fromRgb565(std::uint64_t color) {
    const auto widen = [](std::uint64_t channel, int bits) {
        // Fills the low bits with the channel's own top bits, so that the range reaches both ends:
        // five bits of 31 give 248 | 7 = 255, and 16 gives 128 | 4 = 132.
        return static_cast<std::uint8_t>(channel << (8 - bits) | channel >> (2 * bits - 8));
    };
    // Blue sits in the lowest bits and comes first in the result, which gives the BGRA order.
    return {widen(color & 31, 5), widen(color >> 5 & 63, 6), widen(color >> 11, 5), 255};
}

/// The value `step / steps` of the way from one to the other.
std::uint8_t between(int from, int to, int step, int steps) {
    return static_cast<std::uint8_t>((from * (steps - step) + to * step) / steps);
}

Bgra between(const Bgra& from, const Bgra& to, int step, int steps) {
    return {between(from[0], to[0], step, steps), between(from[1], to[1], step, steps),
            between(from[2], to[2], step, steps), 255};
}

/// In DXT1, end colours in rising order trade the fourth colour for transparency.
Block decodeColors(const std::uint8_t* bytes, bool mayBeTransparent) {
    const std::uint64_t first = littleEndian(bytes, 2);
    const std::uint64_t second = littleEndian(bytes + 2, 2);
    // The two entries not named here start as zeros. In the transparent case below, the last one
    // stays so and serves as transparent black.
    std::array<Bgra, 4> palette{fromRgb565(first), fromRgb565(second)};
    if (mayBeTransparent && first <= second) {
        palette[2] = between(palette[0], palette[1], 1, 2);
    } else {
        palette[2] = between(palette[0], palette[1], 1, 3);
        palette[3] = between(palette[0], palette[1], 2, 3);
    }
    Block block;
    // Two bits for each pixel, the top left one in the lowest bits, then row by row.
    std::uint64_t picks = littleEndian(bytes + 4, 4);
    for (Bgra& pixel : block) {
        pixel = palette[picks & 3];
        picks >>= 2;
    }
    return block;
}

void decodeAlpha(const std::uint8_t* bytes, Block& block) {
    std::array<std::uint8_t, 8> palette{bytes[0], bytes[1], 0, 0, 0, 0, 0, 255};
    // With a falling pair such as 200 and 60, six values are interpolated, from (200 * 6 + 60) / 7
    // = 180 down to 80, and overwrite the last two entries. Otherwise four are interpolated, and
    // the preset 0 and 255 stay in entries 6 and 7.
    const int steps = bytes[0] > bytes[1] ? 7 : 5;
    for (int step = 1; step < steps; ++step) {
        palette[step + 1] = between(bytes[0], bytes[1], step, steps);
    }
    std::uint64_t picks = littleEndian(bytes + 2, 6);
    for (Bgra& pixel : block) {
        pixel[3] = palette[picks & 7];
        picks >>= 3;
    }
}

Block decodeBlock(TextureFormat format, const std::uint8_t* bytes) {
    if (format == TextureFormat::DXT1) {
        return decodeColors(bytes, true);
    }
    // The alpha half comes first and the colour half second. The order of the end colours has no
    // meaning here, so transparency is switched off.
    Block block = decodeColors(bytes + HALF_BLOCK_BYTES, false);
    decodeAlpha(bytes, block);
    return block;
}

} // namespace

std::vector<std::uint8_t> decodeDxt(TextureFormat format, int width, int height, std::span<const std::uint8_t> blocks) {
    std::vector<std::uint8_t> pixels(pictureBytes(TextureFormat::BGRA, width, height));
    const std::uint8_t* next = blocks.data();
    for (int top = 0; top < height; top += BLOCK_SIDE) {
        for (int left = 0; left < width; left += BLOCK_SIDE) {
            const Block block = decodeBlock(format, next);
            // Moves on by a whole block even at the edges, where part of it is not shown.
            next += pictureBytes(format, BLOCK_SIDE, BLOCK_SIDE);
            // Blocks at the right and bottom edges are cut: in a picture 6 pixels wide, the second
            // block of a row gives 2 pixels to each line.
            for (int row = 0; row < std::min(BLOCK_SIDE, height - top); ++row) {
                std::memcpy(&pixels[(static_cast<std::size_t>(top + row) * width + left) * sizeof(Bgra)],
                            &block[row * BLOCK_SIDE], std::min(BLOCK_SIDE, width - left) * sizeof(Bgra));
            }
        }
    }
    return pixels;
}

} // namespace quellan::platform
