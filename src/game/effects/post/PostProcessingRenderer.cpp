#include "game/effects/post/PostProcessingRenderer.h"

#include <cstdint>
#include <utility>

#include "game/effects/post/BloomSmallRenderer.h"
#include "game/effects/post/BlurrRenderer.h"
#include "game/effects/post/PostProcessingMixRenderer.h"
#include "game/effects/post/SmallRenderer.h"
#include "game/profile/ProfileManager.h"
#include "platform/gpu/GpuContext.h"
#include "system/browsergame/LocalSettings.h"
#include "system/gfx/RenderManager.h"

namespace quellan {
namespace {

constexpr std::uint32_t NO_DISTORTION = 0x007F7FFF;
constexpr double BLOOM_SPREAD = 2;
constexpr double BLUR_SPREAD = 1;

} // namespace

template <class Filter, class... Args>
BaseTexture* PostProcessingRenderer::addFilter(BaseTexture* source, Args... args) {
    const Ref<Filter> filter = registerObject(make<Filter>(args...));
    filter->setTex(source);
    addRenderChild(filter);
    return filter->result();
}

BaseTexture* PostProcessingRenderer::addBlur(BaseTexture* source, double factor) {
    return addFilter<BlurrRendererH>(addFilter<BlurrRendererV>(source, factor), factor);
}

void PostProcessingRenderer::setUp() {
    RenderObject::setUp();
    mSimpleQuadRenderer = registerObject(make<QuadRenderer>());
}

/// Its targets take some 20 bytes for each pixel of the screen, and many players never switch it on.
void PostProcessingRenderer::createChain() {
    mTexDistortTarget = registerObject(make<RenderTexture>(1, 1, false));

    using Mix = PostProcessingMixRenderer;
    BaseTexture* scene = RenderManager::instance().renderTarget();
    BaseTexture* small = addFilter<SmallRenderer>(scene);
    const Ref<Mix> mix = registerObject(make<Mix>());
    mix->setTex(scene, Mix::SCENE);
    mix->setTex(addBlur(addFilter<BloomSmallRenderer>(small), BLOOM_SPREAD), Mix::BLOOM);
    mix->setTex(addBlur(small, BLUR_SPREAD), Mix::BLURRED);
    mix->setTex(mTexDistortTarget, Mix::DISTORTION);
    addRenderChild(mix);
}

RenderTexture* PostProcessingRenderer::texDistort() {
    if (!ProfileManager::instance().getLocalSetting(LocalSettings::DOF).truthy()) {
        return nullptr;
    }
    if (!mTexDistortTarget) {
        createChain();
    }
    if (!std::exchange(mDistortionInUse, true)) {
        mTexDistortTarget->clear(NO_DISTORTION);
    }
    return mTexDistortTarget;
}

void PostProcessingRenderer::render() {
    if (texDistort()) {
        RenderObject::render();
        mDistortionInUse = false;
        return;
    }
    // Like the mix, the copy goes to whatever is bound: the back buffer, or the target of the stereo view.
    RenderManager& manager = RenderManager::instance();
    RenderTexture* scene = manager.renderTarget();
    if (scene && !manager.gpuContext().copyFrom(scene->gpuTexture())) {
        mSimpleQuadRenderer->setTex(scene);
        mSimpleQuadRenderer->draw();
    }
}

} // namespace quellan
