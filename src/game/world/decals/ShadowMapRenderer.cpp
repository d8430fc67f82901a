/*
 * Renders the soft shadow of a mesh into a texture, once at set-up and again whenever that texture
 * reports its creation. The mesh is drawn from the light into a scratch texture, turned into a
 * softened mask there, and copied to the target.
 */
#include "game/world/decals/ShadowMapRenderer.h"

#include "game/world/decals/ShadowBlurrRenderer.h"
#include "game/world/decals/ShadownizerRenderer.h"
#include "system/gfx/Pass.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/math/OrthoCamera.h"

namespace quellan {
namespace {

constexpr double MESH_TURN = 45;
constexpr double LIGHT_DISTANCE = 14;

} // namespace

void ShadowMapRenderer::setUp() {
    RenderObject::setUp();
    renderShadowMap();
    registerXEventListener(mTex, BaseTexture::CREATED_EVENT, &ShadowMapRenderer::renderShadowMap);
}

void ShadowMapRenderer::renderShadowMap() {
    if (!mMesh) {
        return;
    }
    // Reset first, because the turn would otherwise add up: a second rendering would show the mesh
    // at 90 degrees.
    mMesh->base().identity();
    mMesh->base().rotateUp(MESH_TURN);

    const Ref<RenderTexture> scratch = make<RenderTexture>(mTex->width(), mTex->height());
    drawMeshFromLight(*scratch);
    soften(*scratch);
    copyToTarget(*scratch);
    scratch->dispose();
}

void ShadowMapRenderer::drawMeshFromLight(RenderTexture& scratch) {
    OrthoCamera sun;
    // The projection is orthographic, so the distance doesn't change the size of the shadow.
    sun.lookAt(V3D::ZERO, mLight * LIGHT_DISTANCE);

    RenderManager& manager = RenderManager::instance();
    manager.setRenderTexture(&scratch, true);
    manager.pushCamera(sun);
    manager.pushTranslationMatrix();
    // Cleared so that no transformation left by the caller moves the mesh; the pops below restore
    // the state in reverse order.
    manager.translationMatrix().identity();
    mMesh->draw();
    manager.popTranslationMatrix();
    manager.popCamera();
    manager.popRenderTexture();
}

void ShadowMapRenderer::soften(RenderTexture& scratch) {
    const auto coverage = make<ShadownizerRenderer>(scratch.width(), scratch.height());
    coverage->setTex(&scratch);
    coverage->draw();

    // The blur reads the coverage pass's own texture and writes to the scratch one, so neither
    // pass reads the texture it draws to.
    const auto blur = make<ShadowBlurrRenderer>(1, &scratch);
    blur->setTex(coverage->result());
    blur->draw();

    blur->dispose();
    coverage->dispose();
}

void ShadowMapRenderer::copyToTarget(RenderTexture& scratch) {
    const Rectangle region = mTex->texCords();
    const auto copy = make<QuadRenderer>();
    copy->setTex(&scratch);
    // Shrinks the quad towards the corner at -1, -1, which stays in place: with a region width of
    // 0.75, the right edge moves from 1 to 0.5.
    copy->transform().translateXYZ(1, 1, 0).scale(region.width, region.height, 1).translateXYZ(-1, -1, 0);

    RenderManager& manager = RenderManager::instance();
    manager.setRenderTexture(mTex, true);
    copy->draw();
    manager.popRenderTexture();
    copy->dispose();
}

} // namespace quellan
