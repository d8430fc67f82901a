#include "system/gfx/mesh/MeshRenderer.h"

#include "system/gfx/Pass.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/gfx/mesh/MeshData.h"
#include "system/gfx/mesh/MeshPass.h"

namespace quellan {

void MeshRenderer::create() {
    constexpr const char* FRAGMENT_SHADER = "system/gfx/mesh/mesh.frag";
    const bool reflects = !RenderManager::instance().isConstrained();
    mProgram = Programs::get(MESH_VERTEX_SHADER,
                             reflects ? Shader(FRAGMENT_SHADER) : Shader(FRAGMENT_SHADER, {"NO_REFLECTION"}));
}

void MeshRenderer::renderMesh(Mesh3D& mesh, MeshData& meshData) {
    RenderManager& manager = RenderManager::instance();
    GpuContext& gpu = manager.gpuContext();
    gpu.setDepthTest(true, Compare::LESS_EQUAL);
    gpu.setCulling(mesh.ccw() ? Cull::BACK : Cull::FRONT);
    const bool fading = manager.getAlpha() < 1;
    gpu.setBlendFactors(fading ? Blend::SOURCE_ALPHA : Blend::ONE,
                        fading ? Blend::ONE_MINUS_SOURCE_ALPHA : Blend::ZERO);

    bindMesh(mesh, meshData);
    setMeshMaterial(mesh);
    setFragmentColor(3, ~mesh.extraColor() & 0xFFFFFF); // What the paint takes away from white.
    setFragmentColorAlpha(4, mesh.color(), manager.getAlpha());
    setFragmentConstantM3D(5, manager.colorMatrix());
    mProgram->apply(orDummy(mesh.texColor()), orDummy(mesh.texNormal()), orDummy(mesh.texMaterial()),
                    manager.isConstrained() ? nullptr : manager.texDefaultEnvMap());
    if (meshData.triangles() > 0) {
        meshData.indexBuffer()->drawTriangles(0, meshData.triangles());
    }
}

} // namespace quellan
