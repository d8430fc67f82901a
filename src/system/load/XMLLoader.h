#pragma once

#include "system/load/BaseLoader.h"

namespace quellan {

/// Caches the root element of an XML file, for `LoadingManager::getXML`.
class XMLLoader : public BaseLoader {
public:
    using BaseLoader::BaseLoader;

protected:
    void processData(Bytes bytes) override;
};

} // namespace quellan
