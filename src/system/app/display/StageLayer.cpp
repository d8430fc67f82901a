/*
 * Keeps the stage's 2D picture in an overlay and renders it lazily. A change only raises a flag;
 * the next call to overlay() clears it and repaints once, however many changes came before.
 */
#include "system/app/display/StageLayer.h"

#include <utility>

#include "platform/paint/Canvas.h"
#include "support/Numbers.h"

namespace quellan {

void StageLayer::setStageSize(int width, int height) {
    change(mStageArea, Rectangle{0, 0, static_cast<double>(width), static_cast<double>(height)});
}

const platform::Overlay* StageLayer::overlay() {
    if (std::exchange(mChanged, false)) {
        repaint();
    }
    return mOverlay.pixels.empty() ? nullptr : &mOverlay;
}

void StageLayer::repaint() {
    // Edges are rounded outwards so that partly covered pixels stay in: from x 10.4 to 20.2 the
    // picture starts at 10 and is 11 wide. An empty area leaves no pixels, and overlay() then
    // returns null.
    const Rectangle area = intersect(paintedArea(), mStageArea);
    const int left = floorToInt(area.x);
    const int top = floorToInt(area.y);
    platform::Picture picture;
    if (!area.isEmpty()) {
        picture = platform::Picture::filled(ceilToInt(area.right()) - left, ceilToInt(area.bottom()) - top);
        paint(platform::Canvas(picture).moved({-static_cast<double>(left), -static_cast<double>(top)}));
    }
    mOverlay = {left, top, picture.width, picture.height, std::move(picture.pixels), mOverlay.revision + 1};
}

} // namespace quellan
