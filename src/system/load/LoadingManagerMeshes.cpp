// The cache's meshes, which load themselves.
#include "system/gfx/mesh/MeshData.h"
#include "system/load/LoadingManager.h"

namespace quellan {

Ref<MeshData> LoadingManager::getMeshData(std::string_view path, bool merge) {
    Ref<MeshData> mesh = as<MeshData>(getObject(meshKey(path)));
    if (!mesh) {
        // Cached before it loads, so that a mesh that names itself as an attachment finds itself.
        mesh = make<MeshData>(std::string(path), merge);
        addData(meshKey(path), Ref<BaseObject>(mesh));
        mesh->loadFromFile(std::string(path));
    }
    return mesh;
}

} // namespace quellan
