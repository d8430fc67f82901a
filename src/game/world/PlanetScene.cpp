/*
 * Answers scene requests by passing them on, either to the world it was given or to the shared
 * containers for objects, smoke and glass. It takes no decisions of its own.
 */
#include "game/world/PlanetScene.h"

#include "game/world/World.h"
#include "game/world/renderer/ObjectContainer.h"
#include "game/world/renderer/SmokeParticleSystemContainer.h"
#include "game/world/renderer/TransparentObjectContainer.h"

namespace quellan {

XEventDispatcher* PlanetScene::events() {
    return &mWorld;
}

bool PlanetScene::terrainMode() const {
    return mWorld.terrainMode();
}

bool PlanetScene::zoomMode() const {
    return mWorld.zoomMode();
}

const Frustum* PlanetScene::frustum() const {
    // The copy in the member lets the returned pointer outlast this call, but the next call
    // overwrites what it points to.
    mFrustum = mWorld.cameraController().camera()->frustum();
    return &mFrustum;
}

void PlanetScene::setCameraTarget(int entityId) {
    mWorld.setCameraTarget(entityId);
}

RenderObject* PlanetScene::objectLayer() {
    return &ObjectContainer::instance();
}

void PlanetScene::queueSmoke(RenderObject& emitter, const M3D& worldMatrix) {
    SmokeParticleSystemContainer::instance().add(emitter, worldMatrix);
}

void PlanetScene::queueTransparent(ColonyMesh3D& glassPart) {
    TransparentObjectContainer::instance().add(glassPart);
}

} // namespace quellan
