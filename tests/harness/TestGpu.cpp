/*
 * Sets up rendering for a test and reads the results back as pictures. The constructor attaches a
 * headless window to the stage, installs a GPU layer in the render manager and waits for nothing:
 * the context must be valid after one poll. Drawing and reading then go through the manager's
 * context, which is shared by the whole process, and the free functions save or compare the
 * pictures.
 */
#include "harness/TestGpu.h"

#include <fmt/core.h>

#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <stdexcept>
#include <utility>

#include "platform/Files.h"
#include "platform/gpu/GlLayer.h"
#include "system/app/Stage.h"
#include "system/gfx/RenderManager.h"
#include "system/gfx/texture/Texture2D.h"

namespace quellan::test {

TestGpu::TestGpu(Backend backend, int width, int height, platform::GpuProfile profile)
    : mWindow(std::make_shared<platform::HeadlessWindow>(width, height)) {
    Stage::instance().attach(mWindow);
    auto layer = backend == REAL ? platform::makeGlLayer(mWindow, profile) : platform::makeNullLayer(profile);
    // The layer moves into the manager below, but is still needed for the poll and the error
    // message.
    platform::GpuLayer& requested = *layer;
    RenderManager& manager = RenderManager::instance();
    manager.setGpuLayer(std::move(layer));
    manager.init();
    requested.poll();
    if (!manager.isContextValid()) {
        throw std::runtime_error("No GPU context: " + requested.context()->description().driverInfo);
    }
    manager.setTexDefaultEnvMap(manager.dummyTexture());
    manager.setEnable(true);
}

TestGpu::~TestGpu() {
    // `context()` goes through the render manager, so there is nothing to ask once that is gone.
    if (RenderManager::existing() != nullptr) {
        EXPECT_EQ(context().takeError(), "");
    }
}

platform::GpuContext& TestGpu::context() {
    return RenderManager::instance().gpuContext();
}

platform::Picture TestGpu::render() {
    RenderManager::instance().draw();
    return screen();
}

platform::Picture TestGpu::screen() {
    platform::Picture screen = read();
    // Alpha sits at bytes 3, 7, 11 and so on. It is made opaque because a screen shows no
    // transparency.
    for (std::size_t alpha = 3; alpha < screen.pixels.size(); alpha += platform::Picture::BYTES_PER_PIXEL) {
        screen.pixels[alpha] = 0xFF;
    }
    return screen;
}

// Without a texture to read, the picture comes back empty.
platform::Picture TestGpu::read(const BaseTexture* target) {
    const platform::GpuTexture* texture = target != nullptr ? target->gpuTexture() : context().backBuffer();
    platform::GpuPixels pixels = texture != nullptr ? context().readPixels(*texture) : platform::GpuPixels{};
    return {pixels.width, pixels.height, std::move(pixels.rgba)};
}

std::string savePicture(const platform::Picture& picture, const std::string& name) {
    // From an executable in /b/bin, the name "menu/open" gives /b/shots/menu/open.png; the folders
    // are made if absent.
    const std::filesystem::path path =
        (std::filesystem::path(platform::executableFolder()) / ".." / "shots" / (name + ".png")).lexically_normal();
    std::filesystem::create_directories(path.parent_path());
    EXPECT_TRUE(platform::writePng(picture, path)) << "Cannot write " << path;
    return path;
}

testing::AssertionResult pixelIs(const platform::Picture& picture, int x, int y, std::uint32_t argb, int tolerance) {
    if (!picture.contains(x, y)) {
        return testing::AssertionFailure() << fmt::format("({}, {}) is outside the picture", x, y);
    }
    const std::uint32_t found = picture.argbAt(x, y);
    // Compares blue, green, red and alpha in turn. With a tolerance of 2, 0x80 against 0x82 passes
    // and 0x83 fails. The casts to int keep a negative difference from wrapping round.
    for (const int shift : {0, 8, 16, 24}) {
        if (std::abs(static_cast<int>(found >> shift & 0xFF) - static_cast<int>(argb >> shift & 0xFF)) > tolerance) {
            return testing::AssertionFailure() << fmt::format("({}, {}) is {:08X}, not {:08X}", x, y, found, argb);
        }
    }
    return testing::AssertionSuccess();
}

// A pixel counts once a channel is more than 24 off, so 24 still passes and 25 does not. With 5
// such pixels in a picture of 10 x 10, the result is 0.05.
double difference(const platform::Picture& one, const platform::Picture& other) {
    constexpr int PLAINLY = 24;
    double count = 0;
    for (int y = 0; y < one.height; ++y) {
        for (int x = 0; x < one.width; ++x) {
            count += pixelIs(one, x, y, other.argbAt(x, y), PLAINLY) ? 0 : 1;
        }
    }
    return count / (one.width * one.height);
}

} // namespace quellan::test
