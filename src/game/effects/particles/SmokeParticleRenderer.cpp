/*
 * Draws a few large puffs into the distortion target instead of the picture. The seeds are written
 * once in `create`; after that only the phase, the matrix and the colour change. `draw` switches
 * the render target and must switch it back before it returns.
 */
#include "game/effects/particles/SmokeParticleRenderer.h"

#include "game/effects/Cycle.h"
#include "game/effects/QuadBatch.h"
#include "game/effects/post/PostProcessingRenderer.h"
#include "system/gfx/texture/RenderTexture.h"
#include "system/gfx/texture/Texture2D.h"

namespace quellan {
namespace {

constexpr int PARTICLES = 8;
constexpr double LIFE_SECONDS = 5;
constexpr double SOURCE_WIDTH = 0.1;

struct Vertex {
    Float3 seed;
    Float2 uv;
    Float2 corner;
};

} // namespace

void SmokeParticleRenderer::create() {
    mVertexBuffer = makeQuadVertices<Vertex>(PARTICLES);
    for (int i = 0; i < PARTICLES; ++i) {
        // The eight heights are 0, 0.125 and so on up to 0.875, evenly spaced rather than random,
        // so that so few puffs leave no large gaps.
        const Float3 seed =
            Float3::from({randomCentred() * SOURCE_WIDTH, double(i) / PARTICLES, randomCentred() * SOURCE_WIDTH});
        const Float2 mirror = randomMirror();
        writeCorners(*mVertexBuffer, i, [&](Float2 corner) { return Vertex{seed, cornerUv(corner, mirror), corner}; });
    }
    mIndexBuffer = quadIndices(PARTICLES);
    mProgram = Programs::get("game/effects/particles/smoke.vert", TINTED_SHADER);
    mTex = loadTexture("compress/big_dust_128_nrm.atf");
}

void SmokeParticleRenderer::draw() {
    // A hidden stack does not even ask for the target. Leaving before the switch keeps
    // `setRenderTexture` and `popRenderTexture` paired.
    RenderTexture* haze = visible() ? PostProcessingRenderer::instance().texDistort() : nullptr;
    if (!haze) {
        return;
    }
    RenderManager& manager = RenderManager::instance();
    manager.setRenderTexture(haze, true);
    mVertexBuffer->bindStreams({3, 2, 2});
    setVertexConstantM3D(4, manager.translationMatrix() * mBase.value_or(Base3D{}).transposedMatrix());
    // A fifth of a round per second.
    setVertexConstants(8, cyclePhase(1 / LIFE_SECONDS));
    setVertexColor(9, mColor);
    mProgram->apply(mTex);
    drawQuads(*mIndexBuffer, PARTICLES, Compare::LESS_EQUAL);
    manager.popRenderTexture();
}

} // namespace quellan
