#pragma once

#include <optional>

#include "enums/GoodType.h"
#include "system/UI/XControlListener.h"

namespace quellan {

class Camera3D;
class Location;

/// One marker of the radar. Inside the radar's ring it floats over its location and fades towards the middle; outside,
/// it is pulled onto the ring, where a tap sends the camera to the location.
class RadarObject : public XControlListener {
public:
    RadarObject(XLibrary* context, Location* location, GoodType good);

    /// Sets the marker's size and opacity for a world position, and gives its point on the canvas. None when the
    /// position is out of range.
    std::optional<Point> project(const V3D& position, const Camera3D& camera);
    void update() override;

protected:
    void setUp() override;

private:
    Weak<Location> mLocation;
    GoodType mGood;
};

} // namespace quellan
