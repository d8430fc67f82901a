#pragma once

#include "system/load/BaseLoader.h"

namespace quellan {

/// Caches a file's bytes as they are, for `LoadingManager::getByteArray`.
class ByteArrayLoader : public BaseLoader {
public:
    using BaseLoader::BaseLoader;
};

} // namespace quellan
