/*
 * Assembles a client on a headless window and steps it by hand. Device facts, GPU layer and
 * `prepare` all come before `start`, so that the launch finds them in place.
 */
#include "harness/app/Client.h"

#include <algorithm>
#include <cstdint>
#include <functional>
#include <memory>

#include "platform/gpu/GlLayer.h"
#include "platform/gpu/GpuLayer.h"
#include "system/gfx/RenderManager.h"

namespace quellan::test {

Client::Client(const ClientOptions& options)
    : mWindow(std::make_shared<platform::HeadlessWindow>(options.width, options.height)), mMain(mWindow) {
    mWindow->device() = options.device;
    RenderManager::instance().setGpuLayer(options.pixels ? platform::makeGlLayer(mWindow, options.profile)
                                                         : platform::makeNullLayer(options.profile));
    if (options.prepare) {
        options.prepare();
    }
    mMain.start(options.parameters);
}

void Client::frame(std::uint32_t milliseconds) {
    mClock.advance(milliseconds);
    mMain.frame();
}

void Client::run(std::uint32_t milliseconds, std::uint32_t step) {
    for (std::uint32_t passed = 0; passed < milliseconds; passed += step) {
        // The last step is cut to fit: 50 ms in steps of 16 runs 16, 16, 16 and 2.
        frame(std::min(step, milliseconds - passed));
    }
}

bool Client::runUntil(const std::function<bool()>& condition, std::uint32_t limit) {
    // The condition is tested before the limit, so one that already holds costs no frame, and one
    // met by the last frame still counts.
    for (std::uint32_t passed = 0; !condition(); passed += FakeClock::FRAME_MS) {
        if (passed >= limit) {
            return false;
        }
        frame();
    }
    return true;
}

} // namespace quellan::test
