/*
 * Collects flares in a dynamic buffer and draws them all in one call. `addFlare` and `setFlare`
 * write straight into that buffer, so `create` must have run before them. `draw` sets the count
 * back to 0, so a slot number holds only until then.
 */
#include "game/effects/particles/FlareRenderer.h"

#include <utility>

#include "game/effects/QuadBatch.h"
#include "system/gfx/texture/Texture2D.h"

namespace quellan {
namespace {

struct Vertex {
    Float3 position;
    Float2 uv;
    Float2 offset;
    Float3 direction;
};

} // namespace

void FlareRenderer::create() {
    mVertexBuffer = makeQuadVertices<Vertex>(MAX_FLARES, BufferUsage::DYNAMIC);
    mIndexBuffer = quadIndices(MAX_FLARES);
    mProgram = Programs::get("game/effects/particles/flare.vert", TINTED_SHADER);
    mTex = loadTexture("compress/flare1.atf");
}

int FlareRenderer::addFlare(const V3D& position, const V3D& direction, double size) {
    if (mCount == MAX_FLARES) {
        return NO_SLOT;
    }
    setFlare(mCount, position, direction, size);
    return mCount++;
}

// Does not raise the count: a slot that `addFlare` has not handed out is written but not drawn. A
// `NO_SLOT` from a full buffer is ignored here.
void FlareRenderer::setFlare(int slot, const V3D& position, const V3D& direction, double size) {
    if (slot < 0 || slot >= MAX_FLARES) {
        return;
    }
    writeCorners(*mVertexBuffer, slot, [&](Float2 corner) {
        return Vertex{Float3::from(position), cornerUv(corner), Float2::from(corner.x * size, corner.y * size),
                      Float3::from(direction)};
    });
}

void FlareRenderer::draw() {
    if (mCount == 0) {
        return;
    }
    mVertexBuffer->bindStreams({3, 2, 2, 3});
    setVertexConstantV3D(4, RenderManager::instance().cameraPos());
    mProgram->apply(mTex);
    // The exchange passes on the old count and empties the list in one step.
    drawQuads(*mIndexBuffer, std::exchange(mCount, 0), Compare::LESS_EQUAL, Blend::ONE);
}

} // namespace quellan
