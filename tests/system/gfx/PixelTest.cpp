/*
 * Checks rendered pixels for what counters cannot show: orientation, clipping, blending, texture
 * formats, partial uploads and the overlay. The fixture holds a real 64 x 48 target and clears it
 * to black; a test adds quads or draw functions to the shared manager, renders a frame and probes
 * single pixels. Probes sit right at an expected edge where possible, so an error of one pixel or
 * a flipped picture shows up.
 */
#include <gtest/gtest.h>

#include <memory>
#include <utility>

#include "system/app/Stage.h"
#include "system/app/SystemMessage.h"
#include "system/gfx/GfxTestTools.h"
#include "system/gfx/pass/BarrelRenderer.h"
#include "system/gfx/texture/RenderTexture.h"
#include "system/gfx/texture/TextureFile.h"

namespace quellan::test {
namespace {

struct PixelTest : testing::Test {
    PixelTest() { manager.setClearColor(BLACK); }

    static Ref<QuadRenderer> quadOf(BaseTexture* texture) {
        auto quad = make<QuadRenderer>();
        quad->setTex(texture);
        return quad;
    }

    // The GPU is built before the constructor's body runs, so the clear colour is set on a manager
    // that already has one.
    FakeClock clock;
    TestGpu gpu{TestGpu::REAL, 64, 48};
    RenderManager& manager = RenderManager::instance();
};

TEST_F(PixelTest, APictureStaysUprightAndClippedThroughATargetAResizeAndALoss) {
    const auto picture = quadOf(textureOf(quadrants()));
    const auto copy = quadOf(manager.renderTarget());
    drawEachFrame([&] {
        manager.setRenderTexture(manager.renderTarget(), true);
        manager.clear();
        // The margins differ on all four sides (4 left, 8 right, 2 above, 6 below), so a flipped
        // clip rectangle would miss the probes. At 64 x 48 it covers columns 4 to 55 and rows 2 to
        // 41.
        manager.pushScissorRectangle({4, 2, manager.view().width - 12, manager.view().height - 8});
        picture->draw();
        manager.popScissorRectangle();
        // The target must be popped before the copy is drawn, or the copy would go into the
        // texture it reads.
        manager.popRenderTexture();
        copy->draw();
    });
    const auto check = [](const platform::Picture& frame) {
        const int right = frame.width - 9;
        const int bottom = frame.height - 7;
        EXPECT_TRUE(pixelIs(frame, 4, 2, RED));
        EXPECT_TRUE(pixelIs(frame, right, 2, GREEN));
        EXPECT_TRUE(pixelIs(frame, 4, bottom, BLUE));
        EXPECT_TRUE(pixelIs(frame, right, bottom, WHITE));
        // These four points lie one pixel outside each edge.
        for (const auto& [x, y] : {std::pair{3, 2}, {4, 1}, {right + 1, bottom}, {right, bottom + 1}}) {
            EXPECT_TRUE(pixelIs(frame, x, y, BLACK));
        }
    };
    check(gpu.render());

    gpu.window().resize(90, 60);
    const platform::Picture resized = gpu.render();
    EXPECT_EQ(resized.width, 90);
    check(resized);

    loseAndRecover(gpu, clock);
    EXPECT_EQ(gpu.render().pixels, resized.pixels);
}

TEST_F(PixelTest, AQuadIsPlacedByItsTransformAndFadedByItsAlpha) {
    const auto quad = make<QuadRenderer>(Blend::SOURCE_ALPHA, Blend::ONE_MINUS_SOURCE_ALPHA);
    quad->setTex(plainTexture(0xFFFF8000));
    quad->setAlpha(0.5);
    // The quad reaches from -1 to 1. Halved and moved by 0.5 it covers 0 to 1 on both axes, the
    // upper right quarter: columns 32 to 63 and rows 0 to 23.
    quad->transform().appendScale(0.5, 0.5, 1).appendTranslation(0.5, 0.5, 0);
    manager.addRenderChild(quad);

    const platform::Picture frame = gpu.render();
    EXPECT_TRUE(pixelIs(frame, 32, 23, 0xFF804000));
    EXPECT_TRUE(pixelIs(frame, 31, 23, BLACK));
    EXPECT_TRUE(pixelIs(frame, 32, 24, BLACK));
}

TEST_F(PixelTest, TextureFilesKeepTheirColours) {
    const Bytes orangeBgra{0x00, 0x82, 0xFF, 0xFF};
    // The first colour is 0xFC00 in 5-6-5 bits: full red, and green 32 of 63, which widens to
    // 0x82. The index bits are zero, so the whole block uses this colour.
    const Bytes orangeDxt1{0x00, 0xFC, 0, 0, 0, 0, 0, 0};
    for (const TextureFile& file : {TextureFile{TextureFormat::BGRA, false, 1, 1, 1, orangeBgra},
                                    {TextureFormat::DXT1, false, 4, 4, 1, orangeDxt1}}) {
        manager.addRenderChild(quadOf(make<Texture2D>(std::make_shared<Bytes>(writeTextureFile(file)))));
        clock.run(50);
        EXPECT_TRUE(pixelIs(gpu.render(), 30, 20, 0xFFFF8200));
    }
}

TEST_F(PixelTest, SendingSomeVerticesLeavesTheOthers) {
    const auto quad = quadOf(plainTexture(RED));
    manager.addRenderChild(quad);
    EXPECT_TRUE(pixelIs(gpu.render(), 32, 4, RED));

    VertexBuffer& corners = *quad->vertexBuffer();
    // Element 1 is the y of the first vertex, and one stride further is that of the second.
    corners.cpuCopy()[1] = corners.cpuCopy()[corners.stride() + 1] = 0; // The upper two come down to the middle.
    // Only the first two vertices are sent, so the lower edge has to survive from the earlier
    // upload.
    corners.upload(0, 2);
    EXPECT_TRUE(pixelIs(gpu.render(), 32, 4, BLACK));
    EXPECT_TRUE(pixelIs(gpu.read(), 32, 44, RED));
}

/// Only their opacity is sent to the GPU.
TEST_F(PixelTest, WhiteTextureFilesKeepTheirOpacity) {
    // 2 x 2 pixels and their smaller level; then one that is not quite white.
    Bytes pixels(5 * 4, 0xFF);
    // These are the alpha bytes of the larger level; byte 16, changed below, is the blue of the
    // smaller one. A single 0xFE there must keep the file from counting as white.
    pixels[3] = pixels[7] = pixels[11] = pixels[15] = 0x80;
    for (const std::uint8_t blue : {0xFF, 0xFE}) {
        pixels[16] = blue;
        const TextureFile file{TextureFormat::BGRA, false, 2, 2, 2, pixels};
        const auto texture = make<Texture2D>(std::make_shared<Bytes>(writeTextureFile(file)));
        const auto quad = make<QuadRenderer>(Blend::SOURCE_ALPHA, Blend::ONE_MINUS_SOURCE_ALPHA);
        quad->setTex(texture);
        manager.addRenderChild(quad);
        clock.run(50);
        EXPECT_EQ(texture->gpuTexture()->layout().format, blue == 0xFF ? TextureFormat::WHITE : TextureFormat::BGRA);
        // White at alpha 0x80 over black gives the same grey in both formats.
        EXPECT_TRUE(pixelIs(gpu.render(), 30, 20, 0xFF808080));
        quad->removeFromRenderParent();
    }
}

TEST_F(PixelTest, AnUnfittedPictureLiesAtTheTopLeft) {
    const auto texture = make<Texture2D>();
    texture->loadTexture(std::make_shared<platform::Picture>(platform::Picture::filled(10, 10, RED)), false);
    manager.addRenderChild(quadOf(texture));
    manager.draw();
    // Stretched over the quad, the picture would be red at column 46 too. Instead it ends between
    // columns 34 and 46, and the rest of the texture is transparent.
    EXPECT_TRUE(pixelIs(gpu.read(), 34, 26, RED));
    EXPECT_TRUE(pixelIs(gpu.read(), 46, 26, 0));
}

TEST_F(PixelTest, ClearingIgnoresMaskAndScissorAndKeepsAlpha) {
    const auto target = make<RenderTexture>(8, 8);
    // With the colour mask off and a scissor of one pixel, an ordinary clear would leave the far
    // corner untouched.
    gpu.context().setColorMask(false, false, false, false);
    manager.pushScissorRectangle({0, 0, 1, 1});
    target->clear(0x80FF0000);
    EXPECT_TRUE(pixelIs(gpu.read(target), 7, 7, 0x80FF0000, 0));
}

TEST_F(PixelTest, TheBarrelPassFillsOneEye) {
    const auto barrel = make<BarrelRenderer>();
    barrel->setTex(textureOf(quadrants()));
    barrel->setLeft(true);
    manager.addRenderChild(barrel);
    const platform::Picture left = gpu.render();
    // The left eye's picture starts at column 6 and ends at 30, within the left half of the frame.
    EXPECT_TRUE(pixelIs(left, 6, 5, RED));
    EXPECT_TRUE(pixelIs(left, 30, 42, WHITE));
    EXPECT_TRUE(pixelIs(left, 5, 5, BLACK));
    EXPECT_TRUE(pixelIs(left, 31, 42, BLACK));

    barrel->setLeft(false);
    // Column 57 mirrors column 6 in a width of 64, and the picture's upper right corner is green.
    EXPECT_TRUE(pixelIs(gpu.render(), 57, 5, GREEN));
}

TEST_F(PixelTest, TheWindowsOverlayLiesOverTheFrame) {
    gpu.window().resize(600, 500);
    Stage::instance().beginFrame();
    drawEachFrame([] { SystemMessage::show("", "", quadrants(400)); });
    const platform::Picture frame = gpu.render();
    // A picture of 400 x 400 centred in 600 x 500 leaves 100 columns and 50 rows on either side,
    // so its last row is 449.
    EXPECT_TRUE(pixelIs(frame, 100, 50, RED));
    EXPECT_TRUE(pixelIs(frame, 100, 449, BLUE));
    EXPECT_TRUE(pixelIs(frame, 99, 50, BLACK));
}

} // namespace
} // namespace quellan::test
