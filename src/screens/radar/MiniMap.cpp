/*
 * Draws the colonies as pins on a flat map and keeps a frame over the spot the camera looks at.
 * Both use the same mapping from world x and z to canvas x and y, so pins and frame agree. A tap
 * goes the other way: the pin's data gives the colony id, which goes to the listeners and then to
 * the camera.
 */
#include "screens/radar/MiniMap.h"

#include <cstdint>

#include "game/controller/Controller3D.h"
#include "game/world/World.h"
#include "game/world/entities/Colony.h"
#include "game/world/entities/EntityManager.h"
#include "system/UI/XButton.h"

namespace quellan {

namespace {

/// Canvas units to a world unit.
constexpr double MAP_SCALE = 0.45;
/// Puts the tip of a pin, not its middle, on the colony.
constexpr double PIN_RISE = 15;
constexpr std::uint32_t ACCESSIBLE_COLOR = 0x00FF00;
constexpr std::uint32_t REMOTE_COLOR = 0xFFFFFF;
// The frame grows with the camera's distance.
constexpr double SMALLEST_FRAME = 0.75;
constexpr double DISTANCE_PER_FRAME = 80;

} // namespace

void MiniMap::setUp() {
    VeskScreen::setUp();
    disableTransitions();
    load("MiniMap.xml");
    onClick("uiBtColony", &MiniMap::selectColony);
}

void MiniMap::onLoadComplete() {
    mPosMarker = find("uiImgView");
    mMap = find("uiMap");
    VeskScreen::onLoadComplete();
    for (const auto& [id, colony] : EntityManager::instance().colonies()) {
        // The list can hold empty entries.
        if (colony) {
            addColonyButton(*colony);
        }
    }
}

void MiniMap::addColonyButton(const Colony& colony) {
    XDisplayObject* button = mMap->addElement(*inlineLayout(R"(<button name="uiBtColony" template="tColonyPin"/>)"));
    button->setX(MAP_SCALE * colony.pos().x);
    // World z points up on the map while canvas y grows downwards, hence the minus. A colony at x
    // 100, z 200 gets its pin at x 45, y -90 - 15 = -105.
    button->setY(-MAP_SCALE * colony.pos().z - PIN_RISE);
    button->setTooltip(colony.name());
    button->setColor(colony.isAccessible() ? ACCESSIBLE_COLOR : REMOTE_COLOR);
    // The pins share one name and one handler, so this id is what tells them apart.
    button->setData(colony.id());
}

void MiniMap::selectColony(XButton& button) {
    const int colonyId = button.data().toInt();
    dispatchSimpleXEvent(SELECT_COLONY, colonyId);
    WorldScene::get().setCameraTarget(colonyId);
    gameModes().forceMap();
}

void MiniMap::update() {
    followCamera();
    VeskScreen::update();
}

void MiniMap::followCamera() {
    const World* world = World::existing();
    // Updates can come before the layout has loaded or while there is no world.
    if (!mPosMarker || !world) {
        return;
    }
    const CameraController& rig = world->cameraController();
    const V3D centre = Controller3D::groundPoint(*rig.camera(), {});
    mPosMarker->parent()->setX(MAP_SCALE * centre.x);
    mPosMarker->parent()->setY(-MAP_SCALE * centre.z);
    // At a distance of 80 the frame has size 0.75 + 1 = 1.75.
    const double size = SMALLEST_FRAME + rig.smoothDistance() / DISTANCE_PER_FRAME;
    mPosMarker->setRelativeWidth(size);
    mPosMarker->setRelativeHeight(size);
}

} // namespace quellan
