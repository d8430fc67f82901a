#pragma once

#include "system/basic/Ref.h"

namespace quellan {

class SpriteSheet;
class WorldSettings;

/// The pictures of an era's ground sprites and their normal maps. An atlas that is not in the asset cache is null.
struct GroundAtlases {
    Ref<SpriteSheet> colors;
    Ref<SpriteSheet> normals;

    static GroundAtlases of(const WorldSettings& look);
};

} // namespace quellan
