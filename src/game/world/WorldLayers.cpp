// The world's part of the render tree: what it is made of, and in which order that draws.
#include <algorithm>

#include "game/effects/particles/CloudParticleRenderer.h"
#include "game/effects/particles/FlareRenderer.h"
#include "game/effects/particles/RainParticleRenderer.h"
#include "game/effects/particles/SnowParticleRenderer.h"
#include "game/effects/post/PostProcessingRenderer.h"
#include "game/effects/zoom/ZoomRenderer.h"
#include "game/world/World.h"
#include "game/world/decals/ColonyMarkerRenderer.h"
#include "game/world/decals/DynamicLightRenderer.h"
#include "game/world/decals/DynamicShadowRenderer.h"
#include "game/world/decals/GroundSpriteRenderer.h"
#include "game/world/decals/SpriteManager.h"
#include "game/world/decals/StaticShadowRenderer.h"
#include "game/world/decals/StaticShadowSprite.h"
#include "game/world/ground/CloudShadowRenderer.h"
#include "game/world/ground/DigitalTrackRenderer.h"
#include "game/world/ground/StormRenderer.h"
#include "game/world/ground/TerrainRenderer.h"
#include "game/world/ground/TrackHighlightRenderer.h"
#include "game/world/ground/TrackRenderer.h"
#include "game/world/ground/WaterRenderer.h"
#include "game/world/ground/WoodRenderer.h"
#include "game/world/renderer/ObjectContainer.h"
#include "game/world/renderer/ParticleContainer.h"
#include "game/world/renderer/RendererContainer.h"
#include "game/world/renderer/SmokeParticleSystemContainer.h"
#include "game/world/renderer/TransparentObjectContainer.h"
#include "game/world/renderer/ViewRenderer.h"
#include "game/world/renderer/WorldRenderer.h"
#include "game/world/terrain/ChunkManager.h"
#include "system/UI/XUIManager.h"
#include "system/basic/DisposeExisting.h"
#include "system/gfx/RenderManager.h"
#include "system/gfx/pass/QuadRenderer.h"
#include "system/gfx/texture/RenderTexture.h"

namespace quellan {
namespace {

/// The node that turns the scene's render target into the picture on the screen.
Ref<RenderObject> makePresenter() {
    // An unconstrained device gets the shared post-processing pass. A constrained one gets a
    // simple quad that shows the render target unchanged, made anew for each call.
    RenderManager& manager = RenderManager::instance();
    if (!manager.isConstrained()) {
        return &PostProcessingRenderer::instance();
    }
    const auto copy = make<QuadRenderer>();
    copy->setTex(manager.renderTarget());
    return copy;
}

} // namespace

// Hangs the view under the world, and under the view first the presenter and then the user
// interface. It runs once, from `init2`, when the map has been read.
void World::buildFrame() {
    ViewRenderer& view = ViewRenderer::instance();
    addRenderChild(&view);
    WorldRenderer::instance().setRendererCamera(mCameraController->camera());
    addLayers();
    // Must come after `addLayers`, which assigns the whole list and would drop an entry made
    // earlier. Being in the list, the presenter ends with the layers.
    view.addRenderChild(mLayers.emplace_back(makePresenter()));
    // Added last, so that it draws over the picture of the world. It stays out of `mLayers`
    // because it outlives the world: `disposeFrame` gives it back.
    view.addRenderChild(XUIManager::instance().renderObject());
}

void World::addLayers() {
    // Glass, smoke and flares are queued while the entities' meshes draw, so their layers come after that one.
    TerrainRenderer* terrain = &TerrainRenderer::instance();
    // The order here is the drawing order. Decals and tracks lie on the terrain and under the
    // objects, and the water follows the objects. The zoomed-out map comes near the end, so that
    // it covers the scene as its alpha rises, with only the clouds above it. Listing the ground
    // sprite layers also creates them.
    mLayers = {
        terrain,
        &ColonyMarkerRenderer::instance(),
        &getGroundSpriteLayer(0),
        &TrackRenderer::instance(),
        &DigitalTrackRenderer::instance(),
        &StaticShadowRenderer::instance(),
        &DynamicShadowRenderer::instance(),
        &DynamicLightRenderer::instance(),
        &ObjectContainer::instance(),
        make<WaterRenderer>(),
        &getGroundSpriteLayer(1),
        make<WoodRenderer>(terrain),
        &getGroundSpriteLayer(2),
        &getGroundSpriteLayer(3),
        make<StormRenderer>(terrain),
        &TransparentObjectContainer::instance(),
        make<RainParticleRenderer>(),
        make<SnowParticleRenderer>(),
        make<CloudShadowRenderer>(terrain),
        &SmokeParticleSystemContainer::instance(),
        &ParticleContainer::instance(),
        &FlareRenderer::instance(),
        &RendererContainer::instance(),
        &TrackHighlightRenderer::instance(),
        &ZoomRenderer::instance(),
        make<CloudParticleRenderer>(),
    };
    for (const Ref<RenderObject>& layer : mLayers) {
        WorldRenderer::instance().addRenderChild(layer);
    }
}

GroundSpriteRenderer& World::getGroundSpriteLayer(int index) {
    // An index of -1 gives layer 0, and 7 gives layer 3. This is a reference to the slot, so the
    // assignment below fills the array.
    Ref<GroundSpriteRenderer>& layer = mGroundSpriteLayers[std::clamp(index, 0, GROUND_SPRITE_LAYERS - 1)];
    if (!layer) {
        // Registered with the world, besides being kept in the array.
        layer = registerObject(make<GroundSpriteRenderer>());
    }
    return *layer;
}

Ref<StaticShadowSprite> World::addStaticShadow(double x, double z, double halfWidth, double halfHeight,
                                               BaseTexture* texture, double degrees) {
    auto shadow = make<StaticShadowSprite>(x, z, halfWidth, halfHeight, texture, degrees);
    const StaticShadowRenderer& pass = StaticShadowRenderer::instance();
    // All static shadows share the buffers of their pass.
    shadow->init(pass.vertexBuffer(), pass.indexBuffer());
    // The chunk grid gets one extent for both directions, the larger one. With the mirrored colony
    // shadow that is max(-5, 5) = 5, so the negative width does no harm.
    ChunkManager::instance().addChunkObject(*shadow, x, z, std::max(halfWidth, halfHeight));
    return shadow;
}

void World::updateLayers() {
    // The opposite of the terrain's fade: at camera distance 35 the zoomed-out map is invisible,
    // at 40 it has alpha 0.5, and from 45 on it is opaque.
    ZoomRenderer::instance().setAlpha(1 - terrainFactor());
    StaticShadowRenderer::instance().upload();
}

void World::disposeFrame() {
    // The interface hangs under the view only after `buildFrame`, so a world that never became
    // ready has nothing to give back. `existing` is asked first, since `instance` could create a
    // manager again during shutdown.
    if (const XUIManager* ui = XUIManager::existing(); ui && mReady && RenderManager::existing()) {
        // Done before the layers end, so the interface is back under the render manager when the
        // world's frame goes.
        RenderManager::instance().addRenderChild(ui->renderObject());
    }
    disposeExisting<SpriteManager>();
    killArray(mLayers);
    // Takes only what exists: on a constrained device `makePresenter` never asks for the
    // post-processing pass.
    disposeExisting<PostProcessingRenderer, WorldRenderer>();
}

} // namespace quellan
