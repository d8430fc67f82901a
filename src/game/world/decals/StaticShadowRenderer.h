#pragma once

#include "game/world/decals/DecalRenderer.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// The pool and the pass of all `StaticShadowSprite`s. They share one texture, so all show the shadow baked last.
class StaticShadowRenderer : public DecalRenderer, public Singleton<StaticShadowRenderer> {
public:
    static constexpr int TEXTURE_SIZE = 256;

    /// The render texture to bake into, made on first use. Until then the pass draws nothing.
    BaseTexture* tex();
    void draw() override { drawPool({0, 0, 0, STRENGTH}); }

private:
    static constexpr double STRENGTH = 0.25;
};

} // namespace quellan
