#pragma once

#include <algorithm>

#include "game/world/decals/SpriteInjection.h"

namespace quellan {

/// The marking on the ground under a colony, for the pool of `ColonyMarkerRenderer`.
class ColonyMarkerSprite : public SpriteInjection {
public:
    ColonyMarkerSprite(double x, double z, double halfSize) : SpriteInjection(x, z, halfSize, halfSize) {}

protected:
    void initData() override { buildPicturePatch(std::max(halfWidth(), halfHeight())); }
};

} // namespace quellan
