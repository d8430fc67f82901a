/*
 * Draws a frame on each call of draw: it polls the layer, stops unless canDraw agrees, fits the
 * view to the stage, clears, walks the node tree and presents. Passes share the scissor, the
 * render target and the texture slots; the first two are saved values that have to be applied to
 * the context after each change, because a push or pop alone touches only the copy kept here.
 * Events go out ahead of the clear and the present, so that listeners can still influence both.
 * From setUp on there is a context to call, though at first only a lost one.
 */
#include "system/gfx/RenderManager.h"

#include <algorithm>
#include <cstdint>
#include <iterator>
#include <memory>

#include "platform/gpu/GpuContext.h"
#include "platform/gpu/GpuLayer.h"
#include "support/Numbers.h"
#include "system/app/Stage.h"
#include "system/app/SystemMessage.h"
#include "system/basic/UncaughtErrors.h"
#include "system/gfx/shader/ShaderConstants.h"
#include "system/gfx/texture/RenderTexture.h"
#include "system/gfx/texture/Texture2D.h"
#include "system/utils/Globals.h"

namespace quellan {
namespace {

/// Texts are sized for a screen of this height.
constexpr double TEXT_REFERENCE_HEIGHT = 768;

Rectangle stageRectangle() {
    const Stage& stage = Stage::instance();
    return {0, 0, static_cast<double>(stage.width()), static_cast<double>(stage.height())};
}

} // namespace

RenderManager::RenderManager() = default;
RenderManager::~RenderManager() = default;

void RenderManager::setUp() {
    RenderObject::setUp();
    mContext = std::make_shared<GpuContext>();
    // A lost context makes canDraw false, so draw stops early until takeContext puts the layer's
    // context in its place.
    mContext->lose();
    mView = stageRectangle();
    // Before the frame's updates, so that what they place fits the shape in which the frame is drawn.
    registerXEventListener(Stage::instance(), Stage::RESIZE, &RenderManager::followStageSize);
    Globals::instance().setValue("TEX_FILE_FORMAT", "atf");
}

void RenderManager::onDispose() {
    kill(mTexColorRenderTarget);
    kill(mDummyTexture);
    // This texture was handed in through setTexDefaultEnvMap, so only the reference is dropped.
    // mContext is kept as well, because gpuContext dereferences it without a check.
    mTexDefaultEnvMap = nullptr;
    mRenderTexture = {};
    mLayer.reset();
    RenderObject::onDispose();
}

void RenderManager::draw() {
    // Has to precede the check: with a lost context canDraw is false, and a poll placed after the
    // return would not be reached.
    pollLayer();
    if (!canDraw()) {
        return;
    }
    followStageSize();
    SystemMessage::hide();
    clear();
    ++mFrameCount;
    RenderObject::draw();
    present();
}

bool RenderManager::canDraw() const {
    return mEnable && mActive && !stageRectangle().isEmpty() && isContextValid();
}

void RenderManager::followStageSize() {
    // An empty stage keeps the last view, so the back buffer is not configured to nothing. A stage
    // that goes from 800 by 600 to empty and back to 800 by 600 therefore sends no event.
    if (mView != stageRectangle() && !stageRectangle().isEmpty()) {
        mView = stageRectangle();
        mContext->configureBackBuffer(toInt(mView.width), toInt(mView.height));
        dispatchSimpleXEvent(RESIZE_EVENT);
    }
}

void RenderManager::drawNode(RenderObject& node) {
    guarded([&] {
        // Each undo function remembers the depth of its stack on entry. If a node enters at depth
        // 2 and throws at depth 5, three values are popped. What it changed without a push stays
        // changed.
        const auto undoStacks = RenderStacks::undo();
        const auto undoScissor = mScissor.undo();
        const auto undoTarget = mRenderTexture.undo();
        try {
            node.draw();
        } catch (...) {
            // The pops that were skipped must not spoil what follows.
            undoStacks();
            // Undoing restores only the saved values, so scissor and target must each be applied
            // to the context again before the next node draws.
            undoScissor();
            applyScissor();
            undoTarget();
            applyRenderTexture();
            mContext->setColorMask(true, true, true, true);
            throw;
        }
    });
}

void RenderManager::clear() {
    // The colour is read after the event, so a listener that calls setClearColor affects this very
    // clear.
    dispatchSimpleXEvent(CLEAR_EVENT);
    clearTo(mClearColor);
}

void RenderManager::clearTo(std::uint32_t color) {
    const V3D channels = colorChannels(color);
    mContext->clear(static_cast<float>(channels.x), static_cast<float>(channels.y), static_cast<float>(channels.z),
                    static_cast<float>(channels.w));
}

void RenderManager::present() {
    dispatchSimpleXEvent(PRESENT_EVENT);
    // Asked again after the event, because a listener may have turned rendering off.
    if (mEnable) {
        mContext->present();
    }
}

int RenderManager::getScreenWidth() const {
    return Stage::instance().width();
}

int RenderManager::getScreenHeight() const {
    return Stage::instance().height();
}

double RenderManager::aspectRatio() const {
    const Rectangle stage = stageRectangle();
    // An empty stage has no ratio; 1 avoids a division by zero.
    return stage.isEmpty() ? 1 : stage.width / stage.height;
}

double RenderManager::getTextSizeFactor() const {
    // A screen 1080 pixels high gives 1080 / 768 = 1.40625.
    return getScreenHeight() / TEXT_REFERENCE_HEIGHT;
}

void RenderManager::setTexDefaultEnvMap(BaseTexture* texture) {
    mTexDefaultEnvMap = texture;
}

bool RenderManager::setTexture(int slot, BaseTexture* texture) {
    if (texture != nullptr) {
        texture->request();
    }
    BaseTexture* shown = texture == nullptr || texture->ready() ? texture : mDummyTexture.get();
    const platform::GpuTexture* gpuTexture = shown != nullptr ? shown->gpuTexture() : nullptr;
    // Must be compared before the slot is set. Two textures that both wait behind the same dummy
    // share its GPU texture, so binding the second returns false. No GPU texture at all counts as
    // a change, even if the slot was empty before.
    const bool changed = gpuTexture == nullptr || gpuTexture != mContext->textureAt(slot);
    mContext->setTextureAt(slot, gpuTexture);
    mCurrentTextures.at(slot) = shown;
    return changed;
}

void RenderManager::setTextures(BaseTexture* tex0, BaseTexture* tex1, BaseTexture* tex2, BaseTexture* tex3) {
    setTexture(0, tex0);
    setTexture(1, tex1);
    setTexture(2, tex2);
    setTexture(3, tex3);
}

void RenderManager::setTextureArray(std::span<BaseTexture* const> textures) {
    for (int slot = 0; slot < platform::SAMPLER_SLOTS; ++slot) {
        // Slots beyond the end of the list are unbound, so no texture of an earlier pass lingers
        // there.
        setTexture(slot, slot < std::ssize(textures) ? textures[slot] : nullptr);
    }
}

void RenderManager::pushScissorRectangle(const Rectangle& rectangle) {
    Rectangle clipped = intersect(intersect(rectangle, mScissor.current().value_or(mView)), mView);
    clipped.width = std::max(1.0, clipped.width);
    clipped.height = std::max(1.0, clipped.height);
    // Saves the absence of a scissor too, so the pop that matches the outermost push ends in
    // clearScissor.
    mScissor.push();
    mScissor.current() = clipped;
    applyScissor();
}

void RenderManager::popScissorRectangle() {
    mScissor.pop();
    applyScissor();
}

/// The edges are rounded, so that the scissor keeps the pixels that a quad of the same rectangle would cover.
void RenderManager::applyScissor() {
    if (const std::optional<Rectangle>& scissor = mScissor.current()) {
        const int left = roundToInt(scissor->x);
        const int top = roundToInt(scissor->y);
        // The size comes from the rounded edges, not from the rounded width: x = 10.4 and width
        // 5.3 give edges 10 and 16, so 6 pixels, where rounding the width alone would give 5.
        mContext->setScissor({left, top, roundToInt(scissor->right()) - left, roundToInt(scissor->bottom()) - top});
    } else {
        mContext->clearScissor();
    }
}

void RenderManager::setRenderTexture(BaseTexture* texture, bool pushFirst) {
    if (pushFirst) {
        pushRenderTexture();
    }
    mRenderTexture.current() = texture;
    applyRenderTexture();
}

void RenderManager::pushRenderTexture() {
    // Saves the target without changing it, so the context needs no call until setRenderTexture.
    mRenderTexture.push();
}

void RenderManager::popRenderTexture() {
    mRenderTexture.pop();
    applyRenderTexture();
}

void RenderManager::applyRenderTexture() {
    if (const BaseTexture* target = mRenderTexture.current()) {
        mContext->setRenderToTexture(target->gpuTexture()); // The context takes the dummy for no target.
    } else {
        mContext->setRenderToBackBuffer();
    }
}

} // namespace quellan
