#pragma once

#include <string_view>

#include "screens/VeskScreen.h"

namespace quellan {

class XGraph;
struct XTouchActionEvent;

/// The statistics' tab that draws the hourly revenue of the last day over that of the day before.
class StatsProfitOverview : public VeskScreen {
public:
    StatsProfitOverview() : VeskScreen({.closeable = false}) {}

    std::string_view className() const override { return "screens.stats::StatsProfitOverview"; }

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void showProfits(NetRequest& request);
    /// Plots the day that begins this many hours ago, and returns its sum.
    double plotDay(XGraph& graph, int oldestHour) const;
    void shareScale(XGraph& dayBefore);
    void onHover(XTouchActionEvent& event);

    Value mProfits; ///< by hours ago
    Weak<XGraph> mGraph;
    Weak<XDisplayObject> mDiagram;
    Weak<XDisplayObject> mMarker;
};

} // namespace quellan
