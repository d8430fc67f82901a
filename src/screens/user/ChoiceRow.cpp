/*
 * A row listens to its list while it is in it, so one tap reaches every row: the tapped one
 * selects itself and the others deselect themselves.
 */
#include "screens/user/ChoiceRow.h"

namespace quellan {

void ChoiceRow::setSelected(bool selected) {
    mSelected = selected;
    applyTemplate(selected ? "tChoiceTaken" : "tChoiceOpen");
}

void ChoiceRow::setRecommended(bool recommended) {
    setVisible("uiImgGlow", recommended);
    setVisible("uiTxtRecommended", recommended);
}

void ChoiceRow::onAddedToList(XList& list) {
    XContainer::onAddedToList(list);
    registerXEventListener(list, XList::CONTAINER_SELECTED, &ChoiceRow::onRowTapped);
}

void ChoiceRow::onRemovedFromList() {
    releaseXEventListeners(parentList());
    XContainer::onRemovedFromList();
}

} // namespace quellan
