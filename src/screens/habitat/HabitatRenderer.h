#pragma once

#include <array>
#include <optional>
#include <string_view>
#include <vector>

#include "game/habitat/HabitatScene.h"
#include "game/world/renderer/SceneRenderer.h"
#include "screens/habitat/HabitatHotspot.h"
#include "support/Hook.h"
#include "system/basic/Singleton.h"

namespace quellan {

class CameraController;
class HabitatOverview;

/// The 3D scene of the habitat: a domed base with its build sites. It is built for each visit, while its camera stays
/// where the player left it. The model can place buildings only while it is built.
class HabitatRenderer : public SceneRenderer, public Singleton<HabitatRenderer>, private HabitatScene {
public:
    /// Builds the scene, unless it stands. The screen's layout must have loaded: it takes the mini infos.
    void init(HabitatOverview& screen);
    void unload();

    /// Null for a number that names no site.
    HabitatHotspot* getHotspot(int id) const;
    void resetHotspots() override;
    /// The buildings come with the server's answer.
    bool loadAhead() override { return SceneRenderer::loadAhead() && mHasBuildings; }
    /// Turns the camera so that it looks across the centre at that site.
    void centerOn(int id);

    HabitatOverview* habitatOverview() const { return mHabitatOverview; }
    CameraController& cameraController() const { return *mCameraController; }

protected:
    void setUp() override;
    void onDispose() override;

private:
    void placeBuilding(int hotspotId, HabitatBuilding* building) override;

    Mesh3D& addMesh(std::string_view path, double scale, Ref<MeshRenderer> pass);
    void addScenery(Ref<RenderObject> node);
    void addShell();
    void addOuterGround();
    void addHotspots();
    void addDecoration();

    Weak<HabitatOverview> mHabitatOverview;
    Ref<CameraController> mCameraController;
    /// All that `unload` takes down.
    std::vector<Ref<RenderObject>> mScenery;
    bool mHasBuildings = false;
    std::array<Weak<HabitatHotspot>, HabitatHotspot::NUM_HOTSPOTS> mHotspots;
    /// Set while the scene is built.
    std::optional<Hook<HabitatScene>> mHook;
};

} // namespace quellan
