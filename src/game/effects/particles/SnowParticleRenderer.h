#pragma once

#include "game/world/EraPass.h"

namespace quellan {

class BaseTexture;

/// Swaying, spinning snowflakes in a box that travels with the camera, while the player wears the season's item.
class SnowParticleRenderer : public EraPass {
public:
    static constexpr int SNOW_ITEM = 1900;

protected:
    void create() override;
    bool adoptLook(const WorldSettings& look) override;
    void drawActive() override;

private:
    Ref<BaseTexture> mTex;
};

} // namespace quellan
