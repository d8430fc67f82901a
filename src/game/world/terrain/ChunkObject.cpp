#include "game/world/terrain/ChunkObject.h"

#include <algorithm>
#include <utility>

#include "game/world/terrain/ChunkManager.h"
#include "system/math/Frustum.h"

namespace quellan {

void ChunkObject::onAddedToChunk(Chunk& chunk) {
    mChunks.push_back(&chunk);
}

void ChunkObject::onRemovedFromChunk(Chunk& chunk) {
    if (const auto found = std::find(mChunks.begin(), mChunks.end(), &chunk); found != mChunks.end()) {
        mChunks.erase(found);
    }
}

void ChunkObject::updateChunkVisibility(bool visible) {
    mVisibleChunkCount += visible ? 1 : -1;
    if (visible && mVisibleChunkCount == 1) {
        ChunkManager::instance().addToVisibleChunkObjects(*this);
    } else if (!visible && mVisibleChunkCount == 0) {
        leaveVisibleSet();
        if (mShown) {
            onHide();
        }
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
    for (Chunk* chunk : std::exchange(mChunks, {})) {
        if (chunk) {
            chunk->removeChunkObject(*this);
        }
    }
    leaveVisibleSet();
    XEventDispatcher::onDispose();
}

} // namespace quellan
