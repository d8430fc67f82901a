/*
 * Keeps what locations and transporters share: the server's record, the ground position, the mesh
 * node and the reaction to a tap. `setUp` makes the node, which the other methods rely on; `init`
 * loads a mesh into it, and `update` moves it to the entity's position. Showing and hiding put the
 * node into the world's object layer and take it out again.
 */
#include "game/world/entities/WorldEntity.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "game/schedule/ScheduleManager.h"
#include "game/world/WorldScene.h"
#include "game/world/entities/EntityManager.h"
#include "game/world/terrain/MapData.h"
#include "system/gfx/mesh/MeshSlot.h"
#include "system/locale/Loca.h"
#include "system/sound/SoundManager.h"
#include "system/utils/Utils.h"

namespace quellan {

void WorldEntity::setUp() {
    ChunkObject::setUp();
    mMeshContainer = registerObject(make<MeshSlot>());
}

void WorldEntity::applyData(const Value& data) {
    mId = data["id"].toInt(mId);
    setType(data["typeId"].toInt(mType));
    mDataTime = Utils::timer();
    // Comes last, so that listeners find the id, the type and the record's time already updated.
    tell();
}

void WorldEntity::tell() {
    dispatchSimpleXEvent(DATA_UPDATE, this);
}

int WorldEntity::dataAge() const {
    constexpr std::int64_t UNKNOWN = std::numeric_limits<int>::max();
    // The minimum is taken in 64 bits, before the cast, so an age beyond the range of int cannot
    // wrap to a negative one.
    return static_cast<int>(mDataTime ? std::min(Utils::timer() - *mDataTime, UNKNOWN) : UNKNOWN);
}

std::string WorldEntity::typeName() const {
    return Loca::translate("SID_LOCATION_TYPE_" + Utils::ndigits(mType, 2));
}

void WorldEntity::init() {
    loadMesh();
    // Set after `loadMesh`, which therefore still sees `initialized()` as false during the first
    // call.
    mInitialized = true;
}

void WorldEntity::updateGeo() {
    base().pos = MapData::instance().getHeightV3D(pos());
}

void WorldEntity::update() {
    base().repair();
    mMeshContainer->base().pos = pos();
}

double WorldEntity::hitDistance(const V3D& ray, const V3D& origin) const {
    // Measures to the foot of the perpendicular on the line. With a ray along z from the zero
    // point, an entity at (0.6, 0, 5) has its foot at (0, 0, 5) and a result of 0.36, a hit.
    // Points behind the origin count as well.
    return sqrDistance(origin + ray * dot(ray, pos() - origin), pos());
}

bool WorldEntity::isEditingRoute() {
    const ScheduleManager* editor = ScheduleManager::existing();
    return editor && editor->active();
}

XDisplayObject* WorldEntity::openSelector(const Value&) {
    SoundManager::instance().playSound("click");
    if (!isEditingRoute()) {
        dispatchSimpleXEvent(SELECTED, this);
    }
    return nullptr;
}

void WorldEntity::onShow() {
    setActive(true);
    onShowMesh();
    ChunkObject::onShow();
}

void WorldEntity::onHide() {
    setActive(false);
    onHideMesh();
    ChunkObject::onHide();
}

Mesh3D* WorldEntity::meshContainer() const {
    return mMeshContainer;
}

Mesh3D* WorldEntity::mesh() const {
    return mMeshContainer->mesh();
}

void WorldEntity::replaceMesh(Ref<Mesh3D> mesh) {
    mMeshContainer->setMesh(std::move(mesh));
}

void WorldEntity::onShowMesh() {
    if (RenderObject* layer = WorldScene::get().objectLayer()) {
        layer->addRenderChild(mMeshContainer);
    }
}

void WorldEntity::onHideMesh() {
    mMeshContainer->removeFromRenderParent();
}

void WorldEntity::onDispose() {
    // Leaves the registry before REMOVED goes out, and the base class is disposed last, so
    // listeners still get a usable entity.
    if (EntityManager* registry = EntityManager::existing()) {
        registry->removeEntity(*this);
    }
    dispatchSimpleXEvent(REMOVED, this);
    ChunkObject::onDispose();
}

} // namespace quellan
