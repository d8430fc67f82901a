/*
 * Draws a mesh blended over what is already in the picture, with a fixed material and the default
 * environment map.
 */
#include "system/gfx/mesh/GlassRenderer.h"

#include "system/gfx/Pass.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/gfx/mesh/MeshData.h"
#include "system/gfx/mesh/MeshPass.h"

namespace quellan {
namespace {

/// Ambient, diffuse, specular and shininess.
constexpr float GLASS_MATERIAL[] = {1.2F, 1, 1, 16};

} // namespace

void GlassRenderer::create() {
    mProgram = Programs::get(MESH_VERTEX_SHADER, "system/gfx/mesh/glass.frag");
}

void GlassRenderer::renderMesh(Mesh3D& mesh, MeshData& meshData) {
    GpuContext& gpu = gpuContext();
    gpu.setDepthTest(false, Compare::LESS_EQUAL);
    gpu.setCulling(Cull::NONE);
    // At a source alpha of 0.25, the result is a quarter glass and three quarters of what was
    // there.
    gpu.setBlendFactors(Blend::SOURCE_ALPHA, Blend::ONE_MINUS_SOURCE_ALPHA);

    bindMesh(mesh, meshData);
    setFragmentConstantsFromVector(1, GLASS_MATERIAL);
    setFragmentConstants(2, alpha());
    mProgram->apply(orDummy(mesh.texColor()), orDummy(mesh.texNormal()), nullptr,
                    RenderManager::instance().texDefaultEnvMap());
    meshData.indexBuffer()->drawTriangles();
    // Puts back the depth setting changed above, for whatever is drawn next.
    gpu.setDepthTest(true, Compare::LESS_EQUAL);
}

} // namespace quellan
