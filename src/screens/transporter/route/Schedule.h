#pragma once

#include <string_view>
#include <vector>

#include "screens/VeskScreen.h"

namespace quellan {

class ScheduleEstimation;
class ScheduleScout;
class Transporter;
struct ScheduleEvent;

/// The route editor. It shows the `ScheduleManager`'s route with its estimate and draws it on the map; the stops are
/// added on the map's markers. Closing the screen ends the editing, and the end of the editing closes the screen.
class Schedule : public VeskScreen {
public:
    static constexpr std::string_view STATE_MULTI = "multi";

    std::string_view className() const override { return "screens.transporter::Schedule"; }

    /// Whether the player is editing a route and sees the editor. The markers change with it.
    static bool isShown();
    /// Those that will drive the route. The screen shows the data of the first.
    static const SafeList<Ref<Transporter>>& vecTransporter();
    /// Whether sending the route again could fill a transporter better.
    static bool checkMissingForFree();

protected:
    void setUp() override;
    void onDispose() override;
    void onArrival() override;
    void onLoadComplete() override;
    void onScreenTransititonFinished() override;

private:
    void listen();
    void beginRoute();
    /// The estimate and the best route are the first transporter's.
    void followFirst();
    void onEditingEnded();
    void onStopChanged(ScheduleEvent& event);
    void onEstimate(XEvent& event);

    void showHeader();
    void updateScreen();
    void showRouteOnMap();
    void showEstimate(std::string_view time, std::string_view revenue, std::string_view amount);
    void showAcceptButton();
    void stackBlocks();

    void accept(XButton& button);
    void deleteAll();
    void buyMissing(XButton& button);

    // What the plus account adds (SchedulePlus.cpp).
    void toggleMulti();
    void fillFleet();
    void sortFleet();
    void selectAll();
    void onFleetRowChanged(XEvent& event);
    void onSelectionChanged();
    void showBestRevenue();
    void openScout();
    void onScoutRoute(XEvent& event);

    Weak<XList> mStopList;
    Weak<XList> mFleetList;
    Ref<ScheduleEstimation> mEstimate;
    std::vector<Ref<BaseObject>> mHighlights; ///< of the ways between the stops
    bool mSelectedAllBefore = false;
    /// Cleared when the editing ends, so that a screen that lingers for a frame cannot end the next one.
    bool mEditing = true;
};

} // namespace quellan
