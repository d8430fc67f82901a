#pragma once

#include "system/gfx/pass/QuadRenderer.h"

namespace quellan {

/// Draws the scene into one eye's half of the screen, distorted so that the lens of a stereo viewer straightens it.
class BarrelRenderer : public QuadRenderer {
public:
    /// Also keeps the global "rightEye".
    void setLeft(bool left);

    void draw() override;

protected:
    void create() override;

private:
    bool mLeft = false;
};

} // namespace quellan
