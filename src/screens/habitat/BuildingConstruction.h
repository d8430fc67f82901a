#pragma once

#include <string_view>

#include "system/UI/XControlListener.h"

namespace quellan {

class Countdown;
class HabitatBuilding;

/// The text key for what premium currency would do to the running construction: end it, or shorten it.
std::string_view quickenLabel(const HabitatBuilding& building);

/// The block of a mini info that shows a running construction, and lets its owner hurry or cancel it.
class BuildingConstruction : public XControlListener {
public:
    BuildingConstruction(XLibrary* miniInfo, HabitatBuilding* building);

    /// Once a second, from the mini info.
    void tick();

protected:
    void setUp() override;

private:
    void updateDisplay();
    void askToCancel();

    Weak<HabitatBuilding> mBuilding;
    Ref<Countdown> mCountdown;
};

} // namespace quellan
