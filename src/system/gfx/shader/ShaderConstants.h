#pragma once

// Writing the constant registers of the render manager's context. A shader binds a uniform to them with
// `layout(register = n)`. They keep their values from draw to draw, whatever the program.

#include <cstdint>
#include <span>

#include "platform/gpu/GpuTypes.h"
#include "system/math/M3D.h"

namespace quellan {

void setVertexConstants(int index, double x, double y = 0, double z = 0, double w = 0);
void setFragmentConstants(int index, double x, double y = 0, double z = 0, double w = 0);

/// One register for each four numbers.
void setVertexConstantsFromVector(int index, std::span<const float> numbers);
void setFragmentConstantsFromVector(int index, std::span<const float> numbers);

void setVertexConstantV3D(int index, const V3D& v, double w = 0);
void setFragmentConstantV3D(int index, const V3D& v, double w = 0);

/// Four registers, a column in each: in the shader, `position * matrix` is what it is here.
void setProgramConstantsFromM3D(platform::ShaderKind kind, int index, const M3D& matrix);
void setVertexConstantM3D(int index, const M3D& matrix);
void setFragmentConstantM3D(int index, const M3D& matrix);

/// 0xAARRGGBB as red, green, blue and alpha from 0 to 1.
void setVertexColor(int index, std::uint32_t color);
void setFragmentColor(int index, std::uint32_t color);
void setFragmentColorAlpha(int index, std::uint32_t color, double alpha);

/// 0xAARRGGBB as (red, green, blue, alpha) from 0 to 1.
constexpr V3D colorChannels(std::uint32_t color) {
    constexpr double INV_COLOR_FACTOR = 1.0 / 255;
    const auto channel = [color](int shift) { return (color >> shift & 0xFF) * INV_COLOR_FACTOR; };
    return {channel(16), channel(8), channel(0), channel(24)};
}

} // namespace quellan
