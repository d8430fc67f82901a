/*
 * Holds the shader constants, decal state and pool buffers that the ground's passes share.
 */
#include "game/world/ground/GroundPass.h"

#include "game/world/WorldScene.h"

namespace quellan {

void setGroundConstants() {
    setVertexConstantM3D(0, RenderManager::instance().viewProjectionMatrix());
    // The matrix fills constants 0 to 3, so the light goes to 4 and a pass's own values start at
    // 5.
    setVertexConstantV3D(4, WorldScene::get().light());
}

DecalState::DecalState(Compare depth, Blend source, Blend destination) {
    GpuContext& gpu = RenderManager::instance().gpuContext();
    gpu.setDepthTest(false, depth);
    gpu.setCulling(Cull::BACK);
    gpu.setBlendFactors(source, destination);
    gpu.setColorMask(true, true, true, false);
}

DecalState::~DecalState() {
    // Culling and blend factors are not put back, so whoever draws next sets its own.
    GpuContext& gpu = RenderManager::instance().gpuContext();
    gpu.setColorMask(true, true, true, true);
    gpu.setDepthTest(true, Compare::LESS_EQUAL);
}

Ref<VertexBuffer> makeVertexPool(int triangles, int stride) {
    // Allows three vertices of its own for each triangle, so sharing none still fits.
    return make<VertexBuffer>(3 * triangles, stride, BufferUsage::DYNAMIC);
}

Ref<IndexBuffer> makeIndexPool(int triangles) {
    return make<IndexBuffer>(3 * triangles, BufferUsage::DYNAMIC);
}

int pooledTriangles(IndexBuffer& pool) {
    return pool.cluster().getEnd() / 3;
}

} // namespace quellan
