#pragma once

#include "game/effects/post/FilterRenderer.h"

namespace quellan {

/// Keeps what is bright enough to glow, and darkens the rest.
class BloomSmallRenderer : public FilterRenderer {
public:
    BloomSmallRenderer() : FilterRenderer("game/effects/post/bloom.frag") {}
};

} // namespace quellan
