#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "app/Main.h"
#include "harness/FakeClock.h"
#include "platform/gpu/GpuContext.h"
#include "platform/window/HeadlessWindow.h"

namespace quellan::test {

struct ClientOptions {
    LaunchParameters parameters{};
    int width = platform::HeadlessWindow::DEFAULT_WIDTH;
    int height = platform::HeadlessWindow::DEFAULT_HEIGHT;
    platform::DeviceFacts device{};
    /// Draws with the real GPU, which is slow. Otherwise draws are only counted.
    bool pixels = false;
    platform::GpuProfile profile = platform::GpuProfile::STANDARD;
    /// Runs just before the launch sequence, to set up the storage or the assets.
    std::function<void()> prepare{};
};

/// The whole client, started in this process on a headless window and a fake clock, with its storage in memory.
/// Declare a `FakeServer` before it. When it goes, every object is shut down, and another can be started.
class Client {
public:
    explicit Client(const ClientOptions& options = {});

    /// Moves the time and runs one frame of the main loop.
    void frame(std::uint32_t milliseconds = FakeClock::FRAME_MS);
    void run(std::uint32_t milliseconds, std::uint32_t step = FakeClock::FRAME_MS);
    /// Runs frames until the condition holds; false when it still does not after so much of the client's time.
    [[nodiscard]] bool runUntil(const std::function<bool()>& condition, std::uint32_t limit = 30000);

    FakeClock& clock() { return mClock; }
    platform::HeadlessWindow& window() const { return *mWindow; }

private:
    FakeClock mClock;
    std::shared_ptr<platform::HeadlessWindow> mWindow;
    Main mMain;
};

} // namespace quellan::test
