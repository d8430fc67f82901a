#pragma once

#include <vector>

#include "game/world/EraPass.h"
#include "game/world/WorldSettings.h"

namespace quellan {

class SpriteSheet;
class SubTexture2D;

/// Flat clouds that drift over the map, around the point that the camera looks at. They fade with the terrain.
class CloudParticleRenderer : public EraPass {
public:
    /// An era that asks for more gets this many.
    static constexpr int MAX_PARTICLES = 256;

protected:
    void create() override;
    bool adoptLook(const WorldSettings& look) override;
    void drawActive() override;

private:
    void onTexReady() { mNumParticles = 0; }
    /// Scatters new clouds, from the lowest to the highest.
    void createVertexBuffer(int count);
    void writeCloud(int index, const std::vector<const SubTexture2D*>& pictures);

    Ref<SpriteSheet> mSpriteSheet;
    CloudData mClouds{};
    int mNumParticles = 0;
};

} // namespace quellan
