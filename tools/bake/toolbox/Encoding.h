#pragma once

// Images as the files that the client loads.

#include <array>

#include "bake/toolbox/Image.h"
#include "platform/gpu/GpuTypes.h"
#include "support/Bytes.h"

namespace quellan::bake {

using platform::TextureFormat;

struct TextureOptions {
    TextureFormat format = TextureFormat::DXT5;
    Alpha alpha = Alpha::Opacity;
    /// At most this many mip levels; the default takes them all.
    int maxLevels = 16;
};

/// An ".atf" file. The image's sides must be powers of two.
Bytes encodeTexture(const Image& image, const TextureOptions& options = {});
/// An ".atf" cube map of six square faces: +X, -X, +Y, -Y, +Z, -Z.
Bytes encodeCubeTexture(const std::array<Image, 6>& faces, const TextureOptions& options = {});

Bytes encodePng(const Image& image);
Bytes encodeJpeg(const Image& image);

} // namespace quellan::bake
