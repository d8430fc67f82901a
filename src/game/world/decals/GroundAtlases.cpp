/*
 * Looks up an era's colour and normal atlases in the asset cache; both names end in the same
 * `prop()`, which keeps the pair matched.
 */
#include "game/world/decals/GroundAtlases.h"

#include <string>

#include "game/world/WorldSettings.h"
#include "system/load/LoadingManager.h"

namespace quellan {

GroundAtlases GroundAtlases::of(const WorldSettings& look) {
    const LoadingManager& assets = LoadingManager::instance();
    const std::string ending = std::string(look.prop()) + ".atlas";
    return {assets.getSpriteSheet("spritesheets/compress/groundsprites" + ending),
            assets.getSpriteSheet("spritesheets/normal/groundnormals" + ending)};
}

} // namespace quellan
