/*
 * Keeps the old page in place until the wait for the next one is over, then removes every sibling
 * from their parent and reveals it.
 */
#include "system/UI/PageSwitch.h"

namespace quellan {

void PageSwitch::turnTo(XDisplayObject& page) {
    mNext = &page;
    mWait = {};
    page.setVisible(page.parent()->numChildren() == 1);
}

void PageSwitch::update() {
    if (!mNext || !mWait.isOver(*mNext)) {
        return;
    }
    while (mNext->parent()->numChildren() > 1) {
        mNext->parent()->removeChildAt(mNext->parent()->getChildAt(0) == mNext ? 1 : 0);
    }
    mNext->setVisible(true);
    mNext = nullptr;
}

} // namespace quellan
