#include "game/effects/zoom/BillboardRenderer.h"

#include <cmath>
#include <string_view>
#include <utility>

#include "game/effects/QuadBatch.h"
#include "game/world/WorldScene.h"
#include "system/gfx/texture/SpriteSheet.h"
#include "system/gfx/texture/SubTexture2D.h"
#include "system/load/LoadingManager.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

/// Marks on the ground breathe by this share of their size.
constexpr double PULSE = 0.05;

struct Vertex {
    Float3 position;
    Float2 corner;
    Float2 offset;
    Float2 uv;
    FloatColor color;
};

/// What the atlas has left of a picture, within its untrimmed square from -0.5 to 0.5; y runs downward.
Rectangle storedPart(const BaseTexture& picture) {
    const double width = picture.originalWidth();
    const double height = picture.originalHeight();
    if (width == 0 || height == 0) {
        return {-0.5, -0.5, 1, 1}; // A whole texture that is still loading.
    }
    const Rectangle stored = picture.texRectangle();
    return {picture.marginLeft() / width - 0.5, picture.marginTop() / height - 0.5, stored.width / width,
            stored.height / height};
}

} // namespace

void BillboardRenderer::create() {
    mVertexBuffer = makeQuadVertices<Vertex>(MAX_MARKS, BufferUsage::DYNAMIC);
    mIndexBuffer = quadIndices(MAX_MARKS);
    mProgram = Programs::get(VERTEX_SHADER, TINTED_SHADER);
    if (!mAtlas.empty()) {
        setSpriteSheet(LoadingManager::instance().getSpriteSheet(mAtlas));
    }
}

void BillboardRenderer::setSpriteSheet(Ref<SpriteSheet> sheet) {
    setTex(sheet ? sheet->getSheetTexture() : nullptr);
    mSpriteSheet = std::move(sheet);
}

void BillboardRenderer::setTex(Ref<BaseTexture> texture) {
    mTex = std::move(texture);
    drawWith(mTex);
}

int BillboardRenderer::setBillboard(int slot, const V3D& position, const Billboard& billboard) {
    const BaseTexture* picture = mSpriteSheet ? mSpriteSheet->getTexture(billboard.sprite) : mTex.get();
    if (picture == nullptr || !reachesGpu(slot)) {
        return slot;
    }
    const Rectangle part = storedPart(*picture);
    const Rectangle frame = picture->texCords();
    writeCorners(*mVertexBuffer, slot, [&](Float2 corner) {
        const auto [across, down] = cornerUv(corner);
        return Vertex{Float3::from(position),
                      Float2::from(billboard.width * (part.x + across * part.width),
                                   -billboard.height * (part.y + down * part.height)),
                      Float2::from(billboard.offset.x, -billboard.offset.y),
                      Float2::from(frame.x + across * frame.width, frame.y + down * frame.height),
                      FloatColor::from(billboard.color)};
    });
    return slot;
}

void BillboardRenderer::removeBillboard(int slot) {
    if (slot < FIXED_SLOTS || slot >= mSlots.end()) {
        return;
    }
    mSlots.giveBack(slot);
    if (reachesGpu(slot)) {
        writeQuad<Vertex>(*mVertexBuffer, slot, {});
    }
}

void BillboardRenderer::draw() {
    const WorldScene& scene = WorldScene::get();
    if (!mTex || !scene.zoomMode()) {
        return;
    }
    mVertexBuffer->bindStreams({3, 2, 2, 2, 4});
    setVertexConstants(4, 1 - scene.terrainFactor());
    setVertexConstants(5, RenderManager::instance().aspectRatio());
    setVertexConstants(6, 1 + PULSE * std::sin(Utils::secondsSince(0)));
    mProgram->apply(mTex);
    drawQuads(*mIndexBuffer, MAX_MARKS, Compare::ALWAYS);
}

} // namespace quellan
