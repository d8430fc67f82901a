#pragma once

#include "screens/VeskScreen.h"

namespace quellan {

class TurningPlanet;

/// A screen that shows the turning planet in its element "uiHook", if its layout has one. The planet keeps its place
/// while one such screen follows another.
class PlanetScreen : public VeskScreen {
public:
    /// For what shows the planet next: those of the parent's screens do not fade with them, and would stand beside it.
    static void hidePlanets(const XDisplayObject& parent, const PlanetScreen* except = nullptr);

protected:
    void setUp() override;
    void onLoadComplete() override;
    void onArrival() override;

    bool mTiltsPlanet = true;

private:
    Weak<TurningPlanet> mPlanet;
};

} // namespace quellan
