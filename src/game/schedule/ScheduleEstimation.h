#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "game/schedule/ScheduleEntry.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

class Location;
class Transporter;

/// What a route would yield with one transporter. It follows the list of stops as that is edited, and computes anew
/// whenever the transporter or one of the route's locations gets data.
class ScheduleEstimation : public XEventDispatcher {
public:
    /// The data has `time` and `wait` in seconds per round, and `revenue` and `amount` per hour. Sent only for a route
    /// that ends by unloading, and a transporter that can move.
    static constexpr EventType UPDATE_EVENT = "ScheduleEstimation::update";

    ScheduleEstimation(Weak<Transporter> transporter, std::shared_ptr<const std::vector<ScheduleEntry>> schedule)
        : mTransporter(transporter), mSchedule(std::move(schedule)) {}

    bool isFor(const Transporter& transporter) const { return mTransporter.refersTo(&transporter); }
    /// Asks for the locations whose data is stale, and computes from what is there.
    void refresh();

    /// Seconds per round: on the way, waiting, and both.
    double time() const { return mRound.time; }
    double wait() const { return mRound.wait; }
    double overall() const { return mRound.time + mRound.wait; }

protected:
    void setUp() override;

private:
    struct Round {
        double time = 0;
        double wait = 0;
        double revenue = 0;
        double amount = 0;
        bool endsUnloaded = false;
    };

    void recompute();
    void addStop(const ScheduleEntry& stop, Location& location, Location* next);

    Weak<Transporter> mTransporter;
    std::shared_ptr<const std::vector<ScheduleEntry>> mSchedule;
    Round mRound;
};

} // namespace quellan
