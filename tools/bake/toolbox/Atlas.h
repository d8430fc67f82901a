#pragma once

#include <string>
#include <vector>

#include "bake/frame/Job.h"
#include "bake/toolbox/Encoding.h"
#include "system/gfx/texture/AtlasFile.h"

namespace quellan::bake {

struct Sprite {
    std::string name;
    Image image;
};

/// What becomes of the transparent margins of sprites.
enum class Margins {
    Keep,
    /// They look the same without them, unless they are nine-sliced or their texture is scaled.
    Trim,
};

/// Sprites packed onto the smallest page that holds them. Lists with the same sizes in the same order get the same
/// rectangles, which is how colour, normal and material atlases are made to match.
struct Atlas {
    static constexpr int MAX_SIDE = 4096;

    /// Each sprite's edge is repeated `border` times around it, and its cell starts at a multiple of `border`. The mip
    /// levels then stay clean down to a reduction by `border`. Throws when the sprites do not fit.
    static Atlas pack(const std::vector<Sprite>& sprites, int border, Margins margins = Margins::Keep);

    /// Writes `path` ("spritesheets/ui/library.atlas") and the ".atf" page beside it.
    void write(const Workbench& bench, const std::string& path, const TextureOptions& options) const;

    /// The size that the regions refer to; `page` may be replaced by a smaller copy of itself.
    AtlasFile file;
    Image page;
};

} // namespace quellan::bake
