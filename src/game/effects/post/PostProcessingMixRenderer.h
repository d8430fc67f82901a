#pragma once

#include "system/gfx/pass/QuadRenderer.h"

namespace quellan {

/// Puts the picture together in the current target: sharp along the middle row, blurred towards the top and the
/// bottom, with the bloom added and every sample shifted by the distortion.
class PostProcessingMixRenderer : public QuadRenderer {
public:
    /// For `setTex`. It draws once it has all four.
    enum Slot { SCENE, BLURRED, BLOOM, DISTORTION };

    void render() override;

protected:
    void create() override;
};

} // namespace quellan
