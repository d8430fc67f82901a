// What a location keeps while it is shown: its floating marker, its billboards and the glow of its selection.

#include <algorithm>
#include <utility>

#include "game/manager/LocationManager.h"
#include "game/world/WorldScene.h"
#include "game/world/ZoomMap.h"
#include "game/world/entities/EntityScreens.h"
#include "game/world/entities/Location.h"
#include "system/clock/ClockManager.h"
#include "system/gfx/mesh/Mesh3D.h"

namespace quellan {
namespace {

/// Of the selection factor, per second.
constexpr double SELECTION_RISE = 50;
constexpr double SELECTION_FALL = 10;
/// What a full selection adds to the scale and to each colour.
constexpr double SELECTION_GROWTH = 0.01;
constexpr double SELECTION_GLOW = 0.15;

} // namespace

void Location::onShow() {
    WorldEntity::onShow();
    updateZoomGoods();
    if (!initialized()) {
        init();
    } else if (mMeshOutdated) {
        loadMesh();
    }
    mMeshOutdated = false;
    LocationManager::instance().addRequest(*this);
    showMiniInfo(true);
}

void Location::onHide() {
    releaseBillboards();
    if (LocationManager* poller = LocationManager::existing()) {
        poller->removeRequest(*this);
    }
    showMiniInfo(false);
    WorldEntity::onHide();
}

void Location::refresh() {
    if (shown()) {
        showMiniInfo(WorldScene::get().terrainMode());
    }
}

void Location::showMiniInfo(bool show) {
    if (!show) {
        if (const Ref<XDisplayObject> marker = std::exchange(mMiniInfo, nullptr)) {
            EntityScreens::get().recycleLocationMarker(*marker);
        }
        return;
    }
    if (!WorldScene::get().terrainMode() || !levelKnown()) {
        return;
    }
    if (!mMiniInfo) {
        mMiniInfo = createMiniInfo();
    }
    if (mMiniInfo) {
        EntityScreens::get().showLocationMarker(*mMiniInfo, id());
    }
}

int Location::preselection(const Value& params) {
    return params["preselection"].toInt(EntityScreens::NO_PRESELECTION);
}

void Location::addBillboard(const Billboard* billboard) {
    const int slot = ZoomMap::get().free(BillboardPool::LOCATION);
    if (slot == ZoomMap::NO_SLOT) {
        return;
    }
    mBillboardSlots.push_back(slot);
    if (billboard) {
        ZoomMap::get().setBillboard(BillboardPool::LOCATION, slot, pos(), *billboard);
    }
}

void Location::releaseBillboards() {
    // The last first, so that the pool hands them out again in their old order, which is the order of drawing.
    for (; !mBillboardSlots.empty(); mBillboardSlots.pop_back()) {
        ZoomMap::get().removeBillboard(BillboardPool::LOCATION, mBillboardSlots.back());
    }
}

void Location::update() {
    if (mSelectionFactor != mSelectionTarget && mesh()) {
        animateSelection();
    }
    WorldEntity::update();
}

void Location::animateSelection() {
    const double seconds = ClockManager::instance().delta();
    mSelectionFactor = std::clamp(mSelectionTarget, mSelectionFactor - SELECTION_FALL * seconds,
                                  mSelectionFactor + SELECTION_RISE * seconds);

    const double scale = 1 + SELECTION_GROWTH * mSelectionFactor / mesh()->transformMatrix().m11;
    const double glow = SELECTION_GLOW * mSelectionFactor;
    meshContainer()->setTransformMatrix(M3D::createScaleMatrix(scale, scale, scale));
    meshContainer()->setColorOffsetRed(glow);
    meshContainer()->setColorOffsetGreen(glow);
    meshContainer()->setColorOffsetBlue(glow);
}

} // namespace quellan
