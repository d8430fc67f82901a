#pragma once

#include "system/gfx/shader/ShaderConstants.h"

namespace quellan {

/// The scene's ambient and diffuse light, as bumps.glsl takes it.
struct GroundMaterial {
    double ambient = 0;
    double diffuse = 0;

    static GroundMaterial fromGlobals();
    void apply() const { setFragmentConstants(0, ambient, diffuse); }
};

} // namespace quellan
