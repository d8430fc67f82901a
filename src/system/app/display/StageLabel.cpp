#include "system/app/display/StageLabel.h"

#include "platform/paint/Canvas.h"
#include "support/Text.h"

namespace quellan {

platform::TextLayout StageLabel::layout() const {
    return mFormat.layOut(decodeUtf8(mText), width(), true);
}

void StageLabel::paint(const platform::Canvas& canvas) {
    // Accents on capitals reach above the first line.
    const double headroom = mFormat.size / 4.0;
    canvas.clipped({0, -headroom, width(), height() + headroom}).drawText(layout(), {}, {mFormat.color});
}

} // namespace quellan
