/*
 * Converts the sprites block between bytes and plain records: a 32-bit count, then the records one
 * after another. Reading and writing take the five bounded floats from one list of members, so
 * both follow the same order.
 */
#include "game/world/terrain/GroundSpriteRecords.h"

#include <array>
#include <cmath>
#include <cstddef>
#include <cstdint>

#include "game/world/terrain/HeightField.h"

namespace quellan {
namespace {

using Record = GroundSpriteRecord;

constexpr std::array LENGTHS{&Record::x, &Record::z, &Record::yOffset, &Record::halfWidth, &Record::halfHeight};
// One byte of type, five floats of four bytes and the rotation: 1 + 5 * 4 + 4 = 25.
constexpr std::size_t RECORD_SIZE = 25;

Record readRecord(ByteReader& in) {
    Record sprite{.type = in.read<std::int8_t>()};
    for (const auto length : LENGTHS) {
        sprite.*length = in.read<float>();
        // Negated so that NaN, which fails every such comparison, is refused like a length above
        // 1024.
        if (!(std::abs(sprite.*length) <= HeightField::NUM_TILES)) {
            throw FormatError("a ground sprite lies far off the map");
        }
    }
    sprite.rotation = in.read<float>();
    if (!std::isfinite(sprite.rotation)) {
        throw FormatError("the rotation of a ground sprite is no number");
    }
    return sprite;
}

} // namespace

void GroundSpriteRecords::read(ByteReader& in) {
    sprites.resize(in.checkCount(in.read<std::int32_t>(), RECORD_SIZE));
    for (Record& sprite : sprites) {
        sprite = readRecord(in);
    }
}

void GroundSpriteRecords::write(ByteWriter& out) const {
    out.write<std::int32_t>(static_cast<std::int32_t>(sprites.size()));
    for (const Record& sprite : sprites) {
        out.write<std::int8_t>(sprite.type);
        for (const auto length : LENGTHS) {
            out.write<float>(sprite.*length);
        }
        out.write<float>(sprite.rotation);
    }
}

} // namespace quellan
