#pragma once

#include "system/load/BaseLoader.h"

namespace quellan {

/// Waits until the cache's texture of a file is ready. The texture fetches the file itself.
class TextureLoader : public BaseLoader {
public:
    using BaseLoader::BaseLoader;

    void startTask() override;
};

} // namespace quellan
