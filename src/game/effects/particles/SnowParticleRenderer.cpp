/*
 * Scatters flakes once and lets the vertex shader move them around the camera. Two conditions
 * decide whether they show: `adoptLook` checks the weather and the terrain mode, while
 * `drawActive` looks at the player's slots in every draw, so a change of item counts at once.
 */
#include "game/effects/particles/SnowParticleRenderer.h"

#include <vector>

#include "game/effects/Cycle.h"
#include "game/effects/QuadBatch.h"
#include "game/profile/ProfileManager.h"
#include "game/world/WorldScene.h"
#include "game/world/WorldSettings.h"
#include "system/gfx/texture/Texture2D.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

constexpr int FLAKES = 4096;
constexpr double BOXES_PER_SECOND = 0.02;
/// After so many, every flake sways and spins as it did at first, since 710 radians are all but 113 turns.
constexpr double BOXES_PER_ROUND = 71;
constexpr double MAX_SPIN_PHASE = 100;

struct Vertex {
    Float3 seed;
    Float2 corner;
    Float2 uv;
    float spinPhase;
};

bool wearsSnowItem() {
    const std::vector<int>& slots = ProfileManager::instance().slots();
    constexpr int ITEM = SnowParticleRenderer::SNOW_ITEM;
    // Only the first two slots count. The size is tested first, because a shorter list must not be
    // indexed.
    return slots.size() >= 2 && (slots[0] == ITEM || slots[1] == ITEM);
}

} // namespace

void SnowParticleRenderer::create() {
    mVertexBuffer = makeQuadVertices<Vertex>(FLAKES);
    for (int i = 0; i < FLAKES; ++i) {
        const Float3 seed = Float3::from({randomCentred(), Utils::random(), randomCentred()});
        // Drawn once per flake, outside the corners, so that all four vertices of a flake agree.
        const auto spinPhase = static_cast<float>(Utils::random() * MAX_SPIN_PHASE);
        writeCorners(*mVertexBuffer, i, [&](Float2 corner) {
            return Vertex{seed, corner, cornerUv(corner), spinPhase};
        });
    }
    mIndexBuffer = quadIndices(FLAKES);
    mProgram = Programs::get("game/effects/particles/snow.vert", TINTED_SHADER);
    mTex = loadTexture("compress/dust2_32.atf");
}

bool SnowParticleRenderer::adoptLook(const WorldSettings& look) {
    return look.snow() && WorldScene::get().terrainMode();
}

void SnowParticleRenderer::drawActive() {
    if (!wearsSnowItem()) {
        return;
    }
    mVertexBuffer->bindStreams({3, 2, 2, 1});
    setVertexConstantV3D(4, RenderManager::instance().cameraPos());
    // Runs from 0 to 71 boxes and not from 0 to 1, since sway and spin would jump if it started
    // over after each box. At 50 seconds a box, a round lasts 3550 seconds, nearly an hour.
    setVertexConstants(5, BOXES_PER_ROUND * cyclePhase(BOXES_PER_SECOND / BOXES_PER_ROUND));
    mProgram->apply(mTex);
    drawQuads(*mIndexBuffer, FLAKES, Compare::LESS_EQUAL);
}

} // namespace quellan
