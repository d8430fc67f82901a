#pragma once

#include <string>
#include <string_view>

#include "system/load/BaseLoader.h"

namespace quellan {

/// Caches the mesh data of a file, for `LoadingManager::getMeshData`. Given the file's bytes, it does so as soon as it
/// is made, and fetches nothing.
class MeshLoader : public BaseLoader {
public:
    explicit MeshLoader(std::string_view file, ByteView builtIn = {}) : BaseLoader(file), mBuiltIn(builtIn) {}

    std::string getFile() const override;

protected:
    void setUp() override;
    void processData(Bytes bytes) override { convert(bytes); }

private:
    void convert(ByteView file);

    ByteView mBuiltIn;
};

} // namespace quellan
