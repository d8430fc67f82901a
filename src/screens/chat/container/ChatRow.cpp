/*
 * Fits a row's height to its text: update() checks it unless mAutoAdjust is off, while
 * calcHeight() lays out and measures at once, whatever that flag says.
 */
#include "screens/chat/container/ChatRow.h"

#include <cmath>
#include <string>

#include "system/UI/XText.h"

namespace quellan {

namespace {

constexpr double PADDING = 5;

} // namespace

void ChatRow::setUp() {
    XContainer::setUp();
    mTxtMessage = findText("uiTxtMessage");
}

std::string ChatRow::message() const {
    return mTxtMessage ? mTxtMessage->text() : "";
}

void ChatRow::calcHeight() {
    if (mTxtMessage) {
        invalidateChildren();
        mTxtMessage->updateVertices();
        followText();
    }
}

void ChatRow::update() {
    XContainer::update();
    if (mAutoAdjust && mTxtMessage) {
        followText();
    }
}

void ChatRow::followText() {
    const double wanted = mTxtMessage->getTextHeight() + PADDING;
    // NaN equals nothing, so it needs its own test; an unchanged height must not invalidate the
    // row again.
    if (std::isnan(wanted) || wanted == height()) {
        return;
    }
    setHeight(wanted);
    invalidateRow();
}

} // namespace quellan
