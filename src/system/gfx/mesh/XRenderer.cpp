#include "system/gfx/mesh/XRenderer.h"

#include "system/gfx/Pass.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/gfx/mesh/MeshData.h"
#include "system/gfx/mesh/MeshPass.h"

namespace quellan {

void XRenderer::create() {
    mProgram = Programs::get(MESH_VERTEX_SHADER, "system/gfx/mesh/tinted.frag");
}

void XRenderer::renderMesh(Mesh3D& mesh, MeshData& meshData) {
    GpuContext& gpu = gpuContext();
    gpu.setDepthTest(true, Compare::LESS_EQUAL);
    gpu.setCulling(Cull::NONE);
    gpu.setBlendFactors(Blend::SOURCE_ALPHA, Blend::ONE_MINUS_SOURCE_ALPHA);

    bindMesh(mesh, meshData);
    setMeshMaterial(mesh);
    mProgram->apply(orDummy(mesh.texColor()), orDummy(mesh.texNormal()), nullptr,
                    RenderManager::instance().texDefaultEnvMap());
    meshData.indexBuffer()->drawTriangles();
}

} // namespace quellan
