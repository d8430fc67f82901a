#pragma once

#include <cstdint>

#include "system/gfx/RenderObject.h"
#include "system/load/LoadWait.h"

namespace quellan {

/// The root of a game mode's scene: it clears the scene's render target and draws its children into that. When it comes
/// into view, the target keeps the picture of the scene before until all of this one is there.
class SceneRenderer : public RenderObject {
public:
    void draw() override;

protected:
    void preDraw() override;
    void postDraw() override;

private:
    LoadWait mWait;
    std::uint32_t mLastFrame = 0;
};

} // namespace quellan
