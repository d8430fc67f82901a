#pragma once

#include <cstdint>
#include <vector>

#include "game/world/data/TrackCurve.h"
#include "system/math/Float3.h"

namespace quellan {

class HeightField;

struct RibbonVertex {
    static constexpr int STRIDE = 8;

    Float3 position;
    Float3 normal;
    /// Across the ribbon: 0.5 on the centre line.
    float u = 0;
    /// Along the ribbon: 1 for every three world units.
    float v = 0;

    bool operator==(const RibbonVertex&) const = default;
};
static_assert(sizeof(RibbonVertex) == RibbonVertex::STRIDE * sizeof(float));

/// The mesh of a track. It is made of the height field's own vertices and so lies exactly on the ground.
struct TrackRibbon {
    std::vector<RibbonVertex> vertices;
    std::vector<std::uint16_t> indices;

    /// Takes the vertices under the curve, as far as they lie within the bounds and on the map.
    static TrackRibbon build(const TrackCurve& curve, const GroundBounds& bounds, const HeightField& ground);

    /// The end of a track's record in the map file. Both throw `FormatError`.
    static TrackRibbon read(ByteReader& in);
    void write(ByteWriter& out) const;

    int triangles() const { return static_cast<int>(indices.size() / 3); }

    bool operator==(const TrackRibbon&) const = default;
};

} // namespace quellan
