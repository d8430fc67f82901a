#pragma once

#include "system/math/V3D.h"

namespace quellan {

/// A vector as vertex records hold it, in files and on the GPU. Arithmetic is done on `V3D`.
struct Float3 {
    float x = 0;
    float y = 0;
    float z = 0;

    static constexpr Float3 from(const V3D& v) {
        return {static_cast<float>(v.x), static_cast<float>(v.y), static_cast<float>(v.z)};
    }
    constexpr V3D toV3D() const { return {x, y, z}; }

    bool operator==(const Float3&) const = default;
};

} // namespace quellan
