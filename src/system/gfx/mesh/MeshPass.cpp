#include "system/gfx/mesh/MeshPass.h"

#include "system/gfx/Pass.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/gfx/mesh/MeshData.h"

namespace quellan {

void bindMesh(Mesh3D& mesh, MeshData& meshData) {
    RenderManager& manager = RenderManager::instance();
    meshData.vertexBuffer()->bindStreams({3, 2, 3, 3});
    setVertexConstantM3D(0, manager.viewProjectionMatrix());
    setVertexConstantM3D(4, manager.translationMatrix());
    setVertexConstants(8, mesh.localScale());
    setVertexConstantV3D(10, manager.cameraPos());
    setVertexConstantM3D(16, mesh.texColorMatrix());
    setVertexConstantM3D(20, mesh.texNormalMatrix());
    setVertexConstantM3D(24, mesh.texMaterialMatrix());
    setFragmentConstantV3D(0, manager.directionalLight());
}

void setMeshMaterial(Mesh3D& mesh) {
    setFragmentConstants(1, mesh.ambient(), mesh.diffuse(), mesh.specular(), mesh.shininess());
}

BaseTexture* orDummy(BaseTexture* map) {
    return map != nullptr ? map : BaseTexture::dummy();
}

} // namespace quellan
