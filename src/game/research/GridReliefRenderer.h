#pragma once

#include "system/gfx/Renderer.h"

namespace quellan {

class BaseTexture;

/// The backdrop of the tech tree: a patch of the loaded map as a wire-frame landscape, built once.
class GridReliefRenderer : public Renderer {
public:
    void draw() override;

protected:
    void create() override;

private:
    Ref<BaseTexture> mTex;
};

} // namespace quellan
