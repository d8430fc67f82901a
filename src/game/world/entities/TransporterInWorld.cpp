// The transporter in the world: its mesh, its waiting at locations and its frame-by-frame run along a leg.
#include <algorithm>
#include <cmath>
#include <utility>

#include "game/data/TransporterLook.h"
#include "game/data/TransporterTypes.h"
#include "game/world/WorldScene.h"
#include "game/world/data/Track.h"
#include "game/world/entities/EntityScreens.h"
#include "game/world/entities/Location.h"
#include "game/world/entities/Transporter.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/gfx/mesh/MeshData.h"
#include "system/gfx/texture/Texture2D.h"
#include "system/load/LoadingManager.h"

namespace quellan {
namespace {

/// The server pushes the next leg of the player's own transporters; they ask only if that is this many seconds late.
constexpr double PUSH_PATIENCE = 2;
/// Far beyond any map, and still short of where the track's curve overflows.
constexpr double MAX_LEG_FRACTION = 1000;

Ref<MeshData> loadMeshData(const TransporterLook& look) {
    LoadingManager& assets = LoadingManager::instance();
    Ref<MeshData> data = assets.getMeshData("mesh/" + look.file, true);
    data->setTexColor(assets.getTexture("mesh/texture/mod.atf"));
    data->setTexNormal(assets.getTexture("mesh/normal/mod.atf"));
    data->setTexMaterial(assets.getTexture("mesh/texture/mod_material.atf"));
    return data;
}

} // namespace

Ref<Mesh3D> Transporter::createMesh(double scale) const {
    auto model = make<Mesh3D>(loadMeshData(settings()), scale * getTransporterSize(type()));
    TransporterTypes::applyTransporterColor(*model, type());
    return model;
}

bool Transporter::visible() const {
    return !mStanding;
}

void Transporter::setStanding(bool standing) {
    mStanding = standing;
    meshContainer()->setVisible(!standing);
    mEffects.setTrailVisible(!standing);
}

void Transporter::onShowMesh() {
    mEffects.updateTrail(*this); // in case its record came before the world
    WorldEntity::onShowMesh();
}

bool Transporter::parking() const {
    const bool noLegKnown =
        origin() == TransporterRecord::NO_ORIGIN && destination() == TransporterRecord::NO_DESTINATION;
    return stops().size() < 2 && (origin() == destination() || (noLegKnown && stops().size() == 1));
}

void Transporter::wait() {
    Location* location = Location::find(origin());
    if (location != mWaitingLoc) {
        leaveWaitingList();
    }
    setStanding(true);
    if (location) {
        mWaitingLoc = location;
        base().pos = location->pos();
        location->addWaitingTransporter(this);
        dispatchSimpleXEvent(WAIT, this);
    }
}

void Transporter::start() {
    leaveWaitingList();
    setStanding(false);
    dispatchSimpleXEvent(START_ROUTE, this);
}

void Transporter::leaveWaitingList() {
    if (Location* location = std::exchange(mWaitingLoc, nullptr)) {
        location->removeWaitingTransporter(this);
    }
}

bool Transporter::hasLegToEnd() const {
    const bool drives = origin() != TransporterRecord::NO_ORIGIN && origin() != destination();
    return drives || stops().size() > 1;
}

void Transporter::update() {
    if (hasLegToEnd() && arrivalTime() < (mPlayerTransporter ? -PUSH_PATIENCE : 0)) {
        updateData();
    }
    // A fleet can arrive before the map, and then finds its locations only later.
    if (mStanding && !waiting() && (parking() || startTime() > 0) && Location::find(origin())) {
        wait();
    }
    if (origin() != destination()) {
        runLeg();
    }
    if (origin() == destination() || !shown()) {
        mEffects.removeZoomIcon();
    }
    WorldEntity::update();
}

// Beyond 1 the transporter is overdue, and drives on until the next leg is reported.
double Transporter::legFraction() const {
    if (duration() <= 0) {
        return arrivalTime() > 0 ? 0 : 1;
    }
    const double done = 1 - arrivalTime() / duration();
    return std::isnan(done) ? 1 : std::clamp(done, 0.0, MAX_LEG_FRACTION);
}

void Transporter::runLeg() {
    const double fraction = legFraction();
    const Track* track = mMotion.follow(*this, fraction);
    if (track && fraction > 0 && mStanding) {
        start();
    }
    if (!valid()) {
        return;
    }
    if (const bool onScreen = track && track->shown(); onScreen != shown()) {
        onScreen ? onShow() : onHide();
    }
    if (shown()) {
        mMotion.place(*this, mRecord.speed);
        meshContainer()->base() = base();
        mEffects.updateZoomIcon(*track, posOnTrack(), mIcon);
    }
}

void Transporter::createMiniInfo() {
    kill(mMiniInfo);
    mMiniInfo = registerObject(EntityScreens::get().createTransporterMarker(*this));
}

XDisplayObject* Transporter::openSelector(const Value& params) {
    XDisplayObject* panel = isEditingRoute() ? nullptr : EntityScreens::get().openTransporterPanel(id());
    WorldScene::get().setCameraTarget(id());
    WorldEntity::openSelector(params);
    return panel;
}

} // namespace quellan
