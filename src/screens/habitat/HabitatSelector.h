#pragma once

#include <cstddef>
#include <string_view>

#include "enums/AttributeType.h"
#include "enums/BuildingType.h"
#include "screens/map/Marker.h"

namespace quellan {

class Countdown;
class HabitatBuilding;
class HabitatHotspot;

/// The detail panel of one building: what it gives now and at its next level and, for its owner, all that can be done
/// with it. It stands over the building's site as far as the window allows.
class HabitatSelector : public Marker {
public:
    HabitatSelector(const HabitatHotspot& hotspot, HabitatBuilding* building);

    std::string_view className() const override { return "screens.habitat::HabitatSelector"; }
    BuildingType id() const;
    void updateDisplay();

    void setX(double x) override;
    void setY(double y) override;

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void handleButtons();
    void onBuildingUpdate();

    void showDescription();
    void showBoni();
    void showFunction();
    void showNextStep();
    void restartCountdowns();
    void stackRows();

    void showPlusBoni();
    void addModifierLines(AttributeType attribute);
    void addBonusLine(AttributeType attribute, std::string_view amount, std::string_view icon);

    void showIntervalChoice(bool shown);
    void fillIntervalButtons();
    void chooseInterval(std::size_t index);

    Weak<HabitatBuilding> mBuilding;
    Ref<Countdown> mBuildCountdown;
    Ref<Countdown> mProductionCountdown;
};

} // namespace quellan
