#pragma once

#include <initializer_list>

#include "game/world/ground/GroundGrid.h"
#include "game/world/terrain/IChunkObject.h"
#include "system/gfx/buffer/Injection.h"
#include "system/math/V3D.h"

namespace quellan {

/// A decal: a patch of the terrain's own triangles that shows a picture. Its creator registers it with the chunk grid
/// and owns it; it lies in its pass's pool while at least one of its chunks is shown, and leaves nothing behind there.
class SpriteInjection : public Injection, public IChunkObject {
public:
    /// The half sizes are along x and z before the rotation, which is in degrees about the vertical.
    SpriteInjection(double x, double z, double halfWidth, double halfHeight, double rotation = 0)
        : mPos{x, 0, z}, mHalfWidth(halfWidth), mHalfHeight(halfHeight), mRotation(rotation) {}

    /// Chooses the pool and builds the patch.
    void init(VertexBuffer* vertexPool, IndexBuffer* indexPool);
    /// Builds the patch afresh. What lies in the pool stays as it is until the next `inject`.
    void recreate();

    const V3D& pos() const { return mPos; }
    /// Changes take effect at the next build.
    double halfWidth() const { return mHalfWidth; }
    void setHalfWidth(double halfWidth) { mHalfWidth = halfWidth; }
    double halfHeight() const { return mHalfHeight; }
    void setHalfHeight(double halfHeight) { mHalfHeight = halfHeight; }
    double rotation() const { return mRotation; }
    void setRotation(double degrees) { mRotation = degrees; }

    void onShow() override;
    void onHide() override;
    void updateGeo() override;
    void onRoomFreed() override;
    bool isFrustumVisible(const Frustum&) const override { return true; }

protected:
    void onVisibleChange(bool visible) override { visible ? onShow() : onHide(); }
    void onDispose() override;

    /// Builds the patch, into empty sources.
    virtual void initData() {}
    /// Covers the square of this half side with triangles. The caller appends a vertex for each one of the grid.
    GroundGrid coverGround(double radius);
    void appendVertex(std::initializer_list<double> values);
    /// A patch of positions and texture coordinates, which run from -0.5 to 0.5 across the turned rectangle.
    void buildPicturePatch(double radius);

private:
    V3D mPos;
    double mHalfWidth;
    double mHalfHeight;
    double mRotation;
};

} // namespace quellan
