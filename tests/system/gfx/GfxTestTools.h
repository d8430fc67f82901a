/*
 * Provides small helpers for the graphics tests: plain colours, textures made from pictures, a
 * node that draws through a function, and a simulated context loss. The helpers work on the shared
 * RenderManager instance, so a test sets up its GPU first and then lets the manager draw the nodes
 * added here.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <utility>

#include "harness/FakeClock.h"
#include "harness/TestGpu.h"
#include "system/gfx/Pass.h"
#include "system/gfx/texture/Texture2D.h"

namespace quellan::test {

// Colours are written as ARGB, with alpha in the top byte.
inline constexpr std::uint32_t RED = 0xFFFF0000;
inline constexpr std::uint32_t GREEN = 0xFF00FF00;
inline constexpr std::uint32_t BLUE = 0xFF0000FF;
inline constexpr std::uint32_t WHITE = 0xFFFFFFFF;
inline constexpr std::uint32_t BLACK = 0xFF000000;

/// A node that draws by calling a function.
class DrawNode : public RenderObject {
public:
    explicit DrawNode(std::function<void()> onRender) : mOnRender(std::move(onRender)) {}

    void render() override {
        mOnRender();
        RenderObject::render();
    }

private:
    std::function<void()> mOnRender;
};

// The node stays among the manager's children and no handle is returned, so whatever the function
// captures by reference must outlive the last frame drawn.
inline void drawEachFrame(std::function<void()> draw) {
    RenderManager::instance().addRenderChild(make<DrawNode>(std::move(draw)));
}

inline Ref<Texture2D> textureOf(platform::Picture picture) {
    return make<Texture2D>(std::make_shared<platform::Picture>(std::move(picture)));
}

inline Ref<Texture2D> plainTexture(std::uint32_t argb) {
    return textureOf(platform::Picture::filled(2, 2, argb));
}

/// Red and green above, blue and white below.
inline platform::Picture quadrants(int side = 32) {
    platform::Picture picture = platform::Picture::filled(side, side);
    for (int y = 0; y < side; ++y) {
        for (int x = 0; x < side; ++x) {
            picture.setArgb(x, y, y < side / 2 ? (x < side / 2 ? RED : GREEN) : (x < side / 2 ? BLUE : WHITE));
        }
    }
    return picture;
}

/// Loses the context, and lets the time pass until everything is back.
inline void loseAndRecover(const TestGpu& gpu, FakeClock& clock) {
    gpu.context().lose();
    RenderManager::instance().draw();
    // The context comes back about 500 ms after the loss; the remaining time lets textures and
    // buffers follow.
    clock.run(700);
}

} // namespace quellan::test
