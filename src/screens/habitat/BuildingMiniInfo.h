#pragma once

#include <string_view>

#include "screens/map/Marker.h"
#include "system/clock/ITickObject.h"

namespace quellan {

class BuildingConstruction;
class BuildingProduction;
class HabitatBuilding;
class HabitatHotspot;
struct XTouchActionEvent;

/// The small panel that floats at a build site: the building's level, name, production and construction, or the
/// invitation to build. Pressing it opens the detail panel or the building choice. Its hotspot owns it.
class BuildingMiniInfo : public Marker, public ITickObject {
public:
    explicit BuildingMiniInfo(HabitatHotspot* hotspot);

    std::string_view className() const override { return "screens.habitat::BuildingMiniInfo"; }

    HabitatHotspot* hotspot() const { return mHotspot; }
    /// Null on an empty site.
    HabitatBuilding* building() const { return mBuilding; }
    void setBuilding(HabitatBuilding* building);

    void tick() override;

protected:
    void setUp() override;

private:
    void updateDisplay();
    void updateLevel();
    /// Makes or removes a block, and gives it if it is wanted.
    XDisplayObject* keepBlock(Weak<XDisplayObject>& block, bool wanted, std::string_view look, std::string_view parent);
    template <class Block>
    void keepBlock(Weak<Block>& block, bool wanted);
    void stackBlocks();
    void onPointer(XTouchActionEvent& event);
    void open();

    Weak<HabitatHotspot> mHotspot;
    Weak<HabitatBuilding> mBuilding;
    Weak<XDisplayObject> mLevelBlock;
    Weak<XDisplayObject> mNameBlock;
    Weak<XDisplayObject> mNewBlock;
    Weak<BuildingProduction> mProduction;
    Weak<BuildingConstruction> mConstruction;
};

} // namespace quellan
