/*
 * Passes rendering on to the base class only in terrain mode; otherwise the children stay attached
 * but undrawn.
 */
#include "game/world/renderer/ObjectContainer.h"

#include "game/world/WorldScene.h"

namespace quellan {

void ObjectContainer::render() {
    if (WorldScene::get().terrainMode()) {
        RenderObject::render();
    }
}

} // namespace quellan
