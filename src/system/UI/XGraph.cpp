#include "system/UI/XGraph.h"

#include <cmath>
#include <cstddef>

#include "system/UI/layout/AttribValue.h"
#include "system/UI/rendering/XUIRenderer.h"
#include "system/gfx/texture/BaseTexture.h"

namespace quellan {

namespace {

/// The curve stands this far above its values for each unit of thickness, so that the minimum still shows.
constexpr double LIFT_PER_THICKNESS = 2.5;

} // namespace

void XGraph::addValue(double value) {
    mVecValues.push_back(value);
    mMinValue = std::fmin(mMinValue, value);
    mMaxValue = std::fmax(mMaxValue, value);
    invalidateVertexData();
}

void XGraph::setMin(double value) {
    mMinValue = value;
    invalidateVertexData();
}

void XGraph::setMax(double value) {
    mMaxValue = value;
    invalidateVertexData();
}

void XGraph::setThickness(double thickness) {
    mThickness = thickness;
    invalidateVertexData();
}

void XGraph::applyValue(Attrib key, const Value& value) {
    if (key == Attrib::Thickness) {
        setThickness(attribNumber(value));
    } else {
        XImage::applyValue(key, value);
    }
}

Value XGraph::getAttribValue(Attrib key) const {
    return key == Attrib::Thickness ? mThickness : XImage::getAttribValue(key);
}

void XGraph::updateVertices() {
    if (mVecValues.size() < 2 || !mRenderer || !mTexture || isNSS()) {
        return;
    }
    const Rectangle area = pictureArea();
    const double range = mMaxValue - mMinValue;
    const double step = area.width / static_cast<double>(mVecValues.size() - 1);
    const auto pointOf = [&](std::size_t index) {
        const double share = range == 0 ? 0 : (mVecValues[index] - mMinValue) / range;
        return Point{area.x + step * static_cast<double>(index),
                     area.bottom() - share * area.height - mThickness * LIFT_PER_THICKNESS};
    };

    const Rectangle& cords = mTexture->texCords();
    const Point texStart{cords.x * texScaleX(), cords.y * texScaleY()};
    const Point texEnd{cords.right() * texScaleX(), cords.bottom() * texScaleY()};
    const UIColor tint = UIColor::from(color(), alpha());
    for (std::size_t i = 1; i < mVecValues.size(); ++i) {
        const Point from = pointOf(i - 1);
        const Point to = pointOf(i);
        mRenderer->setQuadCorners(
            static_cast<int>(i - 1),
            {UIVertex::at(from, tint, {texStart.x, texEnd.y}), UIVertex::at({from.x, area.bottom()}, tint, texStart),
             UIVertex::at({to.x, area.bottom()}, tint, {texEnd.x, texStart.y}), UIVertex::at(to, tint, texEnd)});
    }
}

} // namespace quellan
