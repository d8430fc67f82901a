#pragma once

#include <array>

#include "system/gfx/Renderer.h"

namespace quellan {

class BaseTexture;

/// Draws a texture over the whole of the current target or, through its transform, over a part of it. A full-screen
/// pass derives from it, sets its own `mProgram` in `create`, and calls `drawQuad` after writing its constants.
class QuadRenderer : public Renderer {
public:
    /// Hands on `clipPosition` and `uv`, for fragment shaders of derived passes too.
    static constexpr const char* VERTEX_SHADER = "system/gfx/pass/quad.vert";

    explicit QuadRenderer(Blend source = Blend::ONE, Blend destination = Blend::ZERO);
    ~QuadRenderer() override;

    /// The base program draws slot 0 only.
    void setTex(BaseTexture* texture, int slot = 0);
    BaseTexture* tex(int slot = 0) const;

    M3D& transform() { return mTransform; }
    void setTransform(const M3D& transform) { mTransform = transform; }

    /// Draws while it is visible and has a texture; `alpha` scales the texture's alpha. Children are not drawn.
    void render() override;

protected:
    void create() override;

    /// Draws the quad with `mProgram`, the four textures and the transform in vertex registers 0 to 3, whatever the
    /// depth. Leaves the depth test at "less", with writes.
    void drawQuad();

private:
    std::array<Ref<BaseTexture>, platform::SAMPLER_SLOTS> mTextures;
    Blend mSrcBlend;
    Blend mDstBlend;
    M3D mTransform;
};

} // namespace quellan
