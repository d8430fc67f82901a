#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "system/gfx/Renderer.h"

namespace quellan {

class BaseTexture;

/// One textured square in the plane of x and z, added to what lies behind it. `alpha` fades it.
class SpriteRenderer : public Renderer {
public:
    explicit SpriteRenderer(std::string_view texturePath, double scale = 1, double repeats = 1)
        : mTexturePath(texturePath), mScale(scale), mRepeats(repeats) {}

    /// Half the side.
    double scale() const { return mScale; }
    void setScale(double scale) { mScale = scale; }
    /// How often the texture fits along each side.
    double repeats() const { return mRepeats; }
    void setRepeats(double repeats) { mRepeats = repeats; }
    /// A multiplier, 0xAARRGGBB.
    std::uint32_t color() const { return mColor; }
    void setColor(std::uint32_t color) { mColor = color; }
    void setDepthCompareMode(Compare compare) { mDepthCompareMode = compare; }
    /// Places the scaled square in the world.
    M3D& transform() { return mTransform; }
    void setTransform(const M3D& transform) { mTransform = transform; }

    /// Children are not drawn.
    void draw() override;

protected:
    void create() override;

private:
    std::string mTexturePath;
    Ref<BaseTexture> mTex;
    double mScale;
    double mRepeats;
    std::uint32_t mColor = 0xFFFFFFFF;
    Compare mDepthCompareMode = Compare::LESS_EQUAL;
    M3D mTransform;
};

} // namespace quellan
