/*
 * Writes 16 puffs with random seeds once, then animates them through shader constants alone. Each
 * draw takes the current frame from `mBase`, so the trail follows a transporter without any new
 * vertices.
 */
#include "game/effects/particles/DustParticleRenderer.h"

#include "game/effects/Cycle.h"
#include "game/effects/QuadBatch.h"
#include "system/gfx/texture/Texture2D.h"
#include "system/math/Base3D.h"

namespace quellan {
namespace {

constexpr int PUFFS = 16;
constexpr double LIFE_SECONDS = 2;
constexpr M3D SOURCE_SIZE = M3D::createScaleMatrix(0.25, 0.5, 0.25);
constexpr double SOURCE_BEHIND = 0.1;
/// Over a puff's life.
constexpr V3D WIND{-0.8, 0.15, 0};

struct Vertex {
    Float3 seed;
    Float2 uv;
    Float2 corner;
};

// The trail lags behind the heading on top of the wind: a heading of (1, 0, 0) gives (-1.3, 0.15,
// 0).
V3D drift(const V3D& heading) {
    return WIND - V3D{0.5 * heading.x, 0.2 * heading.y, 0.5 * heading.z};
}

} // namespace

void DustParticleRenderer::create() {
    mVertexBuffer = makeQuadVertices<Vertex>(PUFFS);
    for (int i = 0; i < PUFFS; ++i) {
        const Float3 seed = Float3::from({randomCentred(), Utils::random(), randomCentred()});
        writeCorners(*mVertexBuffer, i, [&](Float2 corner) { return Vertex{seed, cornerUv(corner), corner}; });
    }
    mIndexBuffer = quadIndices(PUFFS);
    mProgram = Programs::get("game/effects/particles/dust.vert", TINTED_SHADER);
    mTex = loadTexture("compress/dust2_32.atf");
}

void DustParticleRenderer::draw() {
    if (!visible() || !mBase) {
        return;
    }
    mVertexBuffer->bindStreams({3, 2, 2});
    // The scale stands on the left and acts first, in the frame's own axes. The step backwards
    // comes last, so the scale does not shrink it.
    setVertexConstantM3D(4, (SOURCE_SIZE * mBase->transposedMatrix()).translate(mBase->fw * -SOURCE_BEHIND));
    // Half a round per second, which makes one life of 2 seconds.
    setVertexConstants(8, cyclePhase(1 / LIFE_SECONDS));
    setVertexColor(9, mColor);
    setVertexConstantV3D(10, drift(mBase->fw));
    mProgram->apply(mTex);
    drawQuads(*mIndexBuffer, PUFFS, Compare::LESS);
}

} // namespace quellan
