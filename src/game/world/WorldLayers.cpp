// The world's part of the render tree: what it is made of, and in which order that draws.
#include <algorithm>

#include "game/world/World.h"
#include "game/world/renderer/ObjectContainer.h"
#include "game/world/renderer/ParticleContainer.h"
#include "game/world/renderer/RendererContainer.h"
#include "game/world/renderer/SmokeParticleSystemContainer.h"
#include "game/world/renderer/TransparentObjectContainer.h"
#include "game/world/renderer/ViewRenderer.h"
#include "game/world/renderer/WorldRenderer.h"
#include "system/UI/XUIManager.h"
#include "system/basic/DisposeExisting.h"
#include "system/gfx/RenderManager.h"
#include "system/gfx/pass/QuadRenderer.h"
#include "system/gfx/texture/RenderTexture.h"

namespace quellan {
namespace {

/// The node that turns the scene's render target into the picture on the screen.
Ref<RenderObject> makePresenter() {
    RenderManager& manager = RenderManager::instance();
    // PENDING(PostProcessingRenderer): if (!manager.isConstrained()) { return &PostProcessingRenderer::instance(); }
    const auto copy = make<QuadRenderer>();
    copy->setTex(manager.renderTarget());
    return copy;
}

} // namespace

void World::buildFrame() {
    ViewRenderer& view = ViewRenderer::instance();
    addRenderChild(&view);
    WorldRenderer::instance().setRendererCamera(mCameraController->camera());
    addLayers();
    view.addRenderChild(mLayers.emplace_back(makePresenter()));
    view.addRenderChild(XUIManager::instance().renderObject());
}

void World::addLayers() {
    // Glass, smoke and flares are queued while the entities' meshes draw, so their layers come after that one.
    mLayers = {
        // PENDING(TerrainRenderer): &TerrainRenderer::instance(),
        // PENDING(ColonyMarkerRenderer): &ColonyMarkerRenderer::instance(),
        // PENDING(GroundSpriteRenderer): &getGroundSpriteLayer(0),
        // PENDING(TrackRenderer): &TrackRenderer::instance(),
        // PENDING(DigitalTrackRenderer): &DigitalTrackRenderer::instance(),
        // PENDING(StaticShadowRenderer): &StaticShadowRenderer::instance(),
        // PENDING(DynamicShadowRenderer): &DynamicShadowRenderer::instance(),
        // PENDING(DynamicLightRenderer): &DynamicLightRenderer::instance(),
        &ObjectContainer::instance(),
        // PENDING(WaterRenderer): make<WaterRenderer>(),
        // PENDING(GroundSpriteRenderer): &getGroundSpriteLayer(1),
        // PENDING(WoodRenderer): make<WoodRenderer>(the terrain layer),
        // PENDING(GroundSpriteRenderer): &getGroundSpriteLayer(2), &getGroundSpriteLayer(3),
        // PENDING(StormRenderer): make<StormRenderer>(the terrain layer),
        &TransparentObjectContainer::instance(),
        // PENDING(RainParticleRenderer): make<RainParticleRenderer>(),
        // PENDING(SnowParticleRenderer): make<SnowParticleRenderer>(),
        // PENDING(CloudShadowRenderer): make<CloudShadowRenderer>(the terrain layer),
        &SmokeParticleSystemContainer::instance(), &ParticleContainer::instance(),
        // PENDING(FlareRenderer): &FlareRenderer::instance(),
        &RendererContainer::instance(),
        // PENDING(TrackHighlightRenderer): &TrackHighlightRenderer::instance(),
        // PENDING(ZoomRenderer): &ZoomRenderer::instance(),
        // PENDING(CloudParticleRenderer): make<CloudParticleRenderer>(),
    };
    for (const Ref<RenderObject>& layer : mLayers) {
        WorldRenderer::instance().addRenderChild(layer);
    }
}

// PENDING(GroundSpriteRenderer): define getGroundSpriteLayer over mGroundSpriteLayers (clamp, make on first use)

// PENDING(StaticShadowSprite): define addStaticShadow: make the decal, init it with StaticShadowRenderer's buffers,
// and ChunkManager::addChunkObject(decal, x, z, max(halfWidth, halfHeight))

void World::updateLayers() {
    // PENDING(ZoomRenderer): setVisible(true), setAlpha(1 - terrainFactor())

    // PENDING(StaticShadowRenderer): upload()
}

void World::disposeFrame() {
    if (const XUIManager* ui = XUIManager::existing(); ui && mReady && RenderManager::existing()) {
        RenderManager::instance().addRenderChild(ui->renderObject());
    }
    // PENDING(SpriteManager): disposeExisting<SpriteManager>(), and kill each of mGroundSpriteLayers
    killArray(mLayers);
    disposeExisting<WorldRenderer>();
}

} // namespace quellan
