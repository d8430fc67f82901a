#pragma once

#include <string>

#include "game/world/ground/TerrainOverlay.h"

namespace quellan {

/// Vegetation: the same texture in several shells, each a little higher above the ground, which gives it depth.
class WoodRenderer : public TerrainOverlay {
public:
    using TerrainOverlay::TerrainOverlay;

protected:
    void create() override { setVertexShader("game/world/ground/wood.vert"); }
    std::string texturePath(const WorldSettings& look) const override;
    void drawLayers(TerrainRenderer& terrain) override;
};

} // namespace quellan
