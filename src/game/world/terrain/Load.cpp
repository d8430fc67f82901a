/*
 * Inflates a map file when set up, then hands one block per update to the singleton that owns it.
 * A FormatError at either stage is kept as text and ends the work at the next update. The inflated
 * bytes are shared, as the height field goes on using them after the loader is gone.
 */
#include "game/world/terrain/Load.h"

#include <bit>
#include <cstddef>
#include <memory>
#include <span>
#include <utility>

#include "game/world/data/TrackManager.h"
#include "game/world/decals/SpriteManager.h"
#include "game/world/entities/EntityManager.h"
#include "game/world/terrain/ChunkManager.h"
#include "game/world/terrain/MapData.h"
#include "support/Compression.h"
#include "support/LargeBuffer.h"
#include "system/clock/ClockManager.h"
#include "system/clock/DisposeManager.h"

namespace quellan {
namespace {

/// The height field and ample room for the other blocks, so that one attempt at inflating is enough.
constexpr std::size_t EXPECTED_SIZE = HeightField::BYTE_SIZE + (12 << 20);

} // namespace

std::shared_ptr<const Bytes> Load::inflate(ByteView file) {
    auto content = std::make_shared<Bytes>(uncompress(file, EXPECTED_SIZE));
    // It stays in memory for as long as the game runs, but the room that was too much need not.
    releaseZeroPages(std::as_bytes(std::span(content->data(), content->capacity()).subspan(content->size())));
    return content;
}

void Load::readBlock(const std::shared_ptr<const Bytes>& container, const MapBlock& block) {
    // A fresh reader for each block, placed by the table's offset, so no block depends on where
    // the one before it ended.
    ByteReader in(*container, std::endian::little);
    in.seek(block.offset);
    switch (block.type) {
        case MapBlockType::TYPE_GEOMETRY:
            MapData::instance().readInPlace(in, container);
            break;
        case MapBlockType::TYPE_OBJECTS:
            EntityManager::instance().read(in);
            break;
        case MapBlockType::TYPE_TRACKS:
            TrackManager::instance().read(in);
            break;
        case MapBlockType::TYPE_SPRITES:
            SpriteManager::instance().read(in);
            break;
        case MapBlockType::TYPE_CHUNKS:
            ChunkManager::instance().read(in);
            break;
    }
}

void Load::setUp() {
    XEventDispatcher::setUp();
    try {
        // The view is dropped here, as its bytes may be gone after `make`.
        mByteArray = inflate(std::exchange(mFile, {}));
        mTable = readMapTable(*mByteArray);
    } catch (const FormatError& error) {
        mError = error.what();
    }
    // Also reached after an error: the table is then empty and the first update queues the
    // disposal, which leaves the owner time to listen for it.
    ClockManager::instance().addClockObject(this);
}

void Load::update() {
    // With five good entries, calls one to five read a block each and the sixth ends the work.
    if (mTableIdx == mTable.size() || !mError.empty()) {
        ClockManager::instance().removeClockObject(this);
        DisposeManager::instance().add(this);
        return;
    }
    try {
        readBlock(mByteArray, mTable[mTableIdx++]);
    } catch (const FormatError& error) {
        mError = error.what();
    }
}

} // namespace quellan
