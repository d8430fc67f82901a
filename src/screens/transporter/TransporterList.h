#pragma once

#include <string_view>

#include "screens/VeskScreen.h"
#include "system/basic/SafeList.h"
#include "system/clock/ITickObject.h"

namespace quellan {

class Transporter;
class TransporterView;

/// The player's fleet in the overlay's right block: a row for each transporter, the total revenue, and the actions on
/// all of them. It fills its parent.
class TransporterList : public VeskScreen, public ITickObject {
public:
    TransporterList() : VeskScreen({.closeable = false, .closeScreens = false}) {}
    std::string_view className() const override { return "screens.transporter::TransporterList"; }

    /// Its row comes before the next draw, together with those of all others that arrive until then.
    void addTransporter(Transporter& transporter);
    void update() override;
    void tick() override;

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void onNewTransporter(XEvent& event);
    void onRemovedTransporter(XEvent& event);
    void showArrivals();
    void showTotals();
    void showFreeSlot();
    void sortRows();
    void askToRepairAll(XButton& button);
    void boostAll(XButton& button);

    Weak<TransporterView> mFleet;
    Weak<XList> mList;
    /// Kept, because a search by name would go through every row.
    Weak<XText> mRevenueText;
    Weak<XDisplayObject> mRepairButton;
    SafeList<Weak<Transporter>> mArrivals;
    bool mTotalsOutdated = false;
    int mRepairCosts = -1;
    int mOverallRevenue = -1;
    unsigned mTickCount = 0;
};

} // namespace quellan
