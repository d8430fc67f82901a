/*
 * Writes bursts of sparks once and replays them through a phase that the shader gets in each draw.
 * `create` also starts the clock that ends the show, and `draw` checks it after drawing. Where the
 * bursts stand depends on the scale and on the frame, both applied in `drawSparks`.
 */
#include "game/effects/particles/Fireworks.h"

#include "game/effects/Cycle.h"
#include "game/effects/QuadBatch.h"
#include "system/gfx/texture/Texture2D.h"

namespace quellan {
namespace {

// The vertex buffer, the index buffer and the draw call are all sized by this.
constexpr int SPARKS = 1024;
constexpr int BURSTS = 10;
constexpr int SPARKS_PER_BURST = SPARKS / BURSTS;
constexpr double BURST_SECONDS = 2.5;
/// Where the bursts are, before scaling.
constexpr double SKY_WIDTH = 3.5;
constexpr double LOWEST_BURST = 1.5;
/// At each vertex.
constexpr double NEW_COLOR_CHANCE = 0.002;

struct Vertex {
    Float3 centre;
    Float3 velocity;
    Float2 uv;
    Float2 corner;
    Float3 color;
    float phase;
};

Float3 randomColor() {
    return Float3::from({Utils::random(), Utils::random(), Utils::random()});
}

/// In any direction, but rather upward.
Float3 randomVelocity() {
    // Normalizing first leaves the speed to the factor of 0.8 to 1.2. The vertical part then lies
    // between 0.7 * -1.2 + 0.5 = -0.34 and 0.7 * 1.2 + 0.5 = 1.34.
    const V3D direction = V3D{randomCentred(), randomCentred(), randomCentred()}.normalized();
    const V3D velocity = direction * Utils::fLerp(0.8, 1.2, Utils::random());
    return Float3::from({velocity.x, 0.7 * velocity.y + 0.5, velocity.z});
}

} // namespace

void Fireworks::create() {
    // The duration counts from here, not from the constructor.
    mEndTimer = Utils::timer() + mDuration;
    mVertexBuffer = makeQuadVertices<Vertex>(SPARKS);
    for (int burst = 0; burst < BURSTS; ++burst) {
        writeBurst(burst * SPARKS_PER_BURST);
    }
    mIndexBuffer = quadIndices(SPARKS);
    mProgram = Programs::get("game/effects/particles/fireworks.vert", TINTED_SHADER);
    mTex = loadTexture("bitmap/flare2.png");
}

// Centre and phase are drawn once and shared by all sparks of the burst; velocity and mirror
// differ from spark to spark.
void Fireworks::writeBurst(int firstSpark) {
    const Float3 centre =
        Float3::from({SKY_WIDTH * randomCentred(), LOWEST_BURST + Utils::random(), SKY_WIDTH * randomCentred()});
    Float3 color = randomColor();
    const auto phase = static_cast<float>(Utils::random());
    for (int spark = firstSpark; spark < firstSpark + SPARKS_PER_BURST; ++spark) {
        const Float3 velocity = randomVelocity();
        const Float2 mirror = randomMirror();
        writeCorners(*mVertexBuffer, spark, [&](Float2 corner) {
            const Vertex vertex{centre, velocity, cornerUv(corner, mirror), corner, color, phase};
            // The vertex is already built, so a new colour starts at the next one and lasts until
            // another change. A burst of 102 sparks has 408 vertices, which makes about 0.8
            // changes on average.
            if (Utils::random() < NEW_COLOR_CHANCE) {
                color = randomColor();
            }
            return vertex;
        });
    }
}

void Fireworks::draw() {
    if (visible()) {
        drawSparks();
    }
    // Outside the test for visibility, so that hidden fireworks end on time too.
    if (mEndTimer < Utils::timer()) {
        dispose();
    }
}

void Fireworks::drawSparks() {
    RenderManager& manager = RenderManager::instance();
    // The default scale of 6 gives 3, which puts the bursts 4.5 to 7.5 above the frame.
    const double size = mScale / 2;
    const M3D frame = mBase ? mBase->transposedMatrix() : M3D::IDENTITY;
    mVertexBuffer->bindStreams({3, 3, 2, 2, 3, 1});
    setVertexConstantM3D(4, M3D::createScaleMatrix(size, size, size) * frame * manager.translationMatrix());
    setVertexConstants(8, cyclePhase(1 / BURST_SECONDS));
    setVertexConstants(9, manager.aspectRatio());
    mProgram->apply(mTex);
    drawQuads(*mIndexBuffer, SPARKS, Compare::LESS_EQUAL, Blend::ONE);
}

} // namespace quellan
