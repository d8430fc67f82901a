#pragma once

#include <gtest/gtest.h>

#include <cstdint>
#include <memory>
#include <string>

#include "platform/Picture.h"
#include "platform/gpu/GpuContext.h"
#include "platform/window/HeadlessWindow.h"

namespace quellan {
class BaseTexture;
} // namespace quellan

namespace quellan::test {

/// Puts the stage on a headless window and gives the render manager a context at once, with rendering switched on.
/// Declare it after the `FakeClock` and before any texture is made. A GL error fails the test when it goes.
class TestGpu {
public:
    enum Backend {
        /// Only counts: fast, and without pictures.
        NO_PIXELS,
        REAL,
    };

    explicit TestGpu(Backend backend = NO_PIXELS, int width = 1280, int height = 720,
                     platform::GpuProfile profile = platform::GpuProfile::STANDARD);
    TestGpu(const TestGpu&) = delete;
    TestGpu& operator=(const TestGpu&) = delete;
    ~TestGpu();

    platform::HeadlessWindow& window() const { return *mWindow; }
    static platform::GpuContext& context();
    const platform::GpuCounters& counters() const { return context().counters(); }

    /// What the last frame has left on the screen.
    static platform::Picture screen();
    /// Draws one frame, and returns what the screen would show.
    static platform::Picture render();
    /// What is in a render texture or, for null, in the back buffer; alpha included.
    static platform::Picture read(const BaseTexture* target = nullptr);

private:
    std::shared_ptr<platform::HeadlessWindow> mWindow;
};

/// Writes `shots/<name>.png` in the build folder, to be looked at, and returns the path.
std::string savePicture(const platform::Picture& picture, const std::string& name);

/// Whether no channel of the pixel is further than `tolerance` from 0xAARRGGBB.
testing::AssertionResult pixelIs(const platform::Picture& picture, int x, int y, std::uint32_t argb, int tolerance = 2);

/// The share of the pixels that plainly differ between two pictures of one size.
double difference(const platform::Picture& one, const platform::Picture& other);

} // namespace quellan::test
