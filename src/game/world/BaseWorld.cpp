/*
 * Passes each update of the world node to the entity manager.
 */
#include "game/world/BaseWorld.h"

#include "game/world/entities/EntityManager.h"

namespace quellan {

void BaseWorld::update() {
    EntityManager::instance().update();
}

} // namespace quellan
