/*
 * Builds the habitat's scene for a visit and takes it down again, with the camera rig living on in
 * between. init() remembers the screen, opens the hook to the model and adds the shell, the
 * ground, the sites and the rest, all through addScenery(), so that unload() finds the nodes in
 * one list. Buildings arrive through placeBuilding(), which hands them to the site with that
 * number. mHook doubles as the mark that the scene stands.
 */
#include "screens/habitat/HabitatRenderer.h"

#include <fmt/core.h>

#include <memory>
#include <string_view>
#include <utility>

#include "game/controller/CameraController.h"
#include "game/effects/particles/HabitatRainParticleRenderer.h"
#include "game/habitat/HabitatManager.h"
#include "game/profile/ProfileManager.h"
#include "game/world/WorldSettings.h"
#include "screens/habitat/HabitatOverview.h"
#include "support/Log.h"
#include "system/browsergame/LocalSettings.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/gfx/mesh/MeshData.h"
#include "system/gfx/mesh/MeshRenderer.h"
#include "system/gfx/texture/Texture2D.h"
#include "system/load/LoadingManager.h"
#include "system/math/PerspectiveCamera.h"

namespace quellan {
namespace {

constexpr double SHELL_SCALE = 7;
constexpr std::array SHELL_PARTS{1, 2, 3, 4, 5, 6, 7, 9, 10, 11, 12, 13, 14, 15, 16, 17};
/// The one part that stands on the ground; the others stand on it.
constexpr int FOUNDATION = 10;
constexpr double FLOOR_HEIGHT = 9;
constexpr double GROUND_AMBIENT = 0.7;

constexpr V3D CAMERA_TARGET{0, 35, 0};
constexpr double CAMERA_PITCH = 40;
constexpr double CAMERA_HEADING = 200;
constexpr double FIELD_OF_VIEW = 55;
constexpr double VIEW_FACTOR = 0.6;
constexpr double MIN_DISTANCE = 40;
constexpr double MAX_DISTANCE = 70;

struct Decoration {
    std::string_view mesh;
    double scale;
    V3D position;
    double turn;
};

constexpr Decoration DECORATIONS[] = {
    {"mesh/f21.3do", 3, {-40, -5, 190}, 120}, {"mesh/f13.3do", 3, {140, 5, 170}, -120},
    {"mesh/f10.3do", 3, {-140, 15, -160}, 0}, {"mesh/f06.3do", 3, {0, -15, -170}, 0},
    {"mesh/f03.3do", 4, {120, -15, 70}, 0},
};

} // namespace

void HabitatRenderer::setUp() {
    SceneRenderer::setUp();
    const auto camera = std::make_shared<PerspectiveCamera>();
    camera->setFov(FIELD_OF_VIEW);
    setRendererCamera(camera);

    // The rig is made here and not in init(), and it is not part of mScenery, so unload() leaves
    // its position alone.
    mCameraController = registerObject(make<CameraController>(0, 0, 0, CAMERA_PITCH, camera));
    CameraController& rig = *mCameraController;
    rig.setMinDistance(MIN_DISTANCE);
    rig.setMaxDistance(MAX_DISTANCE);
    rig.setViewFactor(VIEW_FACTOR);
    rig.zoomToMax(/*instant=*/true);
    rig.targetBase().identity();
    rig.targetBase().rotateUp(CAMERA_HEADING);
    rig.setTarget(CAMERA_TARGET, /*instant=*/true);
    rig.update();
}

void HabitatRenderer::init(HabitatOverview& screen) {
    // The screen is taken even if the scene stands, and before anything is built, because each new
    // site asks for it to find the layer of its mini info.
    mHabitatOverview = &screen;
    if (mHook) {
        return;
    }
    mHook.emplace(static_cast<HabitatScene&>(*this));
    // Cleared for each build, so that loadAhead() waits for a view that arrives after this point.
    mHasBuildings = false;
    registerXEventListener(HabitatManager::instance(), HabitatManager::NEW_VIEW_EVENT,
                           [this] { mHasBuildings = true; });
    addShell();
    addOuterGround();
    addHotspots();
    if (ProfileManager::instance().getLocalSetting(LocalSettings::GROUNDDETAIL).truthy()) {
        addDecoration();
    }
    addScenery(make<HabitatRainParticleRenderer>());
    addMesh("mesh/habitat_dome.3do", SHELL_SCALE, Mesh3D::defaultGlassRenderer());
}

void HabitatRenderer::unload() {
    killArray(mScenery);
    // An empty hook is what lets the next init() build the scene afresh.
    mHook.reset();
}

void HabitatRenderer::addScenery(Ref<RenderObject> node) {
    addRenderChild(node);
    mScenery.push_back(std::move(node));
}

Mesh3D& HabitatRenderer::addMesh(std::string_view path, double scale, Ref<MeshRenderer> pass) {
    const auto mesh = make<Mesh3D>(LoadingManager::instance().getMeshData(path), scale, std::move(pass));
    addScenery(mesh);
    // The reference outlives the local handle because mScenery holds the mesh until unload().
    return *mesh;
}

void HabitatRenderer::addShell() {
    for (const int part : SHELL_PARTS) {
        Mesh3D& mesh = addMesh(fmt::format("mesh/habitat/h{:02}.3do", part), SHELL_SCALE, {});
        mesh.base().pos.y = part == FOUNDATION ? 0 : FLOOR_HEIGHT;
    }
}

void HabitatRenderer::addOuterGround() {
    Mesh3D& ground = addMesh("mesh/habitat_outside.3do", SHELL_SCALE, {});
    const auto texture = LoadingManager::instance().getTexture(WorldSettings::instance().veskTex());
    // The node has taken the data's texture already if that is loaded, and takes it again if it is not.
    ground.meshData()->setTexColor(texture);
    ground.setTexColor(texture);
    ground.setAmbient(GROUND_AMBIENT);
}

void HabitatRenderer::addHotspots() {
    int id = 0;
    for (Weak<HabitatHotspot>& hotspot : mHotspots) {
        const auto site = make<HabitatHotspot>(++id);
        addScenery(site);
        // Only a weak handle is kept here; mScenery owns the site. Ids start at 1, so site 1 lies
        // at index 0.
        hotspot = site;
    }
}

void HabitatRenderer::addDecoration() {
    for (const Decoration& decoration : DECORATIONS) {
        Base3D& base = addMesh(decoration.mesh, decoration.scale, {}).base();
        base.pos = decoration.position;
        base.rotateUp(decoration.turn);
    }
}

HabitatHotspot* HabitatRenderer::getHotspot(int id) const {
    return id >= 1 && id <= HabitatHotspot::NUM_HOTSPOTS ? mHotspots[id - 1].get() : nullptr;
}

void HabitatRenderer::resetHotspots() {
    for (HabitatHotspot* hotspot : mHotspots) {
        hotspot->reset();
    }
}

void HabitatRenderer::placeBuilding(int hotspotId, HabitatBuilding* building) {
    // Emptying an unknown site is passed over in silence; only a building that finds no place is
    // logged.
    if (HabitatHotspot* hotspot = getHotspot(hotspotId)) {
        hotspot->setBuilding(building);
    } else if (building) {
        logWarning("Unknown build site {}", hotspotId);
    }
}

void HabitatRenderer::centerOn(int id) {
    if (const HabitatHotspot* hotspot = getHotspot(id)) {
        Base3D& target = mCameraController->targetBase();
        // The view runs from the site through the target. With the target at (0, 35, 0), site 3 at
        // (0, 17, 45) gives (0, 18, -45), which becomes the forward direction (0, 0, -1) once the
        // height is dropped to keep the heading level.
        const V3D away = target.pos - hotspot->base().pos;
        target.fw = V3D{away.x, 0, away.z}.normalized();
        // Only fw was replaced, so the other axes have to be brought in line with it.
        target.repair();
    }
}

void HabitatRenderer::onDispose() {
    unload();
    SceneRenderer::onDispose();
}

} // namespace quellan
