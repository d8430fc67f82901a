/*
 * Loads in two stages: an inner loader caches the raw file under its path, then the cube is built
 * from those bytes and cached under the texture key.
 */
#include "system/load/CubeTextureLoader.h"

#include <string>

#include "system/gfx/texture/TextureCube.h"
#include "system/load/GFXLoader.h"
#include "system/load/LoadingManager.h"

namespace quellan {

std::string CubeTextureLoader::getFile() const {
    return LoadingManager::textureKey(getFilePath());
}

void CubeTextureLoader::acquire() {
    const auto fileLoader = registerObject(make<GFXLoader>(getFilePath()));
    registerXEventListener(fileLoader, FINISHED_EVENT, &CubeTextureLoader::onFileLoaded);
    fileLoader->startTask();
}

void CubeTextureLoader::onFileLoaded() {
    const auto bytes = LoadingManager::instance().getByteArray(getFilePath());
    // There are no bytes when the inner loader failed, since it finishes in that case too.
    if (!bytes) {
        failQuietly();
        return;
    }
    // A given cube is filled in place, so whoever already holds it sees the result.
    const Ref<TextureCube> cube = mCube ? mCube : make<TextureCube>();
    cube->setFileName(getFilePath());
    cube->loadFromBytes(*bytes);
    if (cube->failed()) {
        failQuietly();
    } else {
        applyData(Ref<BaseObject>(cube));
    }
}

} // namespace quellan
