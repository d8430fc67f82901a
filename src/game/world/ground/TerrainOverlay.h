#pragma once

#include <string>

#include "game/world/EraPass.h"

namespace quellan {

class BaseTexture;
class TerrainRenderer;

/// A pass that lays a translucent texture over the ground by drawing the terrain's buffers again. Once the terrain
/// pass is gone it draws nothing.
class TerrainOverlay : public EraPass {
public:
    explicit TerrainOverlay(Weak<TerrainRenderer> terrain) : mTerrainRenderer(terrain) {}

protected:
    /// The vertex shader hands `uv` and `tint` on.
    void setVertexShader(const char* path);
    /// The texture to lay over the ground now, or empty for none.
    virtual std::string texturePath(const WorldSettings& look) const = 0;
    /// Writes the pass's own constants and calls `drawChunks`, once for each layer.
    virtual void drawLayers(TerrainRenderer& terrain) = 0;

private:
    bool adoptLook(const WorldSettings& look) override;
    void drawActive() override;

    Weak<TerrainRenderer> mTerrainRenderer;
    Ref<BaseTexture> mTex;
};

} // namespace quellan
