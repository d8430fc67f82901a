/*
 * Collects beam patches and adds their light to the ground in one draw, which also empties the
 * collection. The blending is purely additive at half strength, so two beams that overlap fully
 * give the picture's whole brightness.
 */
#pragma once

#include "game/world/decals/DynamicDecalRenderer.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// The beams that headlights throw onto the ground.
class DynamicLightRenderer : public DynamicDecalRenderer, public Singleton<DynamicLightRenderer> {
public:
    DynamicLightRenderer() : DynamicDecalRenderer("compress/beam.atf") {}

    void dynamicLight(double x, double z, double halfWidth, double halfHeight = 0, double rotation = 0) {
        addPatch(x, z, halfWidth, halfHeight, rotation);
    }

    void draw() override { drawPatches({STRENGTH, STRENGTH, STRENGTH, STRENGTH}, Blend::ONE, Blend::ONE); }

private:
    static constexpr double STRENGTH = 0.5;
};

} // namespace quellan
