#pragma once

#include <cstdint>
#include <optional>

#include "system/gfx/Renderer.h"
#include "system/math/Base3D.h"

namespace quellan {

class BaseTexture;

/// The hot air above a smoke stack. It has no colour: it draws into the distortion target of the post-processing
/// chain, and shows only while that runs.
class SmokeParticleRenderer : public Renderer {
public:
    /// A frame of its own, which acts after the world matrix.
    const std::optional<Base3D>& base() const { return mBase; }
    void setBase(const std::optional<Base3D>& base) { mBase = base; }
    /// A multiplier, 0xAARRGGBB.
    std::uint32_t color() const { return mColor; }
    void setColor(std::uint32_t color) { mColor = color; }

    /// At the world matrix in force.
    void draw() override;

protected:
    void create() override;

private:
    Ref<BaseTexture> mTex;
    std::optional<Base3D> mBase;
    std::uint32_t mColor = 0xFFFFFFFF;
};

} // namespace quellan
