#pragma once

#include <cstdint>
#include <memory>

#include "support/Hook.h"
#include "system/basic/Ref.h"
#include "system/events/EventType.h"
#include "system/math/V3D.h"

namespace quellan {

class ChunkObject;
class ColonyMesh3D;
class Injection;
class Mesh3D;
class RenderObject;
class Renderer;
class XEventDispatcher;
struct Base3D;
struct M3D;

enum class RibbonPass { PLAIN, DIGITAL, HIGHLIGHT };

/// What the model and the passes ask of the world on screen, which connects itself here for as long as it lives.
/// Without it (in the baker and in tests) the model works all the same and nothing is drawn.
class WorldScene {
public:
    /// Sent by `events()` when `terrainMode` flips.
    static constexpr EventType TERRAIN_VISIBILITY_CHANGE = "World:terrainVisibilityChangeEvent";

    static WorldScene& get() { return Hook<WorldScene>::get(); }
    virtual ~WorldScene() = default;

    virtual XEventDispatcher* events() { return nullptr; }
    /// The camera is close enough for the terrain to be shown.
    virtual bool terrainMode() const { return true; }
    /// The camera is far enough away for the zoomed-out map to be shown.
    virtual bool zoomMode() const { return false; }
    /// From 1 while only the terrain is shown down to 0 when only the zoomed-out map is.
    virtual double terrainFactor() const { return 1; }
    /// Toward the sun, of unit length.
    virtual V3D light() const { return V3D::Y_AXIS; }
    /// Where the middle of the picture meets the plane y = 0.
    virtual V3D viewCentre() const { return {}; }
    /// How far from there the camera is.
    virtual double cameraDistance() const { return 1; }
    virtual bool isInView(const ChunkObject& /*object*/) const { return true; }
    /// Makes the camera follow an entity; an unknown id ends the following.
    virtual void setCameraTarget(int /*entityId*/) {}

    /// The passes whose shared buffers take the shown chunks and the shown tracks.
    virtual Renderer* terrainPass() { return nullptr; }
    virtual Renderer* ribbonPass(RibbonPass) { return nullptr; }
    /// The index is clamped.
    virtual Renderer* groundSpriteLayer(int /*index*/) { return nullptr; }
    /// The layer that holds the mesh containers of the shown entities.
    virtual RenderObject* objectLayer() { return nullptr; }

    /// A soft blob on the ground, for one frame.
    virtual void dynamicShadow(double /*x*/, double /*z*/, double /*halfSize*/) {}
    /// A headlight beam on the ground and a light's flare, each for one frame.
    virtual void dynamicLight(double /*x*/, double /*z*/, double /*halfSize*/, double /*degrees*/) {}
    virtual void addFlare(const V3D& /*position*/, const V3D& /*facing*/, double /*size*/) {}

    /// Adds a dust trail that follows the frame to the effect layer. The caller disposes it.
    // NOLINTNEXTLINE(performance-unnecessary-value-param): implementations keep the frame.
    virtual Ref<RenderObject> addTrail(std::shared_ptr<const Base3D> /*frame*/) { return {}; }
    /// 0xAARRGGBB.
    virtual void setTrailColor(RenderObject& /*trail*/, std::uint32_t /*color*/) {}

    /// False on the constrained GPU profile.
    virtual bool bakesShadows() const { return false; }
    /// Renders the shadow of a colony's meshes into the one region ("colony", 256 x 256) that all colonies share, and
    /// returns the static shadow that shows it: half width -5, half height 5, turned by -90 degrees.
    virtual Ref<Injection> bakeColonyShadow(Mesh3D& /*meshContainer*/, double /*x*/, double /*z*/) { return {}; }
    /// Returns a ground marker that is already registered with the chunk grid.
    virtual Ref<Injection> addColonyMarker(double /*x*/, double /*z*/, double /*halfSize*/) { return {}; }

    // NOLINTBEGIN(performance-unnecessary-value-param): implementations keep the frame.
    /// Adds fireworks to the effect layer; they dispose themselves when their time is up.
    virtual Ref<RenderObject> addFireworks(double /*milliseconds*/, double /*scale*/,
                                           std::shared_ptr<const Base3D> /*frame*/) {
        return {};
    }
    // NOLINTEND(performance-unnecessary-value-param)

    /// Makes a smoke emitter whose own frame is raised along y.
    virtual Ref<RenderObject> createSmoke(double /*raise*/) { return {}; }
    /// These two draw later in the same frame, and only in that one.
    virtual void queueSmoke(RenderObject& /*emitter*/, const M3D& /*worldMatrix*/) {}
    virtual void queueTransparent(ColonyMesh3D& /*glassPart*/) {}
};

} // namespace quellan
