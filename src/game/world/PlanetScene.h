#pragma once

#include "game/world/WorldScene.h"
#include "system/math/Frustum.h"

namespace quellan {

class World;

/// Takes what the world model asks for to the world and its layers. It is connected while the world lives.
class PlanetScene final : public WorldScene {
public:
    explicit PlanetScene(World& world) : mWorld(world) {}

    XEventDispatcher* events() override;
    bool terrainMode() const override;
    bool zoomMode() const override;
    const Frustum* frustum() const override;
    void setCameraTarget(int entityId) override;
    RenderObject* objectLayer() override;

    // PENDING(TerrainRenderer): terrainPass, ribbonPass, dynamicShadow, dynamicLight, bakesShadows, bakeColonyShadow,
    // addColonyMarker

    void queueSmoke(RenderObject& emitter, const M3D& worldMatrix) override;
    void queueTransparent(ColonyMesh3D& glassPart) override;

    // PENDING(FlareRenderer): addFlare, addTrail, setTrailColor, addFireworks (into RendererContainer), createSmoke

private:
    World& mWorld;
    mutable Frustum mFrustum;
    Hook<WorldScene> mHook{*this};
};

} // namespace quellan
