#pragma once

#include "enums/GoodType.h"
#include "system/UI/PooledRow.h"

namespace quellan {

class Location;

/// A place that the quick send offers as the other end of the run.
class MiniScheduleLocationContainer : public PooledRow<MiniScheduleLocationContainer> {
public:
    /// The row was pressed.
    static constexpr EventType SELECTION_EVENT = "ContainerSelectionEvent";

    explicit MiniScheduleLocationContainer(XLibrary* context) : PooledRow(context, "tLocationContainer") {}

    /// The distance is in track costs.
    void setContainerData(Location& location, int distance, GoodType good);
    Location* getLocationData() const { return mLocation; }
    int distance() const { return mDistance; }
    /// Built, and within the player's reach.
    bool available() const;

    bool selected() const { return mSelected; }
    /// Tells nobody.
    void setSelected(bool selected);

    void recycle() override;

protected:
    void setUp() override;

private:
    void updateDisplay();

    Weak<Location> mLocation;
    int mDistance = 0;
    GoodType mGood{};
    bool mSelected = false;
};

} // namespace quellan
