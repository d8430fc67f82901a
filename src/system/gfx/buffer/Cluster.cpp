/*
 * Keeps the blocks sorted by position, so that a search can walk the gaps between them from the
 * front.
 */
#include "system/gfx/buffer/Cluster.h"

namespace quellan {

std::optional<Fragment> Cluster::addBlock(int size) {
    int gapStart = 0;
    auto next = mBlocks.begin();
    while (next != mBlocks.end() && next->start - gapStart < size) {
        gapStart = next->end;
        ++next;
    }
    // Behind the last block, the gap runs to the end of the entries.
    if (size < 0 || size > mEntries - gapStart) {
        return std::nullopt;
    }
    return *mBlocks.insert(next, {gapStart, gapStart + size, ++mLastSerial});
}

void Cluster::removeBlock(const Fragment& block) {
    std::erase(mBlocks, block);
}

} // namespace quellan
