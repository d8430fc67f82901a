#pragma once

#include <cstdint>
#include <memory>
#include <utility>

#include "system/gfx/Renderer.h"

namespace quellan {

class BaseTexture;
struct Base3D;

/// The puffs of dust or smoke behind a transporter. The whole trail moves and turns with its frame.
class DustParticleRenderer : public Renderer {
public:
    /// Without a frame it draws nothing.
    const std::shared_ptr<const Base3D>& base() const { return mBase; }
    void setBase(std::shared_ptr<const Base3D> base) { mBase = std::move(base); }
    /// A multiplier, 0xAARRGGBB.
    std::uint32_t color() const { return mColor; }
    void setColor(std::uint32_t color) { mColor = color; }

    void draw() override;

protected:
    void create() override;

private:
    Ref<BaseTexture> mTex;
    std::shared_ptr<const Base3D> mBase;
    std::uint32_t mColor = 0xFFFFFFFF;
};

} // namespace quellan
