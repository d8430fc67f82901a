#pragma once

#include <cstdint>
#include <string_view>

#include "system/gfx/Renderer.h"

namespace quellan {

class BaseTexture;

/// A pool that tracks put their ribbons into, drawn in one call. A vertex is a position, a normal, and the texture
/// coordinates across and along the track.
class RibbonRenderer : public Renderer {
public:
    static constexpr int TRIS = 20480;
    static constexpr int STRIDE = 8;

protected:
    static constexpr std::string_view PATH_TEXTURE = "compress/vesk_path.atf";

    /// Makes the pool, and a program that lights the texture.
    void createPool(std::string_view texture);
    /// The constants of that program: a height above the ground, and a multiplier as 0xAARRGGBB.
    static void setLiftAndTint(double lift, std::uint32_t tint);
    void drawRibbons(Blend destination, BaseTexture* secondTexture = nullptr);

private:
    Ref<BaseTexture> mTex;
};

} // namespace quellan
