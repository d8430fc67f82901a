/*
 * Declares an adapter between the world model, which knows only the `WorldScene` interface, and
 * the world with its render layers. It holds a reference to the world and a hook that is set up
 * together with the object.
 */
#pragma once

#include <cstdint>
#include <memory>

#include "game/effects/zoom/ZoomPools.h"
#include "game/world/WorldScene.h"
#include "system/math/Frustum.h"

namespace quellan {

// The reference member needs no more than this declaration.
class World;

/// Takes what the world model asks for to the world and its layers. It is connected while the world lives.
class PlanetScene final : public WorldScene {
public:
    explicit PlanetScene(World& world) : mWorld(world) {}

    XEventDispatcher* events() override;
    bool terrainMode() const override;
    bool zoomMode() const override;
    double terrainFactor() const override;
    V3D light() const override;
    V3D viewCentre() const override;
    double cameraDistance() const override;
    const Frustum* frustum() const override;
    void setCameraTarget(int entityId) override;

    Renderer* terrainPass() override;
    Renderer* ribbonPass(RibbonPass pass) override;
    Renderer* groundSpriteLayer(int index) override;
    RenderObject* objectLayer() override;

    void dynamicShadow(double x, double z, double halfSize) override;
    void dynamicLight(double x, double z, double halfSize, double degrees) override;
    bool bakesShadows() const override;
    Ref<Injection> bakeColonyShadow(Mesh3D& meshContainer, double x, double z) override;
    Ref<Injection> addColonyMarker(double x, double z, double halfSize) override;

    void addFlare(const V3D& position, const V3D& facing, double size) override;
    Ref<RenderObject> addTrail(std::shared_ptr<const Base3D> frame) override;
    void setTrailColor(RenderObject& trail, std::uint32_t color) override;
    Ref<RenderObject> addFireworks(double milliseconds, double scale, std::shared_ptr<const Base3D> frame) override;
    Ref<RenderObject> createSmoke(double raise) override;
    void queueSmoke(RenderObject& emitter, const M3D& worldMatrix) override;
    void queueTransparent(ColonyMesh3D& glassPart) override;

private:
    // Not owned: the world has to outlive this object.
    World& mWorld;
    // Mutable because the const `frustum` refills it and hands out its address.
    mutable Frustum mFrustum;
    // Gets the object while it is still being constructed. The order of the members matters: the
    // world reference and the frustum exist before the hook, and are destroyed after it.
    Hook<WorldScene> mHook{*this};
    ZoomPools mZoomPools;
};

} // namespace quellan
