/*
 * Random helpers for scattering quads, and the shared draw call that sets depth, culling and
 * blending first.
 */
#include "game/effects/QuadBatch.h"

#include "system/utils/Utils.h"

namespace quellan {

Float2 randomMirror() {
    const auto sign = [] { return Utils::random() < 0.5 ? 1.0F : -1.0F; };
    return {sign(), sign()};
}

double randomCentred() {
    return Utils::random() - 0.5;
}

void drawQuads(IndexBuffer& indices, int quads, Compare depth, Blend destination) {
    RenderManager& manager = RenderManager::instance();
    GpuContext& gpu = manager.gpuContext();
    gpu.setDepthTest(false, depth);
    gpu.setCulling(Cull::NONE);
    gpu.setBlendFactors(Blend::SOURCE_ALPHA, destination);
    setVertexConstantM3D(0, manager.viewProjectionMatrix());
    indices.drawTriangles(0, 2 * quads);
    // Depth writing goes back on here, or whatever is drawn next would inherit the setting and
    // leave no depth.
    gpu.setDepthTest(true, Compare::LESS);
}

} // namespace quellan
