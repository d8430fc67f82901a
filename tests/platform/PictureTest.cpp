/*
 * Tests PNG encoding and decoding, and the blending done when a picture is scaled. Colours are
 * written as 0xAARRGGBB.
 */
#include "platform/Picture.h"

#include <gtest/gtest.h>

#include <cstdint>
#include <vector>

namespace quellan::test {
namespace {

using platform::Picture;

TEST(Picture, SurvivesAPngRoundTripAndRefusesADamagedFile) {
    Picture picture = Picture::filled(3, 2, 0xFF102030);
    picture.setArgb(2, 0, 0x80FF0000);
    std::vector<std::uint8_t> file = platform::encodePng(picture);

    const auto decoded = platform::decodePicture(file);
    ASSERT_TRUE(decoded);
    EXPECT_EQ(decoded->width, 3);
    EXPECT_EQ(decoded->pixels, picture.pixels);
    EXPECT_EQ(decoded->argbAt(2, 0), 0x80FF0000);
    // x = 3 lies just outside a picture 3 wide, and reads as 0.
    EXPECT_EQ(decoded->argbAt(3, 0), 0u);

    file.resize(file.size() / 2);
    EXPECT_FALSE(platform::decodePicture(file));
    EXPECT_FALSE(platform::decodePicture({}));
}

TEST(Picture, ScalingBlendsWithoutTheColourOfTransparentPixels) {
    Picture picture = Picture::filled(2, 1, 0xFFFF0000);
    picture.setArgb(1, 0, 0x0000FF00);
    // Alpha averages to 127.5, rounded to 0x80. Colours are weighted by alpha, so the invisible
    // green adds nothing and red stays at FF.
    EXPECT_EQ(platform::scalePicture(picture, 1, 1).argbAt(0, 0), 0x80FF0000);

    picture.setArgb(1, 0, 0xFF000000);
    const Picture grown = platform::scalePicture(picture, 4, 2);
    EXPECT_EQ(grown.argbAt(0, 1), 0xFFFF0000);
    // The centre of column 1 falls at 0.75 in the source, a quarter of the way from red's centre
    // to black's, which leaves 3/4 of 255, or 0xBF.
    EXPECT_EQ(grown.argbAt(1, 1), 0xFFBF0000);
    EXPECT_EQ(grown.argbAt(3, 0), 0xFF000000);
}

} // namespace
} // namespace quellan::test
