#pragma once

#include "system/gfx/RenderObject.h"

namespace quellan {

/// The root of a game mode's scene: it clears the scene's render target and draws its children into that.
class SceneRenderer : public RenderObject {
protected:
    void preDraw() override;
    void postDraw() override;
};

} // namespace quellan
