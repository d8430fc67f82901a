#pragma once

#include "game/schedule/ScheduleEntry.h"
#include "system/UI/XContainer.h"

namespace quellan {

class Location;
class ScheduleEstimation;

/// One stop in the route editor: where it is, what is loaded and unloaded there, and the wait. Only the last stop can
/// be deleted, so a row keeps its place in the route.
class ScheduleContainer : public XContainer {
public:
    ScheduleContainer(XLibrary* context, const ScheduleEntry& stop, int index);

    void initDisplay(const ScheduleEntry& stop);
    /// With an estimate it also tells how much is unloaded an hour.
    void updateDisplay(const ScheduleEstimation* estimate = nullptr);

protected:
    void setUp() override;

private:
    void showDeleteButton();
    void deleteStop();
    void showConsumersOnRadar();

    ScheduleEntry mStop;
    int mIndex;
    Weak<Location> mLocation;
};

} // namespace quellan
