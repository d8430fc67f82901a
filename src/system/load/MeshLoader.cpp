/*
 * Turns compressed mesh bytes, fetched or built in, into mesh data and stores it under the mesh
 * key of the path.
 */
#include "system/load/MeshLoader.h"

#include <string>
#include <utility>

#include "system/gfx/mesh/MeshData.h"
#include "system/load/LoadingManager.h"

namespace quellan {

std::string MeshLoader::getFile() const {
    return LoadingManager::meshKey(getFilePath());
}

void MeshLoader::setUp() {
    BaseLoader::setUp();
    // Built-in bytes are converted only while the key is unavailable, so a mesh that is cached or
    // being loaded is not replaced.
    if (!mBuiltIn.empty() && LoadingManager::instance().getDataState(getFile()) == DataState::Unavailable) {
        convert(std::exchange(mBuiltIn, {}));
    }
}

void MeshLoader::convert(ByteView file) {
    const auto mesh = make<MeshData>(getFilePath());
    // Filled before it is handed on, so the cache receives only a mesh that has been read.
    mesh->loadCompressed(file);
    applyData(Ref<BaseObject>(mesh));
}

} // namespace quellan
