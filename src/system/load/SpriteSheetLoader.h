#pragma once

#include <string_view>

#include "system/load/BaseLoader.h"

namespace quellan {

/// Caches an atlas, for `LoadingManager::getSpriteSheet`. Its page loads when first drawn or, with `forceTextureLoad`,
/// before the loader finishes.
class SpriteSheetLoader : public BaseLoader {
public:
    explicit SpriteSheetLoader(std::string_view atlasFile, bool forceTextureLoad = false)
        : BaseLoader(atlasFile), mForceTextureLoad(forceTextureLoad) {}

protected:
    void processData(Bytes bytes) override;

private:
    bool mForceTextureLoad;
};

} // namespace quellan
