#pragma once

#include "game/effects/post/FilterRenderer.h"

namespace quellan {

/// Turns a picture into a mask: each channel becomes the share of two by two texels in which it is not zero.
class ShadownizerRenderer : public FilterRenderer {
public:
    ShadownizerRenderer(int width, int height)
        : FilterRenderer("game/world/decals/shadownizer.frag", {double(width), double(height), true}) {}

protected:
    void setConstants() override { setFragmentConstants(0, 1.0 / result()->width()); }
};

} // namespace quellan
