/*
 * Decodes the block table of an inflated map file and single positions, refusing values out of
 * range.
 */
#include "game/world/terrain/MapFile.h"

#include <bit>
#include <cstddef>
#include <cstdint>

#include "system/math/V3D.h"

namespace quellan {
namespace {

/// Each entry takes a frame to load, and the writer has room for twelve.
constexpr std::size_t MAX_ENTRIES = 256;
constexpr double MAX_DISTANCE = 4096;

} // namespace

std::vector<MapBlock> readMapTable(ByteView container) {
    ByteReader in(container, std::endian::little);
    in.read<std::int32_t>(); // Every version reads alike.
    // The second number is the table's own offset, so the table need not follow the header
    // directly.
    in.seek(in.read<std::uint32_t>());
    const std::size_t count = in.read<std::uint32_t>();
    if (count > MAX_ENTRIES) {
        throw FormatError("the block count is out of range");
    }

    std::vector<MapBlock> blocks(count);
    for (MapBlock& block : blocks) {
        block.type = MapBlockType{in.read<std::int32_t>()};
        block.offset = in.read<std::uint32_t>();
        // Only the start is checked, as entries carry no length; an unknown type passes too, and
        // Load skips it.
        if (block.offset > container.size()) {
            throw FormatError("a block lies outside the file");
        }
    }
    return blocks;
}

V3D readMapPosition(ByteReader& in) {
    const V3D position = V3D().read(in);
    // Negated so that NaN is refused as well.
    if (!(position.length() <= MAX_DISTANCE)) {
        throw FormatError("a position lies far off the map");
    }
    return position;
}

} // namespace quellan
