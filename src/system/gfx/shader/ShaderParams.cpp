#include "system/gfx/shader/ShaderParams.h"

#include <cstdint>

#include "system/gfx/texture/BaseTexture.h"

namespace quellan {

std::string_view ShaderParams::getTextureParam(int slot) const {
    return textures[slot] != nullptr ? textures[slot]->samplerFlags() : std::string_view();
}

std::uint32_t ShaderParams::hash() const {
    std::uint32_t hash = 0;
    for (int slot = 0; slot < platform::SAMPLER_SLOTS; ++slot) {
        if (textures[slot] != nullptr) {
            hash += static_cast<std::uint32_t>(textures[slot]->formatId()) << (8 * slot);
        }
    }
    return hash;
}

} // namespace quellan
