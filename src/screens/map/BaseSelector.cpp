/*
 * Keeps one selector panel open at a time and ties it to a world entity. Set-up closes the former
 * panel; once the layout has loaded, setID looks the entity up, listens to it and aims the camera
 * at it.
 */
#include "screens/map/BaseSelector.h"

#include "game/world/WorldScene.h"
#include "game/world/entities/EntityManager.h"
#include "game/world/entities/WorldEntity.h"
#include "game/world/renderer/WorldRenderer.h"

namespace quellan {

namespace {

class CurrentSelector : public BaseObject, public Singleton<CurrentSelector> {
public:
    // Weak, so this record does not keep a closed panel alive.
    Weak<XScreen> screen;
};

} // namespace

XScreen* BaseSelector::currentSelector() {
    return CurrentSelector::instance().screen;
}

void BaseSelector::setSingletonScreen(XScreen* screen) {
    if (XScreen* former = currentSelector(); former && former != screen) {
        former->close();
    }
    CurrentSelector::instance().screen = screen;
}

void BaseSelector::setUp() {
    Marker::setUp();
    setSingletonScreen(this);
    setCamera(WorldRenderer::instance().rendererCamera());
}

void BaseSelector::onLoadComplete() {
    Marker::onLoadComplete();
    setID(mEntityId);
}

void BaseSelector::setID(int entityId) {
    // Must come before mEntity is overwritten, or the former entity would go on driving this
    // panel.
    releaseXEventListeners(mEntity);
    mEntityId = entityId;
    mEntity = EntityManager::instance().getEntity(entityId);
    if (!mEntity) {
        onEntityRemoved();
        return;
    }
    registerXEventListener(mEntity, WorldEntity::DATA_UPDATE, &BaseSelector::onDataUpdate);
    registerXEventListener(mEntity, WorldEntity::REMOVED, &BaseSelector::onEntityRemoved);
    WorldScene::get().setCameraTarget(entityId);
    setTarget(mEntity->posHandle());
    // Last, so that overrides find the entity and the target in place.
    onDataUpdate();
}

} // namespace quellan
