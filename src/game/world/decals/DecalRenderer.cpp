/*
 * Sets up the pools, the program and the optional picture of the decal passes, and draws the
 * triangles they hold. Without a picture nothing is drawn until a subclass sets `mTex`.
 */
#include "game/world/decals/DecalRenderer.h"

#include "game/world/ground/GroundPass.h"
#include "system/gfx/texture/Texture2D.h"

namespace quellan {

void DecalRenderer::create() {
    mVertexBuffer = makeVertexPool(TRIS, STRIDE);
    mIndexBuffer = makeIndexPool(TRIS);
    mProgram = Programs::get("game/world/decals/decal.vert", "game/effects/tinted.frag");
    if (!mPicture.empty()) {
        mTex = loadTexture(mPicture);
        mTex->setRepeat(false); // A patch reaches beyond its picture.
    }
}

void DecalRenderer::drawPool(const V3D& color) {
    drawDecals(pooledTriangles(*mIndexBuffer), color);
}

void DecalRenderer::drawDecals(int triangles, const V3D& color, Blend source, Blend destination) {
    if (triangles == 0 || !mTex) {
        return;
    }
    // Only fragments at exactly the depth already drawn pass, so a decal needs the terrain's own
    // vertices and triangle order.
    const DecalState state(Compare::EQUAL, source, destination);
    mVertexBuffer->bindStreams({3, 2});
    setGroundConstants();
    setVertexConstantV3D(5, color, color.w);
    mProgram->apply(mTex);
    mIndexBuffer->drawTriangles(0, triangles);
}

} // namespace quellan
