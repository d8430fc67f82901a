#pragma once

namespace quellan {

class HabitatBuilding;

/// The build sites, as the habitat model sees them. The scene hooks in while the habitat mode is active.
class HabitatScene {
public:
    virtual ~HabitatScene() = default;

    /// Empties every site.
    virtual void resetHotspots() {}
    /// Puts a building, or none, on a site. A number that names no site is ignored.
    virtual void placeBuilding(int /*hotspotId*/, HabitatBuilding* /*building*/) {}
};

} // namespace quellan
