/*
 * Shows a watched player's transporters as rows that are made from a queue, at most one per frame
 * and spaced by a timer. Transporters present at set-up and those announced later share that
 * queue. Rows are stacked by hand, and the container's height follows from them and from whether
 * they are folded away.
 */
#include "screens/transporter/TransporterWatchContainer.h"

#include <cstdint>

#include "game/data/TransporterView.h"
#include "game/manager/TransporterManager.h"
#include "game/world/entities/Transporter.h"
#include "screens/player/PlayerContainer.h"
#include "screens/transporter/TransporterContainer.h"
#include "system/clock/ClockManager.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

constexpr std::uint32_t ROW_INTERVAL = 100; ///< milliseconds
constexpr double ROW_GAP = 8;

} // namespace

TransporterWatchContainer::TransporterWatchContainer(XLibrary* context, TransporterView& view)
    : XContainer(context, templateLayout("tWatchContainer")), mView(&view) {}

void TransporterWatchContainer::setUp() {
    XContainer::setUp();
    mHook = find("uiTransporterHook");
    findSafe("uiPlayerContainer").addChild(make<PlayerContainer>(&context()))->setPlayerId(mView->id());
    mView->transporters().forEach([this](Transporter& transporter) { mQueue.emplace_back(&transporter); });
    registerXEventListener(mView, TransporterView::NEW_TRANSPORTER,
                           [this](XEvent& event) { mQueue.emplace_back(event.subjectAs<Transporter>()); });
    registerXEventListener(ClockManager::instance(), ClockManager::UPDATE_EVENT, &TransporterWatchContainer::onFrame);
    onClick("uiBtFold", &TransporterWatchContainer::toggleFold);
    // The id is copied, so the button does not need the view to be alive when it is clicked.
    onClick("uiBtRemove", [playerId = mView->id()] { TransporterManager::instance().removeView(playerId); });
}

void TransporterWatchContainer::onFrame() {
    if (Utils::timer() > mNextRowTime && !mQueue.empty()) {
        mNextRowTime = Utils::timer() + ROW_INTERVAL;
        // A transporter that went while it was queued leaves a null reference. It is dropped all
        // the same and uses up its turn.
        if (Transporter* transporter = mQueue.front()) {
            addRow(*transporter);
        }
        mQueue.pop_front();
    }
    if (mHook->numChildren() != mStackedRows) {
        stackRows(); // The row of a transporter that was sold has gone.
    }
}

void TransporterWatchContainer::addRow(Transporter& transporter) {
    mHook->addChild(make<TransporterContainer>(&context(), "tWatchTransporterContainer"))
        ->setContainerData(transporter);
    stackRows();
}

void TransporterWatchContainer::stackRows() {
    // Two rows of height 50 land at 0 and 58 and add up to 116, the gap after the last one
    // included. The container is then 316 high, or 200 when folded.
    double stacked = 0;
    for (XDisplayObject* row : mHook->children()) {
        row->setY(stacked);
        stacked += row->height() + ROW_GAP;
    }
    // onFrame compares against this count, so it has to be renewed with each stacking or the rows
    // would be laid out again every frame.
    mStackedRows = mHook->numChildren();
    setHeight(MIN_HEIGHT + (mHook->visible() ? stacked : 0));
    invalidateRow();
}

void TransporterWatchContainer::toggleFold() {
    // Folding only hides the hook. Its rows remain and are still positioned, and new ones keep
    // coming in, so unfolding needs no rebuilding.
    mHook->setVisible(!mHook->visible());
    setLabel("uiBtFold", mHook->visible() ? "SID_BTN_FOLD" : "SID_BTN_UNFOLD");
    stackRows();
}

} // namespace quellan
