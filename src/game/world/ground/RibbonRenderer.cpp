/*
 * Owns the vertex and index pool for track ribbons and draws all of it in one call. A derived
 * class calls `createPool` first, and before each `drawRibbons` sets the constants from 5 on that
 * its program reads.
 */
#include "game/world/ground/RibbonRenderer.h"

#include <cstdint>
#include <string_view>

#include "game/world/ground/GroundPass.h"
#include "system/gfx/texture/Texture2D.h"

namespace quellan {

void RibbonRenderer::createPool(std::string_view texture) {
    mTex = loadTexture(texture);
    // 20480 triangles make 61440 vertices, which 16-bit indices can still address.
    mVertexBuffer = makeVertexPool(TRIS, STRIDE);
    mIndexBuffer = makeIndexPool(TRIS);
    mProgram = Programs::get("game/world/ground/ribbon.vert", "game/effects/tinted.frag");
}

void RibbonRenderer::setLiftAndTint(double lift, std::uint32_t tint) {
    setVertexConstants(5, lift);
    setVertexColor(6, tint);
}

void RibbonRenderer::drawRibbons(Blend destination, BaseTexture* secondTexture) {
    const int triangles = pooledTriangles(*mIndexBuffer);
    if (triangles == 0) {
        return;
    }
    // Lives until after the draw call, and then restores depth writing and the colour mask.
    const DecalState state(Compare::LESS_EQUAL, Blend::SOURCE_ALPHA, destination);
    mVertexBuffer->bindStreams({3, 3, 2});
    setGroundConstants();
    mProgram->apply(mTex, secondTexture);
    mIndexBuffer->drawTriangles(0, triangles);
}

} // namespace quellan
