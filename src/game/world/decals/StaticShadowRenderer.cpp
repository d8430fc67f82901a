#include "game/world/decals/StaticShadowRenderer.h"

#include "game/world/ground/GroundPass.h"
#include "system/gfx/texture/RenderTexture.h"

namespace quellan {

BaseTexture* StaticShadowRenderer::tex() {
    if (!mTex) {
        mTex = registerObject(make<RenderTexture>(TEXTURE_SIZE, TEXTURE_SIZE));
    }
    return mTex;
}

void StaticShadowRenderer::draw() {
    constexpr V3D SHADE{0, 0, 0, 0.25};
    drawDecals(pooledTriangles(*mIndexBuffer), SHADE);
}

} // namespace quellan
