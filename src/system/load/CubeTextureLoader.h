#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "system/load/BaseLoader.h"

namespace quellan {

class TextureCube;

/// Caches a cube texture, for `LoadingManager::getTextureCube`. It fills the cube that it is given, or a new one.
class CubeTextureLoader : public BaseLoader {
public:
    explicit CubeTextureLoader(std::string_view file, Ref<TextureCube> cube = nullptr)
        : BaseLoader(file), mCube(std::move(cube)) {}

    std::string getFile() const override;

protected:
    void acquire() override;

private:
    void onFileLoaded();

    Ref<TextureCube> mCube;
};

} // namespace quellan
