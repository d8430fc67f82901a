/*
 * Collects shadow patches and blends them over the ground by their alpha in one draw, which also
 * empties the collection. Where two half-opaque shadows overlap, a quarter of the ground's own
 * colour remains.
 */
#pragma once

#include "game/world/decals/DynamicDecalRenderer.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// The soft shadows under transporters and factories.
class DynamicShadowRenderer : public DynamicDecalRenderer, public Singleton<DynamicShadowRenderer> {
public:
    DynamicShadowRenderer() : DynamicDecalRenderer("compress/shadow_soft.atf") {}

    void dynamicShadow(double x, double z, double halfWidth, double halfHeight = 0, double rotation = 0) {
        addPatch(x, z, halfWidth, halfHeight, rotation);
    }

    void draw() override { drawPatches({1, 1, 1, 1}, Blend::SOURCE_ALPHA, Blend::ONE_MINUS_SOURCE_ALPHA); }
};

} // namespace quellan
