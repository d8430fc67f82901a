/*
 * Paints a picture at the object's size, keeping the last stretched copy so that it is scaled
 * again only when the size in whole pixels changes.
 */
#include "system/app/display/StageBitmap.h"

#include <utility>

#include "platform/paint/Canvas.h"
#include "support/Numbers.h"

namespace quellan {

StageBitmap::StageBitmap(platform::Picture picture) : mPicture(std::move(picture)) {
    setSize(mPicture.width, mPicture.height);
}

void StageBitmap::paint(const platform::Canvas& canvas) {
    // Widths of 100.2 and 100.4 both round to 100 and share one copy.
    const int pixelWidth = roundToInt(width());
    const int pixelHeight = roundToInt(height());
    if (pixelWidth == mPicture.width && pixelHeight == mPicture.height) {
        canvas.drawPicture(mPicture);
        return;
    }
    if (pixelWidth != mStretched.width || pixelHeight != mStretched.height) {
        mStretched = platform::scalePicture(mPicture, pixelWidth, pixelHeight);
    }
    canvas.drawPicture(mStretched);
}

} // namespace quellan
