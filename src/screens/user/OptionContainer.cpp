/*
 * Keeps the on or off state of an option row and reports each change of it.
 */
#include "screens/user/OptionContainer.h"

#include <utility>

namespace quellan {

void OptionContainer::setUp() {
    XContainer::setUp();
    setName(mKey);
}

void OptionContainer::setSelected(bool selected) {
    // Setting the state that the row already has ends here, without an event.
    if (std::exchange(mSelected, selected) == selected) {
        return;
    }
    if (XDisplayObject* toggle = find("uiToggle")) {
        toggle->applyTemplate(selected ? "tToggleOn" : "tToggleOff");
    }
    dispatchSimpleXEvent(UPDATE_EVENT);
}

void OptionContainer::select() {
    XContainer::select();
    setSelected(!mSelected);
}

} // namespace quellan
