/*
 * Places one building model and its mini info at a fixed spot of the scene. The id picks a row of
 * SITES in setUp(), setBuilding() swaps the model and passes the building on to the mini info, and
 * preDraw() eases the selection effect towards its target. setSelection() merely sets that target,
 * so the change shows when the next frames are drawn.
 */
#include "screens/habitat/HabitatHotspot.h"

#include <fmt/core.h>

#include <algorithm>
#include <array>
#include <string>

#include "game/habitat/HabitatBuilding.h"
#include "screens/habitat/BuildingMiniInfo.h"
#include "screens/habitat/HabitatOverview.h"
#include "screens/habitat/HabitatRenderer.h"
#include "system/clock/ClockManager.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/load/LoadingManager.h"

namespace quellan {
namespace {

struct Site {
    V3D position;
    double turn;
    int uiHeight;
};

// The row of a site is its id minus 1, so reordering the rows moves buildings to other places.
constexpr std::array<Site, HabitatHotspot::NUM_HOTSPOTS> SITES{{
    {{-21, 13, 15}, 0, -1},
    {{44, 17, -10}, 0, -1},
    {{0, 17, 45}, 90, 1},
    {{30, 10, 30}, 0, 1},
    {{-45, 10, 5}, 0, 1},
    {{42, 10, 13}, 0, -1},
    {{-45, 12, -20}, 0, 1},
    {{-10, 15, -25}, 0, -1},
    {{6, 14, -28}, 0, -1},
    {{23, 13, -26}, 0, -1},
    {{14, 17, -48}, 0, 1},
}};

constexpr double INFO_ABOVE = 10;
constexpr double INFO_BELOW = -4;
constexpr double BUILDING_SCALE = 2;

constexpr double SELECTED_GROWTH = 0.1;
constexpr double SELECTED_GLOW = 0.15;
constexpr double RISE_PER_SECOND = 150;
constexpr double FALL_PER_SECOND = 15;

} // namespace

Ref<Mesh3D> makeBuildingMesh(const HabitatBuilding& building, double scale) {
    const std::string path = fmt::format("mesh/h{:02}.3do", enumValue(building.id()));
    return make<Mesh3D>(LoadingManager::instance().getMeshData(path), scale);
}

void HabitatHotspot::setUp() {
    RenderObject::setUp();
    const Site& site = SITES.at(mId - 1);
    mBase.pos = site.position;
    mBase.rotateUp(site.turn);

    mMiniInfo = registerObject(make<BuildingMiniInfo>(this));
    mMiniInfo->setOffsetY(site.uiHeight >= 0 ? INFO_ABOVE : INFO_BELOW);
    if (HabitatOverview* screen = HabitatRenderer::instance().habitatOverview()) {
        screen->findSafe("uiHabitatMiniInfoLayer").addChild(mMiniInfo);
    }
}

int HabitatHotspot::uiHeight() const {
    return SITES.at(mId - 1).uiHeight;
}

void HabitatHotspot::setBuilding(HabitatBuilding* building) {
    // The old model goes in either case, which is all that a null building needs to clear the
    // scene.
    kill(mMesh);
    if (building) {
        mMesh = registerObject(makeBuildingMesh(*building, BUILDING_SCALE));
        mMesh->base() = mBase;
        addRenderChild(mMesh);
    }
    if (mMiniInfo && mMiniInfo->valid()) {
        mMiniInfo->setBuilding(building);
    }
}

void HabitatHotspot::preDraw() {
    if (mMesh && mSelectionFactor != mSelectionTarget) {
        stepSelection();
    }
    RenderObject::preDraw();
}

void HabitatHotspot::stepSelection() {
    const double seconds = ClockManager::instance().delta();
    // The clamp lets the factor move towards the target without passing it. In a frame of 0.02
    // seconds it may rise by 3, so selecting takes a single frame, or fall by 0.3, so fading from
    // 1 to 0 takes four.
    mSelectionFactor = std::clamp(mSelectionTarget, mSelectionFactor - seconds * FALL_PER_SECOND,
                                  mSelectionFactor + seconds * RISE_PER_SECOND);

    // A factor of 1 gives a scale of 2.1 and a glow of 0.15.
    const double scale = BUILDING_SCALE + mSelectionFactor * SELECTED_GROWTH;
    const double glow = mSelectionFactor * SELECTED_GLOW;
    mMesh->setTransformMatrix(M3D::createScaleMatrix(scale, scale, scale));
    mMesh->setColorOffsetRed(glow);
    mMesh->setColorOffsetGreen(glow);
    mMesh->setColorOffsetBlue(glow);
}

} // namespace quellan
