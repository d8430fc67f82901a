/*
 * Draws a tab button and reports a tap as an event with the tab's id. The owner then calls
 * updateState on its buttons, which sets their colors and whether they can be tapped.
 */
#include "screens/stats/StatisticsButtonContainer.h"

namespace quellan {

namespace {

constexpr double UNAVAILABLE_ALPHA = 0.75;

} // namespace

void StatisticsButtonContainer::setUp() {
    XContainer::setUp();
    setText("uiTxtLabel", mText);
    setAlpha(mAvailable ? 1 : UNAVAILABLE_ALPHA);
    setTappable(mAvailable);
    onClick("uiBtStatistics", [this] { dispatchSimpleXEvent(SELECTION, Value(mId)); });
}

void StatisticsButtonContainer::updateState(int chosenId) {
    const bool chosen = chosenId == mId;
    findSafe("uiBtStatistics").applyTemplate(chosen ? "tContainerBoxBlue" : "tContainerBoxWhite");
    findSafe("uiTxtLabel").applyTemplate(chosen ? "tFontWhite" : mAvailable ? "tFontBlue" : "tFontGray");
    // The chosen tab takes no taps, so its page is not built again.
    setTappable(mAvailable && !chosen);
}

void StatisticsButtonContainer::setTappable(bool tappable) {
    setClickable(tappable);
    setEnabled("uiBtStatistics", tappable);
}

} // namespace quellan
