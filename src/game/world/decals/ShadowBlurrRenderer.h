#pragma once

#include <utility>

#include "game/effects/post/FilterRenderer.h"

namespace quellan {

/// Smears a shadow mask towards the top of the texture, which is away from the light.
class ShadowBlurrRenderer : public FilterRenderer {
public:
    ShadowBlurrRenderer(double factor, Ref<RenderTexture> target)
        : FilterRenderer("game/world/decals/shadowBlur.frag", std::move(target)), mFactor(factor) {}

protected:
    void setConstants() override { setFragmentConstants(0, mFactor * TEXELS_PER_STEP / result()->width()); }

private:
    static constexpr double TEXELS_PER_STEP = 3;

    double mFactor;
};

} // namespace quellan
