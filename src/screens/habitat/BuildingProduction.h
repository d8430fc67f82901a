#pragma once

#include <string>

#include "system/UI/XControlListener.h"

namespace quellan {

class Countdown;
class HabitatBuilding;

/// An amount of what the building produces: money, points, or a plain number.
std::string productionText(const HabitatBuilding& building, double amount);

/// The block of a mini info that shows how far a production has come, and collects it.
class BuildingProduction : public XControlListener {
public:
    BuildingProduction(XLibrary* miniInfo, HabitatBuilding* building);

    /// Once a second, from the mini info.
    void tick();

protected:
    void setUp() override;

private:
    void updateDisplay();
    void restartCountdown();
    void collect();

    Weak<HabitatBuilding> mBuilding;
    Ref<Countdown> mCountdown;
};

} // namespace quellan
