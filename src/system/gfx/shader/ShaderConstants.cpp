#include "system/gfx/shader/ShaderConstants.h"

#include "platform/gpu/GpuContext.h"
#include "system/gfx/RenderManager.h"

namespace quellan {
namespace {

void setRegisters(ShaderKind kind, int index, std::span<const float> numbers) {
    RenderManager::instance().gpuContext().setConstants(kind, index, numbers);
}

void setRegister(ShaderKind kind, int index, const V3D& v) {
    const float numbers[] = {static_cast<float>(v.x), static_cast<float>(v.y), static_cast<float>(v.z),
                             static_cast<float>(v.w)};
    setRegisters(kind, index, numbers);
}

} // namespace

void setVertexConstants(int index, double x, double y, double z, double w) {
    setRegister(ShaderKind::VERTEX, index, {x, y, z, w});
}

void setFragmentConstants(int index, double x, double y, double z, double w) {
    setRegister(ShaderKind::FRAGMENT, index, {x, y, z, w});
}

void setVertexConstantsFromVector(int index, std::span<const float> numbers) {
    setRegisters(ShaderKind::VERTEX, index, numbers);
}

void setFragmentConstantsFromVector(int index, std::span<const float> numbers) {
    setRegisters(ShaderKind::FRAGMENT, index, numbers);
}

void setVertexConstantV3D(int index, const V3D& v, double w) {
    setVertexConstants(index, v.x, v.y, v.z, w);
}

void setFragmentConstantV3D(int index, const V3D& v, double w) {
    setFragmentConstants(index, v.x, v.y, v.z, w);
}

void setProgramConstantsFromM3D(ShaderKind kind, int index, const M3D& matrix) {
    setRegisters(kind, index, matrix.toFloats());
}

void setVertexConstantM3D(int index, const M3D& matrix) {
    setProgramConstantsFromM3D(ShaderKind::VERTEX, index, matrix);
}

void setFragmentConstantM3D(int index, const M3D& matrix) {
    setProgramConstantsFromM3D(ShaderKind::FRAGMENT, index, matrix);
}

void setVertexColor(int index, std::uint32_t color) {
    setRegister(ShaderKind::VERTEX, index, colorChannels(color));
}

void setFragmentColor(int index, std::uint32_t color) {
    setRegister(ShaderKind::FRAGMENT, index, colorChannels(color));
}

void setFragmentColorAlpha(int index, std::uint32_t color, double alpha) {
    const V3D channels = colorChannels(color);
    setFragmentConstantV3D(index, channels, channels.w * alpha);
}

} // namespace quellan
