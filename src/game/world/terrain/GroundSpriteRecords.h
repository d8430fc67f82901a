#pragma once

#include <cstdint>
#include <vector>

#include "system/utils/IReadWrite.h"

namespace quellan {

/// A ground sprite as the map file holds it.
struct GroundSpriteRecord {
    std::int8_t type = 0;
    float x = 0;
    float z = 0;
    /// The lift above the terrain.
    float yOffset = 0;
    float halfWidth = 1;
    float halfHeight = 1;
    /// In degrees.
    float rotation = 0;

    bool operator==(const GroundSpriteRecord&) const = default;
};

/// The sprites block of the map file as plain data, so that the baker can write it without making sprites.
struct GroundSpriteRecords : IReadWrite {
    std::vector<GroundSpriteRecord> sprites;

    /// Lets only finite numbers through, and no place or size beyond the width of the map.
    void read(ByteReader& in) override;
    void write(ByteWriter& out) const override;
};

} // namespace quellan
