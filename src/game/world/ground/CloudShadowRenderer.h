#pragma once

#include <string>

#include "game/world/ground/TerrainOverlay.h"

namespace quellan {

/// The drifting shadows of the clouds, in the eras that have them.
class CloudShadowRenderer : public TerrainOverlay {
public:
    using TerrainOverlay::TerrainOverlay;

protected:
    void create() override { setVertexShader("game/world/ground/cloudShadow.vert"); }
    std::string texturePath(const WorldSettings& look) const override;
    void drawLayers(TerrainRenderer& terrain) override;
};

} // namespace quellan
