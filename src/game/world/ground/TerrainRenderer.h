#pragma once

#include <string_view>

#include "game/world/EraPass.h"
#include "game/world/ground/GroundMaterial.h"
#include "game/world/terrain/TerrainVertex.h"
#include "system/basic/Singleton.h"

namespace quellan {

class BaseTexture;

/// Draws the shown chunks in one call. Its vertex buffer is the pool in which each of them holds a block. It lays
/// down the depth for everything on the ground and, in the target's alpha, the weight with which water covers it.
class TerrainRenderer : public EraPass, public Singleton<TerrainRenderer> {
public:
    static constexpr int MAX_CHUNKS = 100;
    static constexpr int STRIDE = TerrainVertex::STRIDE;

    /// Feeds the attributes 0 to 4: position, normal, tangent, colour and shadow.
    void bindChunks();
    /// Draws the pool up to its last block, with the state and the program in force.
    void drawChunks();

protected:
    void create() override;
    bool adoptLook(const WorldSettings& look) override;
    void drawActive() override;

private:
    /// Goes on with the texture of the last era where this one's is missing.
    void adopt(Ref<BaseTexture>& texture, std::string_view path);

    Ref<BaseTexture> mGround;
    Ref<BaseTexture> mNormals;
    /// The constrained profile does without these two.
    Ref<BaseTexture> mRock;
    Ref<BaseTexture> mSand;
    bool mGroundOnly = false;
    double mNormalScale = 0;
    double mColorScale = 0;
    GroundMaterial mMaterial;
};

} // namespace quellan
