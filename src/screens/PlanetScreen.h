#pragma once

#include "screens/VeskScreen.h"

namespace quellan {

class Mesh3D;
class XRendererHook;

/// A screen that shows the turning planet in its element "uiHook", if its layout has one. The planet turns by the
/// clock, and so keeps its place while one such screen follows another.
class PlanetScreen : public VeskScreen {
public:
    void update() override;

    /// For what shows the planet next: those of the parent's screens do not fade with them, and would stand beside it.
    static void hidePlanets(const XDisplayObject& parent, const PlanetScreen* except = nullptr);

protected:
    void setUp() override;
    void onLoadComplete() override;
    void onArrival() override;

    bool mTiltsPlanet = true;

private:
    void showPlanet(XRendererHook& hook);
    void turnPlanet();

    Weak<Mesh3D> mPlanet;
};

} // namespace quellan
