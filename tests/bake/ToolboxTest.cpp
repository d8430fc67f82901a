/*
 * Checks the baking tools on small pictures and numbers made in memory: colour bleeding, halving,
 * tiling noise, atlas packing and texture encoding. The atlas tests pack sprites, halve the page
 * twice and look at the result, since faults in the borders show only in the smaller levels. Each
 * test builds its own data, so their order does not matter.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

#include "bake/toolbox/Atlas.h"
#include "bake/toolbox/Noise.h"
#include "system/gfx/texture/TextureFile.h"

namespace quellan::test {
namespace {

using namespace quellan::bake;

TEST(ToolboxTest, TransparentPixelsNeverDarkenAnEdge) {
    Image image(5, 3);
    // The one opaque pixel sits in the corner opposite to the one examined, so its colour has to
    // spread over the whole image, while the alpha there stays 0.
    image.set(4, 2, Color::hex(0xFF0000));
    image.bleedColors();
    EXPECT_EQ(image.at(0, 0).r, 1);
    EXPECT_EQ(image.at(0, 0).a, 0);

    Image dot(2, 2);
    dot.set(0, 0, Color::hex(0xFF0000));
    // By default the colours are weighted by alpha, so one red pixel among three clear ones stays
    // fully red. As plain data the four are averaged, which gives 1/4.
    EXPECT_EQ(dot.halved().at(0, 0).r, 1);
    EXPECT_NEAR(dot.halved(Alpha::Data).at(0, 0).r, 0.25, 0.01);
}

TEST(ToolboxTest, NoiseWithAPeriodTiles) {
    const Noise noise(3, 4);
    for (const double x : {-0.3, 0.6, 3.9}) {
        // A shift by 1 must change the value; otherwise noise that is constant, or repeats at each
        // unit, would pass the next two checks as well. Those shift x by 4 and y from 1.2 to -2.8,
        // one period each.
        EXPECT_NE(noise.fractal(x, 1.2, 4), noise.fractal(x + 1, 1.2, 4));
        EXPECT_NEAR(noise.fractal(x, 1.2, 4), noise.fractal(x + 4, -2.8, 4), 1e-9);
        EXPECT_NEAR(noise.cell(x, 1.2).nearest, noise.cell(x + 4, -2.8).nearest, 1e-9);
    }
}

TEST(ToolboxTest, SpritesOfAnAtlasStayApartInItsMipLevels) {
    std::vector<Sprite> sprites;
    for (int i = 1; i <= 40; ++i) {
        // The shade is six times the number in the name, at most 240, so it fits a byte and tells
        // the sprites apart. The sizes are mostly not multiples of 4, which puts edges inside the
        // texels of the quarter page.
        sprites.push_back({std::to_string(i), Image(3 + i * 7 % 50, 3 + i * 13 % 40, Color::grey(i * 6 / 255.0))});
    }
    const Atlas atlas = Atlas::pack(sprites, 4);
    const Image quarter = atlas.page.halved().halved();
    for (const AtlasRegion& region : atlas.file.regions) {
        const int shade = std::stoi(region.name) * 6;
        // The texels diagonally outside two corners must still have the sprite's own shade. With x
        // = 4 and a width of 10, (4 + 10) / 4 gives column 3, which averages page columns 12 to
        // 15, though the sprite ends at 13.
        EXPECT_EQ(*quarter.pixel(region.x / 4 - 1, region.y / 4 - 1), shade);
        EXPECT_EQ(*quarter.pixel((region.x + region.width) / 4, (region.y + region.height) / 4), shade);
    }
    EXPECT_THROW(Atlas::pack({{"huge", Image(Atlas::MAX_SIDE, 1)}}, 4), std::runtime_error);
}

TEST(ToolboxTest, ATrimmedSpriteKeepsItsPlaceAndAClearRimInEveryMipLevel) {
    Image image(200, 100);
    image.paste(Image(9, 30, Color::hex(0xFF0000)), 51, 70);
    const Atlas atlas = Atlas::pack({{"bar", image}, {"nothing", Image(8, 8)}}, 4, Margins::Trim);
    EXPECT_EQ(atlas.page.width(), 64);

    const AtlasRegion bar = readAtlasFile(writeAtlasFile(atlas.file)).regions.at(0);
    // The bar covers columns 51 to 59 and rows 70 to 99. In the quarter image that is columns 12
    // to 14 and rows 17 to 24. One clear texel around it gives columns 11 to 15 and rows from 16
    // on, hence the offset 44, 64 and the size 20 by 36. Below there is no rim, as the image ends
    // at 100.
    EXPECT_EQ(bar, (AtlasRegion{"bar", bar.x, bar.y, 20, 36, 200, 100, 44, 64}));
    EXPECT_EQ(atlas.page.halved().halved().cropped(bar.x / 4, bar.y / 4, 5, 9).bytes(),
              image.halved().halved().cropped(11, 16, 5, 9).bytes());
    EXPECT_GT(atlas.file.regions.at(1).width, 0) << "the client takes an empty region for one that is loading";
}

TEST(ToolboxTest, EncodesEveryFormatDownToOnePixel) {
    // The DXT entries are pure red as a 5-6-5 colour, low byte first. They are searched for, not
    // compared, because a DXT5 block starts with its alpha.
    const std::map<TextureFormat, Bytes> redTexels{
        {TextureFormat::BGRA, {0, 0, 255, 255}},
        {TextureFormat::DXT1, {0x00, 0xF8}},
        {TextureFormat::DXT5, {0x00, 0xF8}},
    };
    for (const auto& [format, red] : redTexels) {
        const Bytes bytes = encodeTexture(Image(16, 4, Color::hex(0xFF0000)), {format});
        const TextureFile file = readTextureFile(bytes);
        // 16 by 4 halves to 8 by 2, 4 by 1, 2 by 1 and 1 by 1.
        ASSERT_EQ(file.levels, 5);
        EXPECT_FALSE(std::ranges::search(file.level(0, 4), red).empty());
    }
}

} // namespace
} // namespace quellan::test
