/*
 * Keeps one block per watched fleet in the list, driven by the manager's VIEW_ADDED and
 * VIEW_REMOVED events. Listening starts after the layout has loaded, since both handlers work on
 * the list that is looked up there. Each handler ends by deciding anew, from the length of the
 * list, whether the notice shows.
 */
#include "screens/transporter/TransporterWatchList.h"

#include "game/data/TransporterView.h"
#include "game/manager/TransporterManager.h"
#include "screens/transporter/TransporterWatchContainer.h"
#include "system/UI/XList.h"

namespace quellan {

void TransporterWatchList::setUp() {
    VeskScreen::setUp();
    disableTransitions();
    load("TransporterWatchList.xml");
}

void TransporterWatchList::onLoadComplete() {
    VeskScreen::onLoadComplete();
    mList = findList("uiList");
    TransporterManager& fleets = TransporterManager::instance();
    registerXEventListener(fleets, TransporterManager::VIEW_ADDED, &TransporterWatchList::onViewAdded);
    registerXEventListener(fleets, TransporterManager::VIEW_REMOVED, &TransporterWatchList::onViewRemoved);
}

void TransporterWatchList::onViewAdded(XEvent& event) {
    mList->addContainer(make<TransporterWatchContainer>(this, *event.subjectAs<TransporterView>()));
    showNoticeIfEmpty();
}

void TransporterWatchList::onViewRemoved(XEvent& event) {
    for (TransporterWatchContainer* block : mList->rows<TransporterWatchContainer>()) {
        // A block whose view is already gone is disposed of as well, whichever view the event
        // names.
        if (!block->view() || block->view() == event.subject) {
            block->dispose();
        }
    }
    showNoticeIfEmpty();
}

void TransporterWatchList::showNoticeIfEmpty() {
    setVisible("uiWarningImage", mList->length() == 0);
}

} // namespace quellan
