#pragma once

#include "system/UI/rendering/XUIRenderer.h"

namespace quellan {

/// The radar's dashed ring: a slowly turning ellipse around the middle of the screen, added onto the picture. It
/// ignores the place and the colour of the element that carries it.
class CircleRenderer : public XUIRenderer {
public:
    /// Half the ring's width and height, in clip units.
    static Point radii();

    void draw() override;

protected:
    void setUp() override;
};

} // namespace quellan
