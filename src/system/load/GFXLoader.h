#pragma once

#include "system/load/BaseLoader.h"

namespace quellan {

/// Caches a graphics file: texture and atlas files as bytes (`LoadingManager::getByteArray`), any other as the decoded
/// picture (`getPicture`).
class GFXLoader : public BaseLoader {
public:
    using BaseLoader::BaseLoader;

protected:
    void processData(Bytes bytes) override;
};

} // namespace quellan
