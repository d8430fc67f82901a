// The render manager's dealings with the GPU context: getting it, and getting it again after a loss.

#include "system/gfx/RenderManager.h"

#include <fmt/core.h>

#include <string>
#include <utility>

#include "platform/gpu/GlLayer.h"
#include "platform/gpu/GpuContext.h"
#include "platform/video/VideoPlayer.h"
#include "support/Hook.h"
#include "support/Log.h"
#include "support/Numbers.h"
#include "system/app/Stage.h"
#include "system/gfx/GpuMessages.h"
#include "system/gfx/texture/RenderTexture.h"
#include "system/gfx/texture/Texture2D.h"
#include "system/load/EmbeddedAsset.h"
#include "system/load/Task.h"

namespace quellan {
namespace {

// The top byte, alpha, is zero; red, green and blue are 127 each.
constexpr std::uint32_t FIRST_CLEAR_COLOR = 0x7F7F7F;
/// Long enough for the message about it to be on screen before everything loads again.
constexpr double RECREATION_DELAY_MS = 500;

void logGfx(const std::string& text) {
    writeLog({LogLevel::Info, "GFX", text});
}

std::shared_ptr<const platform::Picture> dummyPicture() {
    constexpr std::uint32_t GREY = 0xFF808080;
    const platform::Picture builtIn = EmbeddedAsset::picture(EmbeddedAsset::TEX);
    // The single grey pixel covers an empty built-in picture, so the dummy texture is still made
    // from something.
    return std::make_shared<platform::Picture>(builtIn.empty() ? platform::Picture::filled(1, 1, GREY) : builtIn);
}

} // namespace

void RenderManager::setGpuLayer(std::unique_ptr<platform::GpuLayer> layer) {
    mLayer = std::move(layer);
}

// With a valid context only finishInit is left to do, and the delay of 0 keeps the callback from
// running inside this call. Otherwise the request leads to onContextCreated. A second call before
// the first has finished replaces its callback and flags.
void RenderManager::init(Callback<> callback, std::uint32_t flags) {
    mInitCallback = std::move(callback);
    mInitPending = true;
    mFlags = flags;
    if (!mLayer) {
        mLayer = platform::makeGlLayer(Stage::instance().sharedWindow());
    }
    if (isContextValid()) {
        addDelay(0, &RenderManager::finishInit);
    } else {
        mLayer->requestContext([this] { onContextCreated(); });
        addDelay(0, &RenderManager::pollLayer);
    }
}

void RenderManager::pollLayer() {
    if (mLayer) {
        mLayer->poll();
    }
}

void RenderManager::onContextCreated() {
    const platform::GpuDescription& description = mLayer->context()->description();
    if (description.refusal != platform::GpuRefusal::NONE) {
        reportRefusedGpu(description);
    } else if (!mDummyTexture) {
        adoptFirstContext();
    } else {
        showGpuRecreationMessage();
        addDelay(RECREATION_DELAY_MS, &RenderManager::adoptNewContext);
    }
}

void RenderManager::adoptFirstContext() {
    // Must come first, since the driver and profile lines below read mContext, which until now was
    // the one from before.
    takeContext();
    mDummyTexture = make<Texture2D>(dummyPicture());
    mTexColorRenderTarget = make<RenderTexture>(1, 1, false);
    mSupportsVideoTexture = Hook<platform::VideoPlayer>::get().isSupported();
    logGfx(fmt::format("Driver: {}", mContext->description().driverInfo));
    logGfx(fmt::format("Profile: {}", profile()));
    logGfx(fmt::format("supportsVideoTexture: {}", mSupportsVideoTexture));
    finishInit();
}

void RenderManager::finishInit() {
    mInitPending = false;
    // The callback is taken out of the member before it runs, and the pending flag is already
    // cleared, so a callback that calls init again does not have its new request wiped.
    std::exchange(mInitCallback, {})();
    // Replaces a colour that the callback set; one set by a listener of the event below remains.
    setClearColor(FIRST_CLEAR_COLOR);
    dispatchSimpleXEvent(Task::FINISHED_EVENT);
}

void RenderManager::adoptNewContext() {
    // A repeated call that finds the same context does nothing, so the recreate event is sent once
    // for each context taken here.
    if (mLayer->context() && mLayer->context() != mContext) {
        takeContext();
        dispatchSimpleXEvent(RECREATE_EVENT);
        if (mInitPending) { // The client was started again while the context was lost.
            finishInit();
        }
    }
}

void RenderManager::takeContext() {
    mContext = mLayer->context();
    mCurrentTextures = {};
    // followStageSize configures the back buffer only when the size changes, so a new context has
    // to be given the present size here. The slots are emptied because they describe bindings of
    // the previous context.
    mContext->configureBackBuffer(toInt(mView.width), toInt(mView.height));
}

bool RenderManager::isContextValid() const {
    return !mContext->isLost();
}

std::string_view RenderManager::profile() const {
    return platform::profileName(mContext->description().profile);
}

bool RenderManager::isConstrained() const {
    return mContext->description().profile == platform::GpuProfile::CONSTRAINED;
}

} // namespace quellan
