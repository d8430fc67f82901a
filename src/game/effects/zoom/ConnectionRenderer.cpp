#include "game/effects/zoom/ConnectionRenderer.h"

#include <algorithm>
#include <cstdint>
#include <utility>

#include "game/effects/Cycle.h"
#include "game/effects/QuadBatch.h"
#include "game/world/WorldScene.h"
#include "game/world/data/Track.h"
#include "system/gfx/texture/Texture2D.h"

namespace quellan {
namespace {

/// In world units.
constexpr double HALF_WIDTH = 2;
constexpr double PATTERN_LENGTH = 6;
constexpr double PATTERNS_PER_SECOND = 0.05;

constexpr std::uint32_t OWN_COLOR = 0xFFFFFF00;
constexpr std::uint32_t OTHER_COLOR = 0xFF989898;
constexpr std::uint32_t HIGHLIGHT_COLOR = 0xFF0000FF;

struct Vertex {
    Float3 position;
    Float2 uv;
    FloatColor color;
};

} // namespace

void ConnectionRenderer::create() {
    mVertexBuffer = makeQuadVertices<Vertex>(MAX_BANDS, BufferUsage::DYNAMIC);
    mIndexBuffer = quadIndices(MAX_BANDS);
    mProgram = Programs::get("game/effects/zoom/connection.vert", TINTED_SHADER);
    mTex = loadTexture("compress/vesk_path_digital_and_line.atf");
}

void ConnectionRenderer::updateTrack(Track& track) {
    if (!mTracks.contains(&track)) {
        mTracks.add(&track);
    }
    mChanged = true;
}

void ConnectionRenderer::removeTrack(Track& track) {
    mChanged |= mTracks.remove(&track);
}

void ConnectionRenderer::writeBands() {
    mBands = std::min(mTracks.size(), MAX_BANDS);
    for (int slot = 0; slot < mBands; ++slot) {
        writeBand(slot, *mTracks[slot]);
    }
}

void ConnectionRenderer::writeBand(int slot, const Track& track) {
    const V3D& from = track.end();
    const V3D& to = track.start();
    const bool owned = track.type() == Track::TYPE_OWNED;
    const FloatColor color = FloatColor::from(track.highlight() ? HIGHLIGHT_COLOR : owned ? OWN_COLOR : OTHER_COLOR);
    // The texture holds the pattern of the player's tracks on the left, and that of the others on the right.
    const double left = owned ? 0 : 0.5;
    const double right = left + 0.5;
    const double patterns = distance(from, to) / PATTERN_LENGTH;

    const V3D across = cross(from - to, V3D::INV_Y_AXIS);
    const V3D side = across == V3D::ZERO ? across : across.normalized() * HALF_WIDTH;
    const auto vertex = [&color](const V3D& position, double u, double v) {
        return Vertex{Float3::from(position), Float2::from(u, v), color};
    };
    writeQuad<Vertex>(*mVertexBuffer, slot,
                      {vertex(from + side, left, 0), vertex(from - side, right, 0), vertex(to - side, right, patterns),
                       vertex(to + side, left, patterns)});
}

void ConnectionRenderer::draw() {
    const WorldScene& scene = WorldScene::get();
    if (mTracks.empty() || !scene.zoomMode()) {
        return;
    }
    if (std::exchange(mChanged, false)) {
        writeBands();
    }
    mVertexBuffer->bindStreams({3, 2, 4});
    setVertexConstants(4, 1 - scene.terrainFactor());
    setVertexConstants(5, cyclePhase(PATTERNS_PER_SECOND));
    mProgram->apply(mTex);
    drawQuads(*mIndexBuffer, mBands, Compare::ALWAYS);
}

} // namespace quellan
