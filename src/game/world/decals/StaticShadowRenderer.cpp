/*
 * Makes the shared shadow texture on the first request and hands out the same one afterwards.
 */
#include "game/world/decals/StaticShadowRenderer.h"

#include "system/gfx/texture/RenderTexture.h"

namespace quellan {

BaseTexture* StaticShadowRenderer::tex() {
    if (!mTex) {
        mTex = registerObject(make<RenderTexture>(TEXTURE_SIZE, TEXTURE_SIZE));
    }
    return mTex;
}

} // namespace quellan
