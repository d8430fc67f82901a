/*
 * Draws the shared square with a repeated texture and adds its colour to the target. `create`
 * fetches the texture and program that `draw` needs.
 */
#include "game/effects/SpriteRenderer.h"

#include "game/effects/QuadBatch.h"
#include "game/effects/UnitSquare.h"
#include "system/debug/Console.h"
#include "system/gfx/texture/Texture2D.h"

namespace quellan {

void SpriteRenderer::create() {
    mTex = loadTexture(mTexturePath);
    mProgram = Programs::get("game/effects/sprite.vert", TINTED_SHADER);
}

void SpriteRenderer::draw() {
    const V3D tint = colorChannels(mColor);
    setVertexConstantM3D(4, mTransform);
    setVertexConstants(8, mScale);
    setVertexConstants(9, mRepeats);
    // The tint's own alpha and the fade multiply: 0.5 and 0.5 leave 0.25.
    setVertexConstantV3D(10, tint, tint.w * alpha());
    mProgram->apply(mTex);
    drawQuads(UnitSquare::instance().bind(), 1, mDepthCompareMode, Blend::ONE);
    Console::add3DStats(2);
}

} // namespace quellan
