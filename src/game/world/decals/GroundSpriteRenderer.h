#pragma once

#include "game/world/EraPass.h"
#include "game/world/decals/GroundAtlases.h"
#include "game/world/ground/GroundMaterial.h"

namespace quellan {

/// One layer of ground sprites: the pool of all `TerrainSprite`s of about the same lift, drawn in one call and lit
/// like the terrain.
class GroundSpriteRenderer : public EraPass {
public:
    static constexpr int TRIS = 20480;
    static constexpr int STRIDE = 16;

    SpriteSheet* getSpriteSheet() const { return mAtlases.colors; }

protected:
    void create() override;
    bool adoptLook(const WorldSettings& look) override;
    void drawActive() override;

private:
    GroundAtlases mAtlases;
    GroundMaterial mMaterial;
};

} // namespace quellan
