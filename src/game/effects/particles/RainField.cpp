/*
 * Builds the streaks and draws them for the derived classes, which choose the vertex shader, the
 * starting points and the opacity. `createStreaks` must come before `drawStreaks`, which uses its
 * buffers and program.
 */
#include "game/effects/particles/RainField.h"

#include "game/effects/Cycle.h"
#include "game/effects/QuadBatch.h"

namespace quellan {
namespace {

constexpr int STREAKS = 4096;
// A round takes 2.5 seconds.
constexpr double BOXES_PER_SECOND = 0.4;

struct Vertex {
    Float3 seed;
    Float2 corner;
};

} // namespace

void RainField::createStreaks(const Shader& vertexShader, V3D (*place)()) {
    mVertexBuffer = makeQuadVertices<Vertex>(STREAKS);
    for (int i = 0; i < STREAKS; ++i) {
        // `place` runs once per streak; its four vertices share the seed and differ only in the
        // corner.
        const Float3 seed = Float3::from(place());
        // Wide and transparent at the top, narrow and strong at the bottom.
        writeQuad<Vertex>(*mVertexBuffer, i, {{{seed, {1, 0}}, {seed, {-1, 0}}, {seed, {-0.5, 1}}, {seed, {0.5, 1}}}});
    }
    mIndexBuffer = quadIndices(STREAKS);
    mProgram = Programs::get(vertexShader, "game/effects/particles/rain.frag");
}

void RainField::drawStreaks(double opacity) {
    mVertexBuffer->bindStreams({3, 2});
    setVertexConstantV3D(4, RenderManager::instance().cameraPos());
    setVertexConstants(5, cyclePhase(BOXES_PER_SECOND));
    setVertexConstants(6, opacity);
    mProgram->apply();
    drawQuads(*mIndexBuffer, STREAKS, Compare::LESS_EQUAL);
}

} // namespace quellan
