/*
 * Draws its pool of ribbons slightly above the ground in a fixed tint. It doesn't ask for the
 * terrain mode as `TrackRenderer` does, so the glow is also drawn without terrain.
 */
#pragma once

#include <cstdint>

#include "game/world/ground/RibbonRenderer.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// The glow above highlighted tracks, at every camera distance.
class TrackHighlightRenderer : public RibbonRenderer, public Singleton<TrackHighlightRenderer> {
public:
    void draw() override {
        setLiftAndTint(LIFT, TINT);
        drawRibbons(Blend::ONE);
    }

protected:
    void create() override { createPool("compress/3D_line_orange.atf"); }

private:
    static constexpr double LIFT = 0.1;
    static constexpr std::uint32_t TINT = 0xFF2020FF;
};

} // namespace quellan
