#pragma once

#include "system/math/Float3.h"

namespace quellan {

/// A vertex of the height field, as the map file and the terrain's vertex pool hold it. The default is flat, white
/// ground in full light.
struct TerrainVertex {
    /// In floats.
    static constexpr int POS_OFFSET = 0;
    static constexpr int NORMAL_OFFSET = 3;
    static constexpr int TANGENT_OFFSET = 6;
    static constexpr int COLOR_OFFSET = 9;
    static constexpr int SHADOW_OFFSET = 13;
    static constexpr int STRIDE = 14;

    /// x and z are the vertex's grid coordinates.
    Float3 position;
    Float3 normal{0, 1, 0};
    Float3 tangent{1, 0, 0};
    /// Tints the ground.
    float red = 1;
    float green = 1;
    float blue = 1;
    /// The weight of the ground texture against the rock texture.
    float alpha = 1;
    /// A factor on the tint.
    float shadow = 1;
};
static_assert(sizeof(TerrainVertex) == TerrainVertex::STRIDE * sizeof(float));

} // namespace quellan
