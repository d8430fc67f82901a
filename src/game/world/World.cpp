/*
 * Runs the life of the planet on the map: start, frame update, picking and disposal. `setUp` makes
 * the camera, `init` starts reading the map, and `init2` goes on once that has worked: it builds
 * the layers, asks for the locations and announces that the world is ready. The first answer about
 * locations then sets `mPopulated`. In each frame `update` moves the camera first, because the
 * terrain switch, the chunks and the layers all depend on it, and the entities follow last.
 */
#include "game/world/World.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "game/controller/MapCameraController.h"
#include "game/data/TransporterView.h"
#include "game/manager/LocationManager.h"
#include "game/manager/StateManager.h"
#include "game/manager/TransporterManager.h"
#include "game/profile/ProfileManager.h"
#include "game/world/WorldSettings.h"
#include "game/world/data/TrackManager.h"
#include "game/world/entities/Colony.h"
#include "game/world/entities/EntityManager.h"
#include "game/world/terrain/ChunkManager.h"
#include "game/world/terrain/MapData.h"
#include "system/basic/DisposeExisting.h"
#include "system/clock/ClockManager.h"
#include "system/gfx/RenderManager.h"
#include "system/math/PerspectiveCamera.h"

namespace quellan {
namespace {

constexpr V3D START_TARGET{0, 20, -10};
constexpr double PITCH = 45;
constexpr double MIN_DISTANCE = 15;
constexpr double MAX_DISTANCE = 85;
/// How far from the map's centre the camera's target may go, along x and along z.
constexpr double TARGET_LIMIT = 460;

/// The squared distance from the line of sight within which a tap hits, and what a location gets on top of it.
constexpr double PICK_RANGE = 1;
constexpr double LOCATION_PICK_BONUS = 1;

// About 2 hours and 47 minutes.
constexpr double FINAL_FIREWORKS_MS = 10'000'000;

} // namespace

void World::setUp() {
    BaseWorld::setUp();
    mCameraController = registerObject(make<MapCameraController>(START_TARGET.x, START_TARGET.y, START_TARGET.z, PITCH,
                                                                 std::make_shared<PerspectiveCamera>()));
    mCameraController->setMinDistance(MIN_DISTANCE);
    mCameraController->setMaxDistance(MAX_DISTANCE);
    // The camera has to exist before the scene is open to callers, since many of its answers read
    // the camera.
    mSceneHook.emplace(*this);
    mZoomPools.emplace();
}

void World::init() {
    // Sets the flag and tests its old value in one step, so a second call returns even while the
    // map is still being read, or after that has failed.
    if (std::exchange(mInitialized, true)) {
        return;
    }
    LocationManager::instance().init();
    MapData::instance().init({this, &World::init2}, {this, [this] { dispatchSimpleXEvent(FAILED_EVENT); }});
}

void World::init2() {
    registerXEventListener(StateManager::instance(), StateManager::UPDATE, &World::onStateUpdate);
    registerXEventListener(StateManager::instance(), StateManager::NEW_ERA, &World::onNewEra);
    registerXEventListener(RenderManager::instance(), RenderManager::RECREATE_EVENT, [] { Colony::restoreShadow(); });
    // Needs the camera from `setUp`, which it gives to the world renderer.
    buildFrame();
    BaseWorld::init();
    placeCameraAtHome();
    const auto connect = [] { TrackManager::instance().applyData(ProfileManager::instance().locations()); };
    registerXEventListener(ProfileManager::instance(), ProfileManager::UPDATE_EVENT, connect);
    // Run once by hand too, as the listener hears only of later profile updates.
    connect();

    // The locations in view have to be shown by now, or the first request would ask for none of them.
    update();
    LocationManager& locations = LocationManager::instance();
    // Registered before the request goes out, so that even an immediate answer is caught.
    registerXEventListener(locations, LocationManager::LOCATION_UPDATE, &World::onFirstLocations);
    locations.fetchData();

    // Position 0 puts the world ahead of the other clock objects, and below ahead of the other
    // render children.
    ClockManager::instance().addClockObjectAt(this, 0);
    RenderManager::instance().addRenderChildAt(this, 0);
    // Set before the announcements, so that a listener that asks `ready` gets true.
    mReady = true;
    WorldSettings::instance().tell();
    dispatchSimpleXEvent(READY_EVENT);
}

void World::placeCameraAtHome() {
    const Colony* home = EntityManager::instance().getColony(ProfileManager::instance().homeColonyId());
    // Without a home colony the camera looks at the map's origin.
    mCameraController->setTarget(home ? home->pos() : V3D::ZERO, true);
}

void World::onFirstLocations() {
    // Lets go of the event at once, so this runs for the first answer only.
    releaseXEventListener(LocationManager::instance(), LocationManager::LOCATION_UPDATE, &World::onFirstLocations);
    mPopulated = true;
    // What depends on the locations' data has been shown without it so far.
    StateManager::instance().tell();
    if (TransporterView* fleet = TransporterManager::instance().ownView()) {
        fleet->tellAll();
    }
}

void World::onStateUpdate() {
    if (!StateManager::instance().ended()) {
        return;
    }
    for (const auto& [id, colony] : EntityManager::instance().colonies()) {
        if (colony) {
            colony->startFireWorks(FINAL_FIREWORKS_MS);
        }
    }
}

void World::onNewEra() {
    // The factories whose time has come get their markers.
    for (const auto& [id, location] : EntityManager::instance().locations()) {
        if (location) {
            location->refresh();
        }
    }
}

void World::update() {
    updateCamera();
    // The comparison with the stored flag makes the switch happen only when the distance crosses
    // `TERRAIN_FADE_OUT`: going from 44 to 46 hides the terrain once, and further frames at 46 do
    // nothing.
    if (const bool visible = mCameraController->distance() < TERRAIN_FADE_OUT; visible != mTerrainVisible) {
        switchTerrain(visible);
    }
    if (RenderManager::instance().isContextValid()) {
        ChunkManager::instance().update(*mCameraController->camera());
    }
    updateLayers();
    BaseWorld::update();
}

void World::updateCamera() {
    // A reference into the controller, so the clamping below moves the target itself: an x of 500
    // becomes 460.
    V3D& target = mCameraController->targetBase().pos;
    target.x = std::clamp(target.x, -TARGET_LIMIT, TARGET_LIMIT);
    target.z = std::clamp(target.z, -TARGET_LIMIT, TARGET_LIMIT);
    if (mZoomOutBlocked) {
        // At this distance `terrainFactor` is still 1. A wanted distance of 60 is cut to 35, while
        // a smaller one stays as it is.
        mCameraController->setDistance(std::min(mCameraController->distance(), TERRAIN_FADE_START));
    }
    mCameraController->update();
}

void World::switchTerrain(bool visible) {
    // Changed before anyone is told, because listeners read it through `terrainMode`.
    mTerrainVisible = visible;
    // Most layers are on only while the terrain is shown, and decide that when they hear of the looks.
    WorldSettings::instance().tell();
    dispatchSimpleXEvent(TERRAIN_VISIBILITY_CHANGE_EVENT, visible);
}

double World::terrainFactor() const {
    // At distance 40 this is (40 - 35) / (45 - 35) = 0.5, so the factor is 0.5. Up to 35 the
    // factor is 1, and from 45 on it is 0.
    const double faded = (mCameraController->distance() - TERRAIN_FADE_START) / (TERRAIN_FADE_OUT - TERRAIN_FADE_START);
    return 1 - std::clamp(faded, 0.0, 1.0);
}

void World::touch(const V3D& point) {
    const V3D& eye = mCameraController->cameraPosition();
    const V3D ray = mCameraController->camera()->getRay(point.x, point.y).normalized();
    WorldEntity* nearest = nullptr;
    double best = PICK_RANGE;
    const auto& entities = EntityManager::instance().entities();
    for (int i = 0; i < entities.size(); ++i) {
        WorldEntity* entity = entities[i];
        if (!entity || !entity->visible()) {
            continue;
        }
        // The bonus favours locations over other entities: a location at 1.5 scores 0.5 and wins
        // against another entity at 0.7. It also widens a location's own range, as anything below
        // 2 scores under `PICK_RANGE`. On a tie the entity found first stays.
        const double miss = entity->hitDistance(ray, eye) - (as<Location>(entity) ? LOCATION_PICK_BONUS : 0);
        if (miss < best) {
            best = miss;
            nearest = entity;
        }
    }
    if (nearest) {
        nearest->openSelector();
    }
}

void World::move(const V3D& direction) {
    mCameraController->setFollow(nullptr);
    mCameraController->moveAbsolut(direction);
}

void World::setCameraTarget(int entityId) {
    const WorldEntity* entity = EntityManager::instance().getEntity(entityId);
    mCameraController->setFollow(entity ? entity->posHandle() : nullptr);
}

void World::onDispose() {
    // The models go first: they give their blocks and slots back to the layers.
    disposeExisting<TrackManager, ChunkManager, LocationManager>();
    disposeFrame();
    // Kept until here, so that the models and layers disposed above can still reach the scene.
    mSceneHook.reset();
    mZoomPools.reset();
    Colony::resetCounter();
    disposeExisting<MapData>();
    BaseWorld::onDispose();
}

} // namespace quellan
