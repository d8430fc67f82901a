/*
 * A tap flips the value, then reports it to event listeners and to the nearest control listener.
 */
#include "system/UI/XCheckButton.h"

#include "system/UI/XControlListener.h"

namespace quellan {

void XCheckButton::setValue(bool value) {
    if (value != mValue) {
        setState(value ? "set" : "unset");
        mValue = value;
    }
}

void XCheckButton::onAction() {
    // Flipped before the events go out, so handlers read the new value.
    setValue(!mValue);
    dispatchSimpleXEvent(mValue ? CHECK_SET_EVENT : CHECK_UNSET_EVENT);
    dispatchSimpleXEvent(CHECK_CHANGE_EVENT);
    if (XControlListener* listener = controlListener()) {
        listener->onCheckChange(*this);
    }
}

} // namespace quellan
