/*
 * Tests the DXT decoder on small hand-made blocks. Decoded pixels are four bytes in the order
 * blue, green, red, alpha, and a picture may be less than a block high.
 */
#include "platform/gpu/Dxt.h"

#include <gtest/gtest.h>

#include <cstdint>
#include <vector>

namespace quellan::platform {
namespace {

using Pixels = std::vector<std::uint8_t>;

/// The first row of each block picks the palette's entries in order.
constexpr std::uint8_t IN_ORDER = 0b11'10'01'00;

// The order of the two end colours selects the mode. 0xF800 is above 0x001F, which gives two
// blends in thirds (85 and 170); the other way round there is one midpoint (127) and a transparent
// entry.
TEST(Dxt, Dxt1HasFourColoursOrThreeAndTransparency) {
    const Pixels redToBlue{0x00, 0xF8, 0x1F, 0x00, IN_ORDER, 0, 0, 0};
    EXPECT_EQ(decodeDxt(TextureFormat::DXT1, 4, 1, redToBlue),
              (Pixels{0, 0, 255, 255, 255, 0, 0, 255, 85, 0, 170, 255, 170, 0, 85, 255}));

    const Pixels blueToRed{0x1F, 0x00, 0x00, 0xF8, IN_ORDER, 0, 0, 0};
    EXPECT_EQ(decodeDxt(TextureFormat::DXT1, 4, 1, blueToRed),
              (Pixels{255, 0, 0, 255, 0, 0, 255, 255, 127, 0, 127, 255, 0, 0, 0, 0}));
}

TEST(Dxt, Dxt5HasTwoAlphaRamps) {
    const auto alphasOf = [](std::uint8_t first, std::uint8_t second) {
        // The first row picks the alphas 1, 2, 6 and 7.
        const Pixels block{first, second, 0b10'010'001, 0b1111, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0};
        // Indices take three bits from the lowest up, so the third one, 6, straddles the first two
        // index bytes.
        const Pixels pixels = decodeDxt(TextureFormat::DXT5, 4, 1, block);
        return Pixels{pixels[3], pixels[7], pixels[11], pixels[15]};
    };
    // When the first alpha is larger there are six blends: entry 2 is (6 * 210 + 70) / 7 = 190.
    // Otherwise there are four, entry 2 being (4 * 50 + 100) / 5 = 60, and entries 6 and 7 are 0
    // and 255.
    EXPECT_EQ(alphasOf(210, 70), (Pixels{70, 190, 110, 90}));
    EXPECT_EQ(alphasOf(50, 100), (Pixels{100, 60, 0, 255}));
}

TEST(Dxt, BlocksRunLeftToRightThenDown) {
    Pixels blocks;
    for (const std::uint8_t blue : {0, 8, 16, 31}) {
        blocks.insert(blocks.end(), {blue, 0, 0, 0, 0, 0, 0, 0});
    }
    const Pixels pixels = decodeDxt(TextureFormat::DXT1, 8, 8, blocks);
    const auto blueAt = [&](int x, int y) { return pixels[(y * 8 + x) * 4]; };
    // One pixel is taken from each block. Five-bit blue is stretched to eight bits: 8 * 255 / 31
    // gives 66, and 16 gives 132.
    EXPECT_EQ((Pixels{blueAt(3, 3), blueAt(4, 3), blueAt(3, 4), blueAt(7, 7)}), (Pixels{0, 66, 132, 255}));
}

} // namespace
} // namespace quellan::platform
