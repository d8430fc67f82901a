#pragma once

#include "screens/VeskScreen.h"

namespace quellan {

class TurningPlanet;

/// A screen that shows the turning planet in its element "uiHook", if its layout has one.
class PlanetScreen : public VeskScreen {
public:
    explicit PlanetScreen(ScreenTraits traits = {}) : VeskScreen(traits) {}

    void update() override;

protected:
    void onLoadComplete() override;

    bool mTiltsPlanet = true;

private:
    Weak<TurningPlanet> mPlanet;
};

} // namespace quellan
