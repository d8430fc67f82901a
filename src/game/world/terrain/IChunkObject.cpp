/*
 * Keeps an object's weak links to its chunks and counts the shown ones, reporting only the steps
 * between 0 and 1.
 */
#include "game/world/terrain/IChunkObject.h"

#include <utility>

#include "game/world/terrain/Chunk.h"

namespace quellan {

void IChunkObject::onAddedToChunk(Chunk& chunk) {
    mChunks.emplace_back(&chunk);
}

void IChunkObject::onRemovedFromChunk(Chunk& chunk) {
    std::erase_if(mChunks, [&chunk](const Weak<Chunk>& held) { return held.refersTo(&chunk); });
}

void IChunkObject::updateChunkVisibility(bool visible) {
    mVisibleChunkCount += visible ? 1 : -1;
    if (mVisibleChunkCount == (visible ? 1 : 0)) {
        onVisibleChange(visible);
    }
}

void IChunkObject::leaveChunks() {
    // Emptied before the walk, so that a call of onRemovedFromChunk during it cannot erase from
    // the list being walked.
    for (Chunk* chunk : std::exchange(mChunks, {})) {
        if (chunk) {
            chunk->removeChunkObject(*this);
        }
    }
}

} // namespace quellan
