/*
 * Maps a pixel rectangle on a page to texture coordinates, once at setup and again when the page
 * announces that it is about to be ready, and then tells its own listeners.
 */
#include "system/gfx/texture/SubTexture2D.h"

#include <optional>
#include <string>
#include <utility>

#include "support/Numbers.h"

namespace quellan {

SubTexture2D::SubTexture2D(Ref<BaseTexture> page, const Rectangle& rectangle, std::string name, const Rectangle& frame,
                           std::optional<Point> pageSize)
    : mPage(std::move(page)), mRectangle(rectangle), mName(std::move(name)), mFrame(frame), mPageSize(pageSize) {
    mWidth = toInt(frame.width);
    mHeight = toInt(frame.height);
}

void SubTexture2D::setUp() {
    // The inherited source is empty, so this loads nothing.
    Texture2D::setUp();
    registerXEventListener(mPage, READY_EVENT, &SubTexture2D::onPageReady);
    updateTextCoords();
}

void SubTexture2D::updateTextCoords() {
    const Point page =
        mPageSize.value_or(Point{static_cast<double>(mPage->width()), static_cast<double>(mPage->height())});
    // An unknown page size is 0 and would divide by zero. A 32 by 32 region at x 64, y 0 of a 256
    // by 128 page gives 0.25, 0, 0.125, 0.25.
    if (page.x > 0 && page.y > 0) {
        mTexCords = {mRectangle.x / page.x, mRectangle.y / page.y, mRectangle.width / page.x,
                     mRectangle.height / page.y};
    }
}

void SubTexture2D::onPageReady() {
    updateTextCoords();
    dispatchSimpleXEvent(READY_EVENT);
}

} // namespace quellan
