#pragma once

#include <array>
#include <cstdint>
#include <string_view>

#include "system/gfx/Gpu.h"

namespace quellan {

class BaseTexture;

/// The textures of one draw, by sampler slot, as far as they decide how a fragment shader is compiled.
struct ShaderParams {
    std::array<const BaseTexture*, platform::SAMPLER_SLOTS> textures{};

    /// The sampler flags of the slot's texture; nothing for an empty slot.
    std::string_view getTextureParam(int slot) const;
    /// The four format ids, a byte each, slot 0 lowest.
    std::uint32_t hash() const;
};

} // namespace quellan
