#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "platform/gpu/GpuTypes.h"

namespace quellan::platform {

/// Decodes a DXT1 or DXT5 picture to BGRA. `blocks` holds `pictureBytes(format, width, height)` bytes.
std::vector<std::uint8_t> decodeDxt(TextureFormat format, int width, int height, std::span<const std::uint8_t> blocks);

} // namespace quellan::platform
