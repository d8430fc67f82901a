#pragma once

#include "game/effects/post/FilterRenderer.h"

namespace quellan {

/// Half of a separable blur: the mean of five taps along one axis, `factor` times four stage pixels apart.
class BlurrRenderer : public FilterRenderer {
protected:
    BlurrRenderer(const Point& axis, double factor, const Size& size)
        : FilterRenderer("game/effects/post/blur.frag", size), mAxis(axis), mFactor(factor) {}

    void setConstants() override {
        const double spacing = PIXELS_PER_TAP * mFactor * stagePixel();
        setFragmentConstants(0, mAxis.x * spacing, mAxis.y * spacing);
    }

private:
    static constexpr double PIXELS_PER_TAP = 4;

    Point mAxis;
    double mFactor;
};

class BlurrRendererV : public BlurrRenderer {
public:
    explicit BlurrRendererV(double factor = 1, const Size& size = QUARTER_STAGE)
        : BlurrRenderer({0, 1}, factor, size) {}
};

class BlurrRendererH : public BlurrRenderer {
public:
    explicit BlurrRendererH(double factor = 1) : BlurrRenderer({1, 0}, factor, QUARTER_STAGE) {}
};

} // namespace quellan
