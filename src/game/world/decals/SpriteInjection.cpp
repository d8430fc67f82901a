/*
 * Builds a decal's patch from the ground's own grid points and moves it in and out of a shared
 * vertex and index pool. A build empties both sources, takes the triangles from `coverGround` and
 * then appends one vertex for each grid point. Showing injects the result and hiding releases it,
 * while `updateGeo` releases, rebuilds and injects in that order.
 */
#include "game/world/decals/SpriteInjection.h"

#include <initializer_list>

#include "game/world/terrain/MapData.h"
#include "system/gfx/buffer/IndexBuffer.h"
#include "system/math/M3D.h"

namespace quellan {

void SpriteInjection::init(VertexBuffer* vertexPool, IndexBuffer* indexPool) {
    setBuffers(vertexPool, indexPool);
    recreate();
}

void SpriteInjection::recreate() {
    vertexByteArray().clear();
    indexByteArray().clear();
    setVertices(0);
    setTriangles(0);
    initData();
}

GroundGrid SpriteInjection::coverGround(double radius) {
    const GroundGrid grid = GroundGrid::around(mPos.x, mPos.z, radius);
    // Leaving before the counts are set keeps them at the 0 that `recreate` gave them.
    if (grid.vertices() > IndexBuffer::MAX_VERTICES) {
        return {}; // No pool could take it.
    }
    indexByteArray().reserve(3 * grid.triangles());
    grid.appendIndices(indexByteArray());
    setVertices(grid.vertices());
    setTriangles(grid.triangles());
    return grid;
}

void SpriteInjection::appendVertex(std::initializer_list<double> values) {
    Vertices& source = vertexByteArray();
    // The count is already that of the whole grid, so the first call reserves room for all the
    // vertices.
    source.reserve(vertices() * values.size());
    source.insert(source.end(), values.begin(), values.end());
}

void SpriteInjection::buildPicturePatch(double radius) {
    const HeightField& ground = MapData::instance();
    const M3D turn = M3D::createRotationMatrix(V3D::Y_AXIS, mRotation);
    coverGround(radius).forEachVertex([&](int x, int z) {
        const Float3 position = ground.vertex(x, z).position;
        const V3D offset = turn.transformDirection({x - mPos.x, 0, z - mPos.z});
        // With a half width of 2, a point 2 units along the turned x axis gets 2 * 0.5 / 2 = 0.5,
        // the picture's edge. Grid points beyond the rectangle get values outside that range.
        appendVertex({position.x, position.y, position.z, offset.x * 0.5 / mHalfWidth, offset.z * 0.5 / mHalfHeight});
    });
}

void SpriteInjection::onShow() {
    inject();
    IChunkObject::onShow();
}

void SpriteInjection::onHide() {
    releaseInjection();
    IChunkObject::onHide();
}

void SpriteInjection::updateGeo() {
    releaseInjection();
    recreate();
    inject();
}

void SpriteInjection::onRoomFreed() {
    // One that is already in the pool is not put in twice.
    if (shown() && !isInjected()) {
        onShow();
    }
}

void SpriteInjection::onDispose() {
    leaveChunks();
    Injection::onDispose();
}

} // namespace quellan
