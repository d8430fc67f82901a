#pragma once

#include <string_view>

#include "system/gfx/Renderer.h"
#include "system/math/V3D.h"

namespace quellan {

class BaseTexture;

/// Draws patches of the terrain's own triangles with one picture, in one call, and only where the terrain itself is
/// what has been drawn. A vertex is a position and texture coordinates whose origin is the middle of the picture.
class DecalRenderer : public Renderer {
public:
    static constexpr int TRIS = 16384;
    static constexpr int STRIDE = 5;

protected:
    explicit DecalRenderer(std::string_view picture = {}) : mPicture(picture) {}

    void create() override;
    /// Draws the decals that lie in the pool.
    void drawPool(const V3D& color);
    /// `color` multiplies the picture: red, green, blue and alpha.
    void drawDecals(int triangles, const V3D& color, Blend source = Blend::SOURCE_ALPHA,
                    Blend destination = Blend::ONE_MINUS_SOURCE_ALPHA);

    Ref<BaseTexture> mTex;

private:
    std::string_view mPicture;
};

} // namespace quellan
