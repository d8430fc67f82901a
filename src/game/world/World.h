#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "game/controller/CameraController.h"
#include "game/effects/zoom/ZoomPools.h"
#include "game/world/BaseWorld.h"
#include "game/world/WorldScene.h"
#include "system/basic/Singleton.h"

namespace quellan {

class BaseTexture;
class GroundSpriteRenderer;
class StaticShadowSprite;

/// The planet as the map mode shows it. Making it is cheap, and gives only the camera and the light; `init` reads the
/// map and builds the layers. From then on it is updated first in every frame, whichever mode is in front.
class World : public BaseWorld, public WorldScene, public Singleton<World> {
public:
    /// The map has been read and the layers stand.
    static constexpr EventType READY_EVENT = "World:readyEvent";
    /// The map is missing or damaged, so the world will never be ready.
    static constexpr EventType FAILED_EVENT = "World:failedEvent";
    /// The data is the new `terrainMode`.
    static constexpr EventType TERRAIN_VISIBILITY_CHANGE_EVENT = WorldScene::TERRAIN_VISIBILITY_CHANGE;

    /// Between these camera distances the terrain gives way to the zoomed-out map.
    static constexpr double TERRAIN_FADE_START = 35;
    static constexpr double TERRAIN_FADE_OUT = 45;
    static constexpr int GROUND_SPRITE_LAYERS = 4;

    /// Only the first call does anything. The server must have named the map by then.
    void init() override;
    bool ready() const { return mReady; }
    /// Before the server has told of the locations in view, they would all look like building sites.
    bool loadAhead() override { return BaseWorld::loadAhead() && mPopulated; }
    void update() override;

    CameraController& cameraController() const { return *mCameraController; }
    /// Toward the sun, of unit length.
    V3D light() const override { return mLight; }

    // These three go by the wanted camera distance, so they change while the view is still gliding.

    /// Whether the terrain is shown. It changes only in `update`.
    bool terrainMode() const override { return mTerrainVisible; }
    /// Whether the zoomed-out map is shown.
    bool zoomMode() const override { return mCameraController->distance() >= TERRAIN_FADE_START; }
    /// From 1 down to 0 across the fade.
    double terrainFactor() const override;

    /// Opens the panel of the entity under a screen point (-1 to 1, y downward), if there is one.
    void touch(const V3D& point);
    /// Moves the camera's target, and stops following.
    void move(const V3D& direction);
    /// Makes the camera follow an entity; an unknown id ends the following.
    void setCameraTarget(int entityId) override;
    /// Keeps the camera where the terrain is fully shown.
    void blockZoomOut(bool block = true) { mZoomOutBlocked = block; }

    /// Made on first use; the index is clamped.
    GroundSpriteRenderer& getGroundSpriteLayer(int index = 0);
    /// A baked shadow on the ground, registered with the chunk grid. The caller keeps it.
    Ref<StaticShadowSprite> addStaticShadow(double x, double z, double halfWidth, double halfHeight,
                                            BaseTexture* texture, double degrees = 0);

protected:
    void setUp() override;
    void onDispose() override;

private:
    void init2();
    void placeCameraAtHome();
    void onFirstLocations();
    void onStateUpdate();
    void onNewEra();
    void updateCamera();
    void switchTerrain(bool visible);

    // WorldLayers.cpp
    void buildFrame();
    void addLayers();
    void updateLayers();
    void disposeFrame();

    // WorldEffects.cpp
    XEventDispatcher* events() override { return this; }
    V3D viewCentre() const override;
    double cameraDistance() const override;
    bool isInView(const ChunkObject& object) const override;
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

    bool mTerrainVisible = true;
    bool mZoomOutBlocked = false;
    bool mInitialized = false;
    bool mReady = false;
    bool mPopulated = false;
    Ref<CameraController> mCameraController;
    V3D mLight = V3D{1, 2, 1}.normalized();
    std::array<Ref<GroundSpriteRenderer>, GROUND_SPRITE_LAYERS> mGroundSpriteLayers;
    /// The map scene's layers and the node that puts its picture on the screen. They all end with the world.
    std::vector<Ref<RenderObject>> mLayers;
    /// These two connect the model to the world on screen until that is disposed.
    std::optional<Hook<WorldScene>> mSceneHook;
    std::optional<ZoomPools> mZoomPools;
};

} // namespace quellan
