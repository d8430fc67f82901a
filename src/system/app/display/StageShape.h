/*
 * Paints one rounded or square rectangle from the canvas origin, which already stands at the
 * shape's position, so only the size, the fill and the corner radius matter here.
 */
#pragma once

#include "platform/paint/Canvas.h"
#include "system/app/display/StageObject.h"

namespace quellan {

/// A filled rectangle on the 2D layer.
class StageShape final : public StageObject {
public:
    StageShape(platform::Paint fill, double cornerRadius) : mFill(fill), mCornerRadius(cornerRadius) {}

    void paint(const platform::Canvas& canvas) override {
        canvas.fillRectangle({0, 0, width(), height()}, mFill, mCornerRadius);
    }

private:
    platform::Paint mFill;
    double mCornerRadius;
};

} // namespace quellan
