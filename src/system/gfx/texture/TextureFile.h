#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "platform/gpu/GpuTypes.h"

namespace quellan {

/// The contents of an ".atf" texture file (docs/file-formats.md). It only points at the pixel data.
struct TextureFile {
    platform::TextureFormat format = platform::TextureFormat::BGRA;
    bool cube = false;
    /// Powers of two.
    int width = 1;
    int height = 1;
    int levels = 1;
    /// Face by face (+X -X +Y -Y +Z -Z for a cube), each from its largest level down, top row first.
    std::span<const std::uint8_t> data;

    /// One mip level of one face.
    std::span<const std::uint8_t> level(int face, int level) const;
};

/// Whether the bytes begin like a texture file.
bool isAtfData(std::span<const std::uint8_t> bytes);

/// Reads the file as a cube or as a flat texture, whatever its own flag says. The result points into `bytes`.
/// Throws FormatError when the header is impossible or the data too short for it.
TextureFile readTextureFile(std::span<const std::uint8_t> bytes, bool asCube = false);

/// The pixels' opacities in the order of `data`, if the file is uncompressed and all white. Otherwise nothing.
std::vector<std::uint8_t> opacityOfWhite(const TextureFile& file);

/// Throws FormatError when the size is impossible or the data does not match it.
std::vector<std::uint8_t> writeTextureFile(const TextureFile& file);

} // namespace quellan
