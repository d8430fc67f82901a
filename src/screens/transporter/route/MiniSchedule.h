#pragma once

#include <string_view>
#include <vector>

#include "enums/GoodType.h"
#include "screens/VeskScreen.h"

namespace quellan {

class Location;
class MiniScheduleLocationContainer;
class Transporter;

/// The quick send: puts transporters on a shuttle run with one good, between a location and one of the nearest that
/// take or make it. It offers the connections and the licences that the run lacks.
class MiniSchedule : public VeskScreen {
public:
    /// With `fetch` the location loads the good; otherwise it receives it.
    MiniSchedule(int locationId, GoodType good, bool fetch);
    std::string_view className() const override { return "screens.transporter::MiniSchedule"; }

    void close() override;

protected:
    void setUp() override;
    void onDispose() override;
    void onLoadComplete() override;

private:
    /// A send that may have to wait for earlier ones, a pop-up and a purchase, while the player goes on choosing or
    /// closes the screen.
    struct Order {
        int origin = 0;
        int destination = 0;
        GoodType good{};
        std::vector<Weak<Transporter>> transporters;
    };

    void showHeader();
    void stepGood(int step);
    void displayLocations();
    void choose(MiniScheduleLocationContainer* chosen);
    void showTransporters();
    void showWay();
    void selectAll();
    void onNewConnection();
    void updateAcceptButton();
    void showMarkers(bool shown);

    // MiniScheduleOrders.cpp
    void connectLocation();
    void placeOrder();
    static int missingLicences(const Order& order);
    static void checkLicences(const Order& order);
    static void offerLicences(const Order& order, int missing);
    static void buyAndSend(const Order& order, int licences);
    static void send(const Order& order);

    int mLocationId;
    GoodType mGood;
    bool mFetch;
    Weak<Location> mLocation;
    Weak<Location> mChosen;
    int mDistance = 0;
    Weak<XList> mLocationList;
    Weak<XList> mTransporterList;
    Ref<BaseObject> mHighlight;
    bool mHidesMarkers = false;
};

} // namespace quellan
