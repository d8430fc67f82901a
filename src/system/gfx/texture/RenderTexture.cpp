/*
 * Keeps a GPU render target at a size that is either fixed in pixels or a factor of the stage's.
 * Setup, stage resizes and context losses all meet in onRecreate, which works out the size and
 * hands it to resize. That makes the target, clears it, marks it ready and announces it, in this
 * order.
 */
#include "system/gfx/texture/RenderTexture.h"

#include <algorithm>
#include <cstdint>

#include "support/Numbers.h"
#include "system/gfx/RenderManager.h"
#include "system/gfx/texture/Texture2D.h"

namespace quellan {

RenderTexture::RenderTexture(double width, double height, bool absolute, TextureFormat format)
    : mRequestedSize{width, height}, mAbsolute(absolute), mRequestedFormat(format) {
    mWidth = toInt(width);
    mHeight = toInt(height);
}

void RenderTexture::setUp() {
    BaseTexture::setUp();
    setRepeat(false);
    if (!mAbsolute) {
        registerXEventListener(RenderManager::instance(), RenderManager::RESIZE_EVENT, &RenderTexture::onRecreate);
    }
    onRecreate();
}

// Worked out anew on each call unless absolute: a factor of 0.5 on a stage 800 wide gives 400.
int RenderTexture::width() const {
    return mAbsolute ? mWidth : toInt(RenderManager::instance().getScreenWidth() * mRequestedSize.x);
}

int RenderTexture::height() const {
    return mAbsolute ? mHeight : toInt(RenderManager::instance().getScreenHeight() * mRequestedSize.y);
}

void RenderTexture::onRecreate() {
    resize(width(), height());
}

void RenderTexture::resize(int width, int height) {
    if (!valid()) {
        return;
    }
    if (RenderManager::instance().isConstrained()) {
        // The longer side decides for both: 300 by 200 becomes 512 by 512. The 0 keeps a negative
        // size from turning into a huge unsigned number.
        width = height = static_cast<int>(Texture2D::nextPowerOfTwo(std::max({width, height, 0})));
    }
    try {
        createTexture({.kind = platform::TextureKind::RENDER_TARGET,
                       .format = mRequestedFormat,
                       .width = width,
                       .height = height});
    } catch (const platform::GpuError&) {
        return; // An empty stage, for one: the next resize tries again.
    }
    // Comes before setReady, so that the target is already empty once it counts as ready.
    clear();
    setReady(true);
    dispatchSimpleXEvent(CREATED_EVENT);
}

void RenderTexture::clear(std::uint32_t color) {
    RenderManager& manager = RenderManager::instance();
    manager.setRenderTexture(this, true);
    manager.clearTo(color);
    manager.popRenderTexture();
}

} // namespace quellan
