#pragma once

// The GPU's vocabulary under the short names that passes use.

#include "platform/gpu/GpuTypes.h"

namespace quellan {

namespace platform {
class GpuBuffer;
class GpuContext;
class GpuProgram;
class GpuTexture;
} // namespace platform

using platform::Blend;
using platform::BufferUsage;
using platform::Compare;
using platform::Cull;
using platform::GpuContext;
using platform::ShaderKind;
using platform::TextureFormat;

} // namespace quellan
