#pragma once

#include "game/world/decals/SpriteInjection.h"

namespace quellan {

class SubTexture2D;

/// A painted detail of the ground: a square from the era's atlases, turned by quarters, that one of the world's
/// ground-sprite layers draws. While the atlases lack its frame it has no geometry.
class TerrainSprite : public SpriteInjection {
public:
    /// Only the half width sizes the square.
    TerrainSprite(double x, double z, double yOffset, double halfWidth, double halfHeight, int type,
                  double rotation = 0)
        : SpriteInjection(x, z, halfWidth, halfHeight, rotation), mType(type), mYOffset(yOffset) {}

    /// In two digits, it names the frame.
    int type() const { return mType; }
    void setType(int type);
    /// The lift above the ground. A change takes effect at the next build and the next `updateLayer`.
    double yOffset() const { return mYOffset; }
    void setYOffset(double yOffset) { mYOffset = yOffset; }

    /// Moves to the layer of its lift: the next one for each tenth of a unit.
    void updateLayer();
    /// Has the patch built again at the next show or `worldUpdate`.
    void invalidate() { mInvalid = true; }
    void worldUpdate();

    /// While the terrain is hidden it only takes note; `refresh` makes up for it.
    void onShow() override;
    void refresh() override;

protected:
    void initData() override;

private:
    void takeFrames();

    int mType;
    double mYOffset;
    bool mInvalid = true;
    Ref<SubTexture2D> mTexColor;
    Ref<SubTexture2D> mTexNormal;
};

} // namespace quellan
