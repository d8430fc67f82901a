/*
 * Draws a pool of lit ground sprites with the atlases of the current era. `adoptLook` fetches the
 * atlases and requests their pages, and `drawActive` draws nothing until both pages are ready. It
 * dereferences both atlases unchecked, so it must not run after a look that lacks one.
 */
#include "game/world/decals/GroundSpriteRenderer.h"

#include "game/world/WorldScene.h"
#include "game/world/WorldSettings.h"
#include "game/world/ground/GroundPass.h"
#include "system/gfx/texture/SpriteSheet.h"
#include "system/gfx/texture/Texture2D.h"

namespace quellan {

void GroundSpriteRenderer::create() {
    mMaterial = GroundMaterial::fromGlobals();
    mVertexBuffer = makeVertexPool(TRIS, STRIDE);
    mIndexBuffer = makeIndexPool(TRIS);
    mProgram = Programs::get("game/world/decals/groundSprite.vert", "game/world/decals/groundSprite.frag");
}

bool GroundSpriteRenderer::adoptLook(const WorldSettings& look) {
    mAtlases = GroundAtlases::of(look);
    if (!look.groundDetail() || !mAtlases.colors || !mAtlases.normals) {
        return false;
    }
    for (Texture2D* page : {mAtlases.colors->getSheetTexture(), mAtlases.normals->getSheetTexture()}) {
        drawWith(page);
        page->request();
    }
    // Asked last, so the pages are requested even while the terrain mode is off.
    return WorldScene::get().terrainMode();
}

void GroundSpriteRenderer::drawActive() {
    const int triangles = pooledTriangles(*mIndexBuffer);
    Texture2D* colors = mAtlases.colors->getSheetTexture();
    Texture2D* normals = mAtlases.normals->getSheetTexture();
    if (triangles == 0 || !colors->ready() || !normals->ready()) {
        return;
    }
    // Sprites are lifted off the terrain, so nearer depths have to pass as well as equal ones.
    const DecalState state(Compare::LESS_EQUAL);
    // The parts add up to 16 floats, which is `STRIDE`; the two have to change together.
    mVertexBuffer->bindStreams({3, 3, 3, 2, 2, 2, 1});
    setGroundConstants();
    mMaterial.apply();
    mProgram->apply(colors, normals);
    mIndexBuffer->drawTriangles(0, triangles);
}

} // namespace quellan
