#pragma once

#include <algorithm>
#include <utility>

#include "game/world/decals/SpriteInjection.h"

namespace quellan {

class BaseTexture;

/// A baked shadow on the ground, for the pool of `StaticShadowRenderer`. A negative half size mirrors it.
class StaticShadowSprite : public SpriteInjection {
public:
    /// It only keeps the region alive: the pass draws with the texture that holds it.
    StaticShadowSprite(double x, double z, double halfWidth, double halfHeight, Ref<BaseTexture> region,
                       double rotation = 0)
        : SpriteInjection(x, z, halfWidth, halfHeight, rotation), mRegion(std::move(region)) {}

protected:
    void initData() override {
        buildPicturePatch(std::max(halfWidth(), halfHeight()) * GroundGrid::turnedReach(rotation()));
    }

private:
    Ref<BaseTexture> mRegion;
};

} // namespace quellan
