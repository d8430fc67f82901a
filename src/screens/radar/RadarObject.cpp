/*
 * Keeps one marker in step with the camera. Each update() has project() turn the location's world
 * position into a canvas point and set scale, opacity and clickability on the way, then centres
 * the marker there or hides it when there is no point. Distances from the middle are measured in
 * ring radii, so 1 is the ring itself.
 */
#include "screens/radar/RadarObject.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "game/utils/GoodUtils.h"
#include "game/world/World.h"
#include "game/world/entities/Location.h"
#include "screens/radar/CircleRenderer.h"
#include "system/UI/XUIManager.h"
#include "system/math/Camera3D.h"

namespace quellan {

namespace {

constexpr double RANGE = 200;
// Up to this distance a marker has full size, then it shrinks: at 100 the scale is 50 / 100 = 0.5,
// and from about 167 it stays at 0.3.
constexpr double FULL_SIZE_DISTANCE = 50;
constexpr double SMALLEST_SCALE = 0.3;
/// By this much the fade towards the middle is steeper than the radius, which leaves the middle clear.
constexpr double EXTRA_FADE = 0.3;

} // namespace

RadarObject::RadarObject(XLibrary* context, Location* location, GoodType good)
    : XControlListener(context, templateLayout("tRadarObject")), mLocation(location), mGood(good) {}

void RadarObject::setUp() {
    XControlListener::setUp();
    XDisplayObject& backing = findSafe("uiImgBg");
    backing.applyTemplate(mLocation->isOutputGood(mGood) ? "tOutputGood" : "tInputGood");
    backing.setGreen(GoodUtils::getGoodColor(mGood));
    setImage("uiImgIcon", GoodUtils::getIcon(mGood));
    setTooltip("uiBtGood", mLocation->name());
    // Takes the id and not the location, which the marker holds only weakly.
    onClick("uiBtGood", [id = mLocation->id()] { WorldScene::get().setCameraTarget(id); });
}

void RadarObject::update() {
    const World* world = World::existing();
    const auto point =
        world && mLocation ? project(mLocation->pos(), *world->cameraController().camera()) : std::nullopt;
    setVisible(point.has_value());
    if (point) {
        setX(point->x - width() / 2);
        setY(point->y - height() / 2);
    }
    XControlListener::update();
}

std::optional<Point> RadarObject::project(const V3D& position, const Camera3D& camera) {
    const double away = distance(camera.pos, position);
    if (away >= RANGE) {
        return std::nullopt;
    }
    setScale(std::clamp(FULL_SIZE_DISTANCE / away, SMALLEST_SCALE, 1.0));

    const V3D projected = camera.viewProjection().transformPoint(position);
    // Without its sign, the depth keeps what lies behind the camera on its own side of the screen.
    Point clip{projected.x / std::abs(projected.z), projected.y / std::abs(projected.z)};
    const Point radii = CircleRenderer::radii();
    const double radius = std::hypot(clip.x / radii.x, clip.y / radii.y);
    const bool outside = radius > 1;
    if (outside) {
        // Never zero here, since the radius is above 1. Only the distance from the middle is
        // changed, so the marker still points towards its location.
        const double length = std::hypot(clip.x, clip.y);
        const Point direction{clip.x / length, clip.y / length};
        const double reach = std::hypot(direction.x * radii.x, direction.y * radii.y);
        clip = {direction.x * reach, direction.y * reach};
    }
    // At radius 1 this gives 1, at 0.5 it gives 0.35, and below about 0.23 the marker is fully
    // transparent.
    setAlpha(std::clamp((1 + EXTRA_FADE) * radius - EXTRA_FADE, 0.0, 1.0));
    setClickableChildren(outside);

    const Rectangle& canvas = XUIManager::instance().bounds();
    // Clip y points up and canvas y down. On a canvas of 1000 by 600, clip (0.5, 0.5) becomes
    // (750, 150).
    return Point{std::trunc((1 + clip.x) / 2 * canvas.width), std::trunc((1 - clip.y) / 2 * canvas.height)};
}

} // namespace quellan
