// What the world model and the passes ask for through `WorldScene`.
#include <cstdint>
#include <memory>
#include <utility>

#include "game/controller/Controller3D.h"
#include "game/effects/particles/DustParticleRenderer.h"
#include "game/effects/particles/Fireworks.h"
#include "game/effects/particles/FlareRenderer.h"
#include "game/effects/particles/SmokeParticleRenderer.h"
#include "game/world/World.h"
#include "game/world/decals/ColonyMarkerRenderer.h"
#include "game/world/decals/ColonyMarkerSprite.h"
#include "game/world/decals/DynamicLightRenderer.h"
#include "game/world/decals/DynamicShadowRenderer.h"
#include "game/world/decals/GroundSpriteRenderer.h"
#include "game/world/decals/ShadowMapRenderer.h"
#include "game/world/decals/StaticShadowRenderer.h"
#include "game/world/decals/StaticShadowSprite.h"
#include "game/world/ground/DigitalTrackRenderer.h"
#include "game/world/ground/TerrainRenderer.h"
#include "game/world/ground/TrackHighlightRenderer.h"
#include "game/world/ground/TrackRenderer.h"
#include "game/world/renderer/ObjectContainer.h"
#include "game/world/renderer/RendererContainer.h"
#include "game/world/renderer/SmokeParticleSystemContainer.h"
#include "game/world/renderer/TransparentObjectContainer.h"
#include "game/world/terrain/ChunkManager.h"
#include "game/world/terrain/ChunkObject.h"
#include "system/gfx/Pass.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/gfx/texture/SubTexture2D.h"
#include "system/math/Frustum.h"

namespace quellan {
namespace {

/// Mirrored and turned, the decal shows the baked picture the way it was taken: u along z, and v along x.
constexpr double SHADOW_HALF_SIZE = 5;
// In degrees. It goes together with the negative half width that `bakeColonyShadow` passes.
constexpr double SHADOW_TURN = -90;

} // namespace

// The ground point in the middle of the view.
V3D World::viewCentre() const {
    return Controller3D::groundPoint(*mCameraController->camera(), {});
}

double World::cameraDistance() const {
    // The distance as the view glides, unlike `terrainFactor` and `zoomMode`, which go by the
    // wanted distance and so run ahead of it.
    return mCameraController->smoothDistance();
}

bool World::isInView(const ChunkObject& object) const {
    return object.isFrustumVisible(mCameraController->camera()->frustum());
}

Renderer* World::terrainPass() {
    return &TerrainRenderer::instance();
}

// There is no default case, so a compiler that checks switches can point out a new kind of pass.
// HIGHLIGHT leaves the switch and shares the last return, which also serves values outside the
// enum.
Renderer* World::ribbonPass(RibbonPass pass) {
    switch (pass) {
        case RibbonPass::PLAIN:
            return &TrackRenderer::instance();
        case RibbonPass::DIGITAL:
            return &DigitalTrackRenderer::instance();
        case RibbonPass::HIGHLIGHT:
            break;
    }
    return &TrackHighlightRenderer::instance();
}

Renderer* World::groundSpriteLayer(int index) {
    // The index is clamped and a missing layer is made, so the pointer is never null.
    return &getGroundSpriteLayer(index);
}

RenderObject* World::objectLayer() {
    return &ObjectContainer::instance();
}

void World::dynamicShadow(double x, double z, double halfSize) {
    DynamicShadowRenderer::instance().dynamicShadow(x, z, halfSize);
}

void World::dynamicLight(double x, double z, double halfSize, double degrees) {
    // The light is as wide as it is high, hence the same half size twice.
    DynamicLightRenderer::instance().dynamicLight(x, z, halfSize, halfSize, degrees);
}

bool World::bakesShadows() const {
    // The same test makes `makePresenter` choose the plain copy over post-processing.
    return !RenderManager::instance().isConstrained();
}

// Draws the colony once from the direction of the light into a region of the static shadow
// texture, then lays that region on the ground as a decal. The caller gets the decal as an
// `Injection` and decides how long to keep it.
Ref<Injection> World::bakeColonyShadow(Mesh3D& meshContainer, double x, double z) {
    BaseTexture* page = StaticShadowRenderer::instance().tex();
    const auto region = make<SubTexture2D>(page, page->texRectangle(), "colony", page->texRectangle());
    // Needed for this one picture only, so it is disposed as soon as it is made. The region lives
    // on as the texture of the sprite below.
    make<ShadowMapRenderer>(region, &meshContainer, RenderManager::instance().directionalLight())->dispose();
    // The baking has queued the colony's glass and smoke, which the frame itself will queue as well.
    TransparentObjectContainer::instance().clear();
    SmokeParticleSystemContainer::instance().clear();
    // The negative half width mirrors the decal, and the turn then lines it up with the colony.
    return addStaticShadow(x, z, -SHADOW_HALF_SIZE, SHADOW_HALF_SIZE, region, SHADOW_TURN);
}

Ref<Injection> World::addColonyMarker(double x, double z, double halfSize) {
    const auto marker = make<ColonyMarkerSprite>(x, z, halfSize);
    const ColonyMarkerRenderer& pass = ColonyMarkerRenderer::instance();
    // Markers share the buffers of their pass. The marker gets them before it joins the chunk
    // grid.
    marker->init(pass.vertexBuffer(), pass.indexBuffer());
    ChunkManager::instance().addChunkObject(*marker, x, z, halfSize);
    return marker;
}

void World::addFlare(const V3D& position, const V3D& facing, double size) {
    FlareRenderer::instance().addFlare(position, facing, size);
}

// The trail is drawn as a child of `RendererContainer`. The caller gets it back as a plain
// `RenderObject`, and can hand that to `setTrailColor` later.
Ref<RenderObject> World::addTrail(std::shared_ptr<const Base3D> frame) {
    const auto trail = make<DustParticleRenderer>();
    trail->setBase(std::move(frame));
    RendererContainer::instance().addRenderChild(trail);
    return trail;
}

void World::setTrailColor(RenderObject& trail, std::uint32_t color) {
    // Any other kind of render object is ignored, for instance one from `addFireworks`.
    if (auto* dust = as<DustParticleRenderer>(&trail)) {
        dust->setColor(color);
    }
}

Ref<RenderObject> World::addFireworks(double milliseconds, double scale, std::shared_ptr<const Base3D> frame) {
    const auto fireworks = make<Fireworks>(milliseconds, scale);
    fireworks->setBase(std::move(frame));
    // The same container as for trails, so fireworks draw late in the frame, after the glass and
    // the smoke.
    RendererContainer::instance().addRenderChild(fireworks);
    return fireworks;
}

// Unlike trails and fireworks, the smoke joins no container here. It gets into a frame through
// `queueSmoke`, which takes the emitter together with its world matrix.
Ref<RenderObject> World::createSmoke(double raise) {
    const auto smoke = make<SmokeParticleRenderer>();
    // Only the height is set: a raise of 2 puts the emitter 2 units up along the y axis.
    smoke->setBase(Base3D{.pos = V3D::Y_AXIS * raise});
    return smoke;
}

void World::queueSmoke(RenderObject& emitter, const M3D& worldMatrix) {
    // Called while the object layer draws; the smoke layer stands later in the list and draws in
    // the same frame.
    SmokeParticleSystemContainer::instance().add(emitter, worldMatrix);
}

void World::queueTransparent(ColonyMesh3D& glassPart) {
    TransparentObjectContainer::instance().add(glassPart);
}

} // namespace quellan
