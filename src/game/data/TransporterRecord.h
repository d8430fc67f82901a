#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/schedule/ScheduleEntry.h"
#include "support/Numbers.h"

namespace quellan {

/// What the server last said about one transporter.
struct TransporterRecord {
    static constexpr int NO_ORIGIN = -1;
    static constexpr int NO_DESTINATION = -2;

    /// The ends of the current leg; equal when there is none to run.
    int origin = NO_ORIGIN;
    int destination = NO_DESTINATION;
    std::optional<std::vector<ScheduleEntry>> stops;

    /// Departure and arrival in seconds from `timestamp`, the timer value at which they were received.
    double startTime = 0;
    double arrivalTime = 0;
    std::int64_t timestamp = 0;

    GoodType goodType = NO_GOOD;
    int goodAmount = 0;
    /// The containers assigned to the transporter.
    std::map<GoodType, int> containers;

    /// In percent.
    double condition = NOT_A_NUMBER;
    double repairCosts = 0;
    double profitHour = -1;
    std::vector<double> profits;
    /// The first half of `profits` against the second; 0 means no change.
    double profitTendency = 0;

    bool boost = false;
    bool active = true;
    bool restricted = false;
    double speed = 0;
    /// Which of its type's upgrades it has, by index. Without the list, the player's research decides.
    std::optional<std::vector<int>> upgrades;
    /// The plugin slots' item ids. Only the first slot is used.
    std::vector<int> slots{0};
    std::string name;

    /// Takes the keys that are present. Only the load and `restricted` are reset by their absence.
    void apply(const Value& data);

    /// False, with a warning, for a record that names a type or a good that the game does not have.
    static bool check(const Value& data);

private:
    void applyLeg(const Value& data);
    void applyLoad(const Value& data);
    void applyEarnings(const Value& data);
    void applyEquipment(const Value& data);
};

} // namespace quellan
