/*
 * Requests the player's hourly profits and plots the last day and the day before as two graphs on
 * one scale, with their sums. showProfits keeps the answer in mProfits, from which plotDay fills
 * the graphs and onHover later reads the hour under the pointer. Hovering is registered last, as
 * it needs both the profits and the finished scale.
 */
#include "screens/stats/StatsProfitOverview.h"

#include "game/profile/ProfileManager.h"
#include "platform/Clock.h"
#include "support/TimeUnits.h"
#include "system/UI/XGraph.h"
#include "system/UI/events/XUITouchAction.h"
#include "system/locale/Loca.h"
#include "system/network/NetRequest.h"
#include "system/utils/Utils.h"

#include <algorithm>
#include <cmath>
#include <ctime>

namespace quellan {

namespace {

constexpr int HOURS_PER_DAY = 24;
/// The days share one hour: the last point of the one is the first of the other.
constexpr int STEPS_PER_DAY = HOURS_PER_DAY - 1;

// Steps back whole hours, then cuts off the local minutes and seconds: at 14:25:10, one hour ago
// gives 13:00. Local time matters where the zone's offset is not a whole hour.
std::time_t startOfHour(int hoursAgo) {
    const double now = platform::Clock::current().epochMilliseconds() / 1000;
    const auto moment = static_cast<std::time_t>(now - hoursAgo * SECONDS_PER_HOUR);
    std::tm local{};
    localtime_r(&moment, &local);
    return moment - (local.tm_min * 60 + local.tm_sec);
}

} // namespace

void StatsProfitOverview::setUp() {
    VeskScreen::setUp();
    disableTransitions();
    load("StatsProfitOverview.xml");
}

void StatsProfitOverview::onLoadComplete() {
    VeskScreen::onLoadComplete();
    mGraph = find<XGraph>("uiGraph");
    mDiagram = find("uiImgDiagram");
    call("player/profits", {{"id", ProfileManager::instance().id()}}, &StatsProfitOverview::showProfits);
}

void StatsProfitOverview::showProfits(NetRequest& request) {
    mProfits = request.data()["profits"];
    XGraph& dayBefore = *find<XGraph>("uiGraphLastDay");
    const double sum = plotDay(*mGraph, HOURS_PER_DAY);
    // 24 + 23 = 47, so this graph covers hours 47 to 24 and the other one 24 to 1. Hour 24 is in
    // both sums.
    const double sumBefore = plotDay(dayBefore, HOURS_PER_DAY + STEPS_PER_DAY);
    // Must follow both plots, as it reads the extremes of their values.
    shareScale(dayBefore);

    findSafe("uiImgOverallRevenue")
        .setText("uiTxtValue", translate("SID_X_PER_HOUR", {Loca::currency(sum / HOURS_PER_DAY)}));
    findSafe("uiImgCurrentDay").setText("uiTxtValue", Loca::currency(sum));
    findSafe("uiImgLastDay").setText("uiTxtValue", Loca::currency(sumBefore));
    registerXEventListener(mDiagram, TOUCH_ACTION_EVENT, &StatsProfitOverview::onHover);
}

double StatsProfitOverview::plotDay(XGraph& graph, int oldestHour) const {
    double sum = 0;
    // Goes from the oldest hour to the newest, the order in which the graph gets its points. The
    // running hour 0 is left out, and an hour without a figure counts as 0.
    for (int hour = oldestHour; hour > oldestHour - HOURS_PER_DAY; --hour) {
        const double profit = mProfits[hour].toNumber(0);
        graph.addValue(profit);
        sum += profit;
    }
    return sum;
}

void StatsProfitOverview::shareScale(XGraph& dayBefore) {
    const double highest = std::max(mGraph->max(), dayBefore.max());
    const double lowest = std::min(mGraph->min(), dayBefore.min());
    // Only with equal limits can the heights of the two graphs be compared.
    for (XGraph* graph : {mGraph.get(), &dayBefore}) {
        graph->setMax(highest);
        graph->setMin(lowest);
    }
    setText("uiTxtMaxValue", Loca::currency(highest));
    setText("uiTxtMiddleValue", Loca::currency(roundHalfUp((highest + lowest) / 2)));
    setText("uiTxtMinValue", Loca::currency(lowest));
}

void StatsProfitOverview::onHover(XTouchActionEvent& event) {
    // Leaving the diagram keeps the marker at its last hour.
    if (event.action.type == XUITouchAction::MOVE_OUT) {
        return;
    }
    // One marker is made at the first hover and then moved.
    if (!mMarker) {
        mMarker = mDiagram->addElement(*templateLayout("tStatInfo"));
    }
    const Rectangle& box = mDiagram->bounds();
    // Snaps the pointer to the nearest of 24 points: a quarter of the width is 5.75, so step 6,
    // which is 18 hours ago.
    const int step = roundToInt(STEPS_PER_DAY * Utils::fSat(mDiagram->mouseX() / box.width));
    const int hoursAgo = HOURS_PER_DAY - step;
    const double profit = std::trunc(mProfits[hoursAgo].toNumber(0));
    const double share = (profit - mGraph->min()) / (mGraph->max() - mGraph->min());

    mMarker->setX(step * box.width / STEPS_PER_DAY);
    mMarker->findSafe("uiImgWhiteLine").setRelativeHeight(share);
    mMarker->findSafe("uiImgGrayLine").setRelativeHeight(1 - share);
    XDisplayObject& point = mMarker->findSafe("uiImgPoint");
    // Y runs downward, hence 1 - share; half the point's height centers it on the value.
    point.setY((1 - share) * box.height - point.height() / 2);
    // Steps 12 to 23, the right half, use the leftward template.
    mMarker->applyTemplate(step > STEPS_PER_DAY / 2 ? "tStatInfoLeftward" : "tStatInfoRightward");
    // An hour is labeled with its end: hour 1, the last full one, shows the start of the running
    // hour.
    mMarker->setText("uiTxtDate", Loca::timeByDate(startOfHour(hoursAgo - 1)));
    mMarker->setText("uiTxtRevenue", Loca::currency(profit));
}

} // namespace quellan
