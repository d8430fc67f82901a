#pragma once

#include "game/effects/post/FilterRenderer.h"

namespace quellan {

/// Shrinks the scene to a quarter of its width and height.
class SmallRenderer : public FilterRenderer {
public:
    SmallRenderer() : FilterRenderer("game/effects/post/small.frag") {}

protected:
    void setConstants() override { setFragmentConstants(0, -stagePixel() / QUARTER_STAGE.width); }
};

} // namespace quellan
