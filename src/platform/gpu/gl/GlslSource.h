#pragma once

#include <compare>
#include <string>
#include <string_view>
#include <vector>

#include "platform/gpu/GpuTypes.h"

namespace quellan::platform {

/// How a texture is filtered and wrapped.
struct SamplerState {
    /// FAST is LINEAR, but NEAREST on a software renderer.
    enum class Mip { NONE, NEAREST, LINEAR, FAST };

    bool linear = true;
    Mip mip = Mip::NONE;
    bool repeat = false;
    int anisotropy = 1;

    auto operator<=>(const SamplerState&) const = default;
};

/// From `layout(register = 4) uniform mat4 world;`.
struct RegisterUniform {
    enum class Type { FLOAT, VEC2, VEC3, VEC4, MAT4 };

    std::string name;
    Type type = Type::VEC4;
    ShaderKind kind = ShaderKind::VERTEX;
    int firstRegister = 0;
    int registers = 1;
};

/// From `layout(slot = 0) uniform sampler<2d,linear,clamp> colorMap;`.
struct SamplerUniform {
    std::string name;
    int slot = 0;
    bool cube = false;
    SamplerState state;
};

/// A shader of the engine's dialect, turned into plain GLSL ES 3.00 and the bindings that it declared.
struct GlslSource {
    std::string text;
    std::vector<RegisterUniform> constants;
    std::vector<SamplerUniform> samplers;
};

/// Line numbers stay as they are. Throws GpuError for a faulty declaration.
GlslSource translateToGlsl(ShaderKind kind, std::string_view source);

} // namespace quellan::platform
