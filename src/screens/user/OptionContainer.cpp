#include "screens/user/OptionContainer.h"

#include <utility>

#include "system/UI/XList.h"

namespace quellan {

void OptionContainer::setUp() {
    XContainer::setUp();
    setName(mKey);
}

void OptionContainer::setSelected(bool selected) {
    if (std::exchange(mSelected, selected) == selected) {
        return;
    }
    if (XDisplayObject* toggle = find("uiToggle")) {
        toggle->applyTemplate(selected ? "tToggleOn" : "tToggleOff");
    }
    dispatchSimpleXEvent(UPDATE_EVENT);
}

void OptionContainer::onAddedToList(XList& list) {
    XContainer::onAddedToList(list);
    registerXEventListener(list, XList::CONTAINER_SELECTED, &OptionContainer::onRowTapped);
}

void OptionContainer::onRemovedFromList() {
    releaseXEventListeners(parentList());
    XContainer::onRemovedFromList();
}

void OptionContainer::onRowTapped(XEvent& event) {
    if (event.subjectAs<OptionContainer>() == this) {
        setSelected(!mSelected);
    }
}

} // namespace quellan
