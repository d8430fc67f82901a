/*
 * Moves a repaint request from a changed object up through its parents, one virtual call at a
 * time, until an override such as StageLayer's records it. An object without a parent drops the
 * request.
 */
#include "system/app/display/StageObject.h"

#include "system/app/display/StageContainer.h"

namespace quellan {

void StageObject::setFrame(const Rectangle& frame) {
    setPosition({frame.x, frame.y});
    setSize(frame.width, frame.height);
}

void StageObject::removeFromParent() {
    if (mParent) {
        mParent->removeChild(*this);
    }
}

void StageObject::invalidate() {
    if (mParent) {
        static_cast<StageObject*>(mParent)->invalidate();
    }
}

void StageObject::onDispose() {
    removeFromParent();
    XEventDispatcher::onDispose();
}

} // namespace quellan
