/*
 * Builds a map file from the live singletons and the given sprites, and a JSON summary of
 * locations and tracks. createContainer writes a header with an empty table, then createBlock
 * fills in one entry at a time and appends the block it points to; save compresses the result and
 * writes it to disk.
 */
#include "game/world/terrain/Save.h"

#include <bit>
#include <cstddef>
#include <cstdint>

#include "game/world/data/TrackManager.h"
#include "game/world/entities/EntityManager.h"
#include "game/world/entities/Location.h"
#include "game/world/terrain/ChunkManager.h"
#include "game/world/terrain/MapData.h"
#include "game/world/terrain/MapFile.h"
#include "platform/Files.h"
#include "support/Compression.h"

namespace quellan::Save {
namespace {

constexpr std::int32_t VERSION = 1;
// The header is the version at 0, the table's offset at 4 and the count at 8; the entries follow,
// each a type and an offset of 4 bytes.
constexpr std::size_t NUM_TABLES_OFFSET = 8;
constexpr std::size_t TABLES_OFFSET = 12;
constexpr std::size_t TABLE_STRIDE = 8;
// Twelve entries of 8 bytes put the first block at 12 + 96 = 108.
constexpr std::size_t RESERVED_ENTRIES = 12;
constexpr int MAP_ID = 103;

/// Blocks are created in the order of their types, which also is their order in the table.
void createBlock(ByteWriter& out, MapBlockType type, const IReadWrite& owner) {
    const auto number = static_cast<std::int32_t>(type);
    // For tracks, type 3, the entry is at 12 + 2 * 8 = 28 and its offset field at 32.
    const std::size_t entry = TABLES_OFFSET + (number - 1) * TABLE_STRIDE;
    // The type doubles as the count so far, which holds only while blocks come in order and
    // without gaps.
    out.overwrite<std::int32_t>(NUM_TABLES_OFFSET, number);
    out.overwrite<std::int32_t>(entry, number);
    // Must precede the owner's write, as the current size is where its block will begin.
    out.overwrite<std::int32_t>(entry + sizeof(std::int32_t), static_cast<std::int32_t>(out.size()));
    owner.write(out);
}

} // namespace

Bytes createContainer(const IReadWrite& sprites) {
    ByteWriter out(std::endian::little);
    out.write<std::int32_t>(VERSION);
    out.write<std::int32_t>(NUM_TABLES_OFFSET);
    out.write<std::int32_t>(0);
    out.writeBytes(Bytes(RESERVED_ENTRIES * TABLE_STRIDE));

    createBlock(out, MapBlockType::TYPE_GEOMETRY, MapData::instance());
    createBlock(out, MapBlockType::TYPE_OBJECTS, EntityManager::instance());
    createBlock(out, MapBlockType::TYPE_TRACKS, TrackManager::instance());
    createBlock(out, MapBlockType::TYPE_SPRITES, sprites);
    createBlock(out, MapBlockType::TYPE_CHUNKS, ChunkManager::instance());
    return out.take();
}

bool save(const std::string& path, const IReadWrite& sprites, int level) {
    return platform::writeFile(path, compress(createContainer(sprites), level));
}

Value createMapJSON() {
    Value objects = Value::array();
    for (WorldEntity* entity : EntityManager::instance().entities()) {
        if (const auto* location = as<Location>(entity)) {
            objects.push(location->createObject());
        }
    }
    Value connections = Value::array();
    for (const auto& [key, track] : TrackManager::instance().tracks()) {
        // One track with a missing end abandons the whole export.
        if (!Location::find(track->origin()) || !Location::find(track->destination())) {
            throw FormatError("Track without location");
        }
        connections.push(track->createObject());
    }
    return {{"id", MAP_ID}, {"objects", objects}, {"connections", connections}};
}

} // namespace quellan::Save
