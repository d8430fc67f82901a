/*
 * Follows textures from their source to the GPU: compressed files, pictures, cube maps, render
 * targets, video frames and sprite sheets. The fixture supplies a fake clock, a test GPU and a log
 * to which record() appends the texture's events, so a test can check their order as one string.
 * Files are put into the loading manager's memory first, and then time has to pass, or a draw has
 * to ask for the texture, before it is loaded.
 */
#include <gtest/gtest.h>

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "harness/FakeVideo.h"
#include "harness/Warnings.h"
#include "system/gfx/GfxTestTools.h"
#include "system/gfx/pass/QuadRenderer.h"
#include "system/gfx/texture/RenderTexture.h"
#include "system/gfx/texture/SpriteSheet.h"
#include "system/gfx/texture/SubTexture2D.h"
#include "system/gfx/texture/TextureCube.h"
#include "system/gfx/texture/TextureFile.h"
#include "system/gfx/texture/VideoTexture2D.h"
#include "system/load/LoadingManager.h"

namespace quellan::test {
namespace {

/// 8 x 4 pixels in two levels.
Bytes dxt1File() {
    // DXT1 stores 8 bytes for each block of 4 x 4 pixels. The 8 x 4 level has two blocks and the 4
    // x 2 level still fills one, which makes 16 + 8 = 24 bytes.
    return writeTextureFile({TextureFormat::DXT1, false, 8, 4, 2, Bytes(24)});
}

struct TextureTest : testing::Test {
    static void addFile(const std::string& path, Bytes bytes) {
        LoadingManager::instance().fetcher().addMemoryFile(path, std::move(bytes));
    }

    // The listeners hold a plain pointer to the fixture, so the texture must not send events once
    // the fixture is gone. Events sent before this call are missing from the log.
    void record(BaseTexture& texture) {
        texture.addXEventListener(BaseTexture::CREATED_EVENT, Listener::unowned([this] { log += "created "; }));
        texture.addXEventListener(BaseTexture::READY_EVENT, Listener::unowned([this] { log += "ready "; }));
        texture.addXEventListener(BaseTexture::LOADED, Listener::unowned([this] { log += "loaded "; }));
    }

    FakeClock clock;
    TestGpu gpu;
    std::string log;
};

TEST_F(TextureTest, SleepsUntilDrawnAndLoadsAgainAfterALoss) {
    addFile("a.atf", dxt1File());
    const auto page = make<Texture2D>("a.atf", false);
    const auto region = page->createSubTexture({2, 1, 4, 2});
    const auto quad = make<QuadRenderer>();
    quad->setTex(region);
    page->setAnisotropic(3);
    record(*page);
    clock.run(100);
    EXPECT_TRUE(region->sleeping());

    // This draw wakes the page. Until its data arrives the region answers with the dummy's format,
    // and the draw itself is dropped.
    quad->draw();
    EXPECT_EQ(region->samplerFlags(), "2d,linear,miplinear,repeat");
    EXPECT_EQ(region->formatId(), BaseTexture::dummy()->formatId());
    EXPECT_EQ(gpu.counters().draws, 0) << "rather than a white square";
    clock.frame();
    EXPECT_EQ(log, "created ready loaded ") << "in time for the next draw";
    EXPECT_EQ(region->samplerFlags(), "2d,linear,miplinear,repeat,anisotropic8x,dxt1");
    // The region at 2, 1 of size 4 x 2 as fractions of the 8 x 4 page: 2/8, 1/4, 4/8 and 2/4.
    EXPECT_EQ(region->texCords(), (Rectangle{0.25, 0.25, 0.5, 0.5}));
    // The file's bytes are let go once the texture is loaded, yet the recovery further down still
    // gets as far as a second "loaded".
    EXPECT_FALSE(LoadingManager::instance().hasData("a.atf"));

    quad->draw();
    quad->setTex(BaseTexture::dummy());
    quad->draw();
    EXPECT_EQ(gpu.counters().draws, 2);
    EXPECT_EQ(gpu.counters().programs, 2) << "one for each format";

    loseAndRecover(gpu, clock);
    EXPECT_EQ(log, "created ready loaded created ready loaded ");
    EXPECT_FALSE(region->gpuTexture()->isLost());
}

TEST_F(TextureTest, ABadFileIsLoggedAndLeavesTheTextureNotReady) {
    const auto changed = [](std::size_t offset, std::uint8_t value) {
        Bytes file = dxt1File();
        file[offset] = value;
        return file;
    };
    Bytes truncated = dxt1File();
    truncated.pop_back();
    // Each case is a good file with one byte changed, a file that lacks its last byte, or a mere
    // three bytes.
    for (const Bytes& file : {changed(0, 'X'), changed(12, 6), changed(13, 200), changed(14, 9), changed(15, 0),
                              changed(15, 5), truncated, Bytes{'A', 'T', 'F'}}) {
        const ExpectWarning warning("bad.atf");
        addFile("bad.atf", file);
        const auto texture = make<Texture2D>("bad.atf");
        // Nothing draws this texture; the passing of time alone brings it to its failure.
        clock.run(100);
        EXPECT_TRUE(texture->failed());
        EXPECT_FALSE(texture->ready());
    }
}

TEST_F(TextureTest, APictureGrowsToPowersOfTwoWithAllItsLevels) {
    const auto texture = textureOf(platform::Picture::filled(200, 40, RED));
    EXPECT_TRUE(texture->ready());
    EXPECT_EQ(texture->texRectangle(), (Rectangle{0, 0, 256, 64}));
    // The longer side sets the count: 256, 128, 64 and so on down to 1 are nine levels.
    EXPECT_EQ(texture->gpuTexture()->layout().levels, 9);

    const auto halved = make<Texture2D>(std::make_shared<platform::Picture>(quadrants(32)), true, 0.5);
    // The scale of 0.5 shrinks what the GPU holds from 32 to 16 pixels, while the texture goes on
    // reporting the size of its picture.
    EXPECT_EQ(halved->width(), 32);
    EXPECT_EQ(halved->gpuTexture()->layout().width, 16);
}

TEST_F(TextureTest, ACubeNeedsSixFacesAndComesBackAfterALoss) {
    // A 4 x 4 DXT5 level is one block of 16 bytes, needed once per face.
    addFile("sky.atf", writeTextureFile({TextureFormat::DXT5, true, 4, 4, 1, Bytes(6 * 16)}));
    const auto cube = make<TextureCube>("sky.atf");
    clock.run(100);
    loseAndRecover(gpu, clock);
    EXPECT_TRUE(cube->ready());
    EXPECT_EQ(cube->samplerFlags(), "cube,linear,miplinear,clamp,dxt5");

    const ExpectWarning warning("Truncated");
    // One face of 16 bytes where a cube needs six. The cube was ready before, and the failed load
    // takes that away.
    cube->loadFromBytes(writeTextureFile({TextureFormat::DXT5, false, 4, 4, 1, Bytes(16)}));
    EXPECT_FALSE(cube->ready());
}

TEST_F(TextureTest, ARenderTextureFollowsTheStageOrSkipsItsDraws) {
    gpu.window().resize(2, 2);
    // A quarter of 2 pixels is half a pixel, too small for a target, so the draw between set and
    // pop is skipped.
    const auto quarter = make<RenderTexture>(0.25, 0.25, false);
    const auto quad = make<QuadRenderer>();
    quad->setTex(BaseTexture::dummy());
    RenderManager::instance().setRenderTexture(quarter, true);
    quad->draw();
    RenderManager::instance().popRenderTexture();
    EXPECT_FALSE(quarter->ready());
    EXPECT_EQ(gpu.counters().draws, 0);

    record(*quarter);
    gpu.window().resize(1920, 1080);
    RenderManager::instance().draw();
    // Recording began after the failed attempt, so this covers the new size alone. Here ready
    // comes before created, the reverse of a texture loaded from a file.
    EXPECT_EQ(log, "ready created ");
    EXPECT_EQ(quarter->texRectangle(), (Rectangle{0, 0, 480, 270}));
}

TEST(RenderTexture, IsSquareOnTheConstrainedProfile) {
    const TestGpu gpu(TestGpu::NO_PIXELS, 640, 360, platform::GpuProfile::CONSTRAINED);
    EXPECT_EQ(RenderManager::instance().renderTarget()->texRectangle(), (Rectangle{0, 0, 1024, 1024}));
}

TEST_F(TextureTest, AVideoIsReadyFromTheFirstFrameOfEachLoop) {
    // There is no FakeVideo yet, so this texture has no frames to show.
    EXPECT_FALSE(make<VideoTexture2D>()->ready());

    FakeVideo video;
    const auto texture = make<VideoTexture2D>();
    record(*texture);
    video.stream->onFrame(quadrants(6));
    video.stream->onFrame(quadrants(6));
    EXPECT_TRUE(texture->ready());

    // The end of a loop withdraws readiness until the next frame and starts the file again, which
    // is why it is listed twice as played. The GPU texture is kept, so no second "created"
    // follows.
    video.stream->onPlayStatus();
    EXPECT_FALSE(texture->ready());
    video.stream->onFrame(quadrants(6));
    EXPECT_EQ(log, "created ready ready ");
    EXPECT_EQ(video.stream->played, std::vector<std::string>(2, "video/test.mp4"));
}

TEST(SpriteSheet, ReadsRegionsByThePositionsOfTheirLines) {
    // The text mixes all three line endings, repeats the name Ship with an unreadable position
    // first, adds a unit to a number and stops in the middle of its last region.
    const AtlasFile atlas = readAtlasFile(
        "\r\npage.png\rsize: 2048,1024\na\nb\nc\n"
        "Ship\n-\nxy: none\nsize: 1, 1\norig: 1, 1\noffset: 0, 0\n-\n"
        "ash\n-\nxy: 0, 0\nsize: 1, 1\norig: 1, 1\noffset: 0, 0\n-\n"
        "Ship\r\n-\r\n  xy: 2, 10px\r\n  size: 100, 50\r\n  orig: 120, 60\r\n  offset: 5, 3\r\n-\r\nincomplete\n");
    EXPECT_EQ(atlas.pageName, "page.png");
    EXPECT_EQ(readAtlasFile(writeAtlasFile(atlas)), atlas);

    const auto sheet = make<SpriteSheet>("a.atlas", make<Texture2D>(), atlas);
    const SubTexture2D& ship = *sheet->getTexture("Ship");
    EXPECT_EQ(ship.texCords(), (Rectangle{2 / 2048.0, 10 / 1024.0, 100 / 2048.0, 50 / 1024.0}));
    // Left and bottom are the offset 5, 3. The others are what is left of the original size: 120 -
    // 100 - 5 = 15 at the right and 60 - 50 - 3 = 7 at the top.
    EXPECT_EQ((std::vector{ship.marginLeft(), ship.marginTop(), ship.marginRight(), ship.marginBottom()}),
              (std::vector<double>{5, 7, 15, 3}));
    EXPECT_EQ(ship.width(), 120);
    EXPECT_EQ(sheet->getNames(), (std::vector<std::string>{"ash", "Ship"}));
    EXPECT_EQ(sheet->getTexture("incomplete"), nullptr);
}

TEST(SpriteSheet, RefusesImpossibleAtlases) {
    EXPECT_THROW(readAtlasFile("\npage.png"), FormatError);
    EXPECT_THROW(readAtlasFile("\npage.png\nsize: 0,8"), FormatError);
    // The region starts at 4 and is 5 wide, so it would end at 9 on a page of 8.
    EXPECT_THROW(readAtlasFile(writeAtlasFile({"page.png", 8, 8, {{"wide", 4, 0, 5, 1, 5, 1}}})), FormatError);
}

} // namespace
} // namespace quellan::test
