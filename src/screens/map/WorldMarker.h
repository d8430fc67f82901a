#pragma once

#include <string_view>

#include "screens/map/Marker.h"

namespace quellan {

/// A small marker of the map's layer: built at once from a template of the loaded libraries, seen by the world's
/// camera, and smaller with distance.
class WorldMarker : public Marker {
public:
    WorldMarker() : Marker(INDEPENDENT) {}

    void update() override;

protected:
    void setUp() override;
    /// Returns the name of the template.
    virtual std::string_view layoutTemplate() const = 0;
};

} // namespace quellan
