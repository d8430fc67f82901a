#pragma once

#include <cstdint>

#include "system/gfx/texture/BaseTexture.h"

namespace quellan {

/// A texture to draw into. It is made anew, transparent black, on every resize and after a loss of the context. One
/// that the GPU refuses is not ready, and what is drawn into it is skipped.
class RenderTexture : public BaseTexture {
public:
    /// Unless `absolute`, the sizes are factors of the stage's, and the texture follows the stage.
    RenderTexture(double width, double height, bool absolute = true, TextureFormat format = TextureFormat::BGRA);

    int width() const override;
    int height() const override;

    /// To 0xAARRGGBB; the current render target stays.
    void clear(std::uint32_t color = 0);
    /// On the constrained profile the GPU texture is the smallest square power of two that covers the size.
    void resize(int width, int height);

protected:
    void setUp() override;
    void onRecreate() override;

private:
    Point mRequestedSize;
    bool mAbsolute;
    TextureFormat mRequestedFormat;
};

} // namespace quellan
