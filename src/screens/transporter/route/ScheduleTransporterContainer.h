#pragma once

#include <optional>

#include "game/utils/GoodUtils.h"
#include "screens/transporter/TransporterContainer.h"
#include "system/UI/PooledRow.h"

namespace quellan {

class Factory;
class Location;

/// A transporter's row that a tap selects, with the revenue that it would earn on a shuttle run.
class ScheduleTransporterContainer : public TransporterContainer {
public:
    /// After every change of the selection.
    static constexpr EventType UPDATE_EVENT = "ScheduleTransporterContainer:update";
    /// Follows when the row has become selected.
    static constexpr EventType SELECTION_EVENT = "ScheduleTransporterContainer:selection";

    /// The run to reckon with. Without both ends, the revenue is whatever `setProfit` is given.
    struct Run {
        Location* source = nullptr;
        Location* destination = nullptr;
        GoodType good = NO_GOOD;
        double distance = 0; ///< in track costs, one way
    };

    /// A row of that class, from its pool if that has one.
    template <class Row = ScheduleTransporterContainer>
    static Ref<Row> create(XLibrary* context, Transporter& transporter, const Run& run) {
        return takeRow<Row>(context, transporter, run);
    }
    explicit ScheduleTransporterContainer(XLibrary* context) : TransporterContainer(context) {}

    /// Also unselects the row.
    void setContainerData(Transporter& transporter, const Run& run);
    void updateDisplay();
    void setProfit(double revenuePerHour);

    bool selected() const { return mSelected; }
    void setSelected(bool selected);

    void onAddedToList(XList& list) override;
    void onRemovedFromList() override;
    void recycle() override;

protected:
    void setUp() override;

    std::optional<double> mExpectedRevenue;

private:
    void forgetRun();

    bool mSelected = false;
    Weak<Factory> mSource;
    Weak<Location> mDestination;
    GoodType mGood = NO_GOOD;
    double mDistance = 0;
};

} // namespace quellan
