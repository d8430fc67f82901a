/*
 * Keeps an object in the grid's potentially visible set from the first of its chunks being shown
 * until the last is hidden or the object is disposed of.
 */
#include "game/world/terrain/ChunkObject.h"

#include "game/world/terrain/ChunkManager.h"
#include "system/math/Frustum.h"

namespace quellan {

void ChunkObject::onVisibleChange(bool visible) {
    if (visible) {
        ChunkManager::instance().addToVisibleChunkObjects(*this);
        return;
    }
    leaveVisibleSet();
    // An object can sit in the set without having been shown, and then there is nothing to hide.
    if (shown()) {
        onHide();
    }
}

bool ChunkObject::isFrustumVisible(const Frustum& frustum) const {
    return frustum.sidesContain(mBase->pos, 1);
}

void ChunkObject::leaveVisibleSet() {
    if (ChunkManager* grid = ChunkManager::existing()) {
        grid->removeFromVisibleChunkObjects(*this);
    }
}

void ChunkObject::onDispose() {
    leaveChunks();
    leaveVisibleSet();
    XEventDispatcher::onDispose();
}

} // namespace quellan
