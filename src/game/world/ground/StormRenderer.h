#pragma once

#include <string>

#include "game/world/ground/TerrainOverlay.h"

namespace quellan {

/// The dust that blows over the ground in the stormy eras.
class StormRenderer : public TerrainOverlay {
public:
    using TerrainOverlay::TerrainOverlay;

protected:
    void create() override { setVertexShader("game/world/ground/storm.vert"); }
    std::string texturePath(const WorldSettings& look) const override;
    void drawLayers(TerrainRenderer& terrain) override;
};

} // namespace quellan
