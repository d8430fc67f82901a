/*
 * Builds the geometry of a painted ground square and keeps it in step with its atlas frames and
 * its layer. A changed frame marks the patch invalid, and `worldUpdate` rebuilds it once the
 * sprite is shown. Each vertex carries 16 numbers, among them a place in both atlases and the
 * distance to the square's edges.
 */
#include "game/world/decals/TerrainSprite.h"

#include <string>

#include "game/world/WorldScene.h"
#include "game/world/decals/SpriteManager.h"
#include "game/world/terrain/MapData.h"
#include "system/gfx/Renderer.h"
#include "system/gfx/buffer/IndexBuffer.h"
#include "system/gfx/buffer/VertexBuffer.h"
#include "system/gfx/texture/SubTexture2D.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

constexpr double LAYERS_PER_UNIT = 10;
constexpr double QUARTER_TURN = 90;

/// `place` runs from -1 to 1 across the frame.
Point onPage(const Rectangle& frame, const V3D& place) {
    // With a frame at 0.25 that is 0.5 wide, a place of 0.5 gives 0.25 + 0.5 * 0.75 = 0.625.
    // Nothing is clamped, so a place beyond 1 falls outside the frame.
    return {frame.x + frame.width * (0.5 + 0.5 * place.x), frame.y + frame.height * (0.5 + 0.5 * place.z)};
}

} // namespace

void TerrainSprite::setType(int type) {
    mType = type;
    takeFrames();
}

void TerrainSprite::takeFrames() {
    const SpriteManager& manager = SpriteManager::instance();
    const std::string name = Utils::ndigits(mType, 2);
    SubTexture2D* color = manager.getTex(name);
    SubTexture2D* normal = manager.getNormal(name);
    // Showing the sprite again with the same frames costs no rebuild.
    if (color != mTexColor.get() || normal != mTexNormal.get()) {
        mTexColor = color;
        mTexNormal = normal;
        invalidate();
    }
}

void TerrainSprite::updateLayer() {
    // A lift of 0.24 gives 2.4 and so layer 2.
    const Renderer* layer = WorldScene::get().groundSpriteLayer(roundToInt(mYOffset * LAYERS_PER_UNIT));
    if (layer && layer->vertexBuffer().get() != targetVertexBuffer()) {
        setBuffers(layer->vertexBuffer(), layer->indexBuffer());
        if (shown()) {
            inject();
        }
    }
}

void TerrainSprite::onShow() {
    // `SpriteInjection::onShow` is passed over, because it would inject the patch before the
    // frames are looked up.
    IChunkObject::onShow();
    if (WorldScene::get().terrainMode()) {
        takeFrames();
        worldUpdate();
        // A rebuild has already injected the patch through `updateGeo`. This is for a patch that
        // was still valid but was released when the sprite was hidden.
        if (!isInjected()) {
            inject();
        }
    }
}

void TerrainSprite::refresh() {
    if (shown()) {
        onShow();
    }
}

void TerrainSprite::worldUpdate() {
    if (mInvalid && shown()) {
        mInvalid = false;
        updateGeo();
    }
}

void TerrainSprite::initData() {
    if (!mTexColor || !mTexNormal) {
        return;
    }
    const HeightField& ground = MapData::instance();
    // Snaps to the nearest quarter: 130 / 90 is about 1.44, which rounds to 1 and gives 90
    // degrees.
    const M3D turn = M3D::createRotationMatrix(V3D::Y_AXIS, roundHalfUp(rotation() / QUARTER_TURN) * QUARTER_TURN);
    coverGround(halfWidth()).forEachVertex([&](int x, int z) {
        const TerrainVertex vertex = ground.vertex(x, z);
        const V3D tangent = turn.transformDirection(vertex.tangent.toV3D());
        // z is reversed, so that the top of the picture lies towards +z.
        const V3D place = turn.transformDirection({x - pos().x, 0, pos().z - z}) / halfWidth();
        const Point colorUv = onPage(mTexColor->texCords(), place);
        const Point normalUv = onPage(mTexNormal->texCords(), place);
        // `1 - std::abs(place.x)` is 1 on the middle line, 0 at the edge and negative for a grid
        // point beyond it.
        appendVertex({vertex.position.x, vertex.position.y, vertex.position.z, vertex.normal.x, vertex.normal.y,
                      vertex.normal.z, tangent.x, tangent.y, tangent.z, colorUv.x, colorUv.y, 1 - std::abs(place.x),
                      1 - std::abs(place.z), normalUv.x, normalUv.y, mYOffset});
    });
}

} // namespace quellan
