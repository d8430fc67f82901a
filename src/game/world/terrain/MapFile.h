#pragma once

// The container of the map file (docs/file-formats.md): a table of blocks, each of which has its owner.

#include <cstddef>
#include <cstdint>
#include <vector>

#include "support/Bytes.h"

namespace quellan {

struct V3D;

enum class MapBlockType : std::int32_t { TYPE_GEOMETRY = 1, TYPE_OBJECTS, TYPE_TRACKS, TYPE_SPRITES, TYPE_CHUNKS };

struct MapBlock {
    MapBlockType type;
    std::size_t offset;
};

/// The entries of an inflated map file, in their order. Throws `FormatError` when one points outside the file.
std::vector<MapBlock> readMapTable(ByteView container);

/// Three floats that name a place. Throws `FormatError` when it is no number or lies absurdly far off the map.
V3D readMapPosition(ByteReader& in);

} // namespace quellan
