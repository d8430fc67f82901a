#pragma once

#include "system/gfx/RenderObject.h"
#include "system/math/Base3D.h"

namespace quellan {

class BuildingMiniInfo;
class HabitatBuilding;
class Mesh3D;
class MeshRenderer;

/// One build site of the habitat scene: it draws the building that stands on it, and owns the mini info beside it.
class HabitatHotspot : public RenderObject {
public:
    static constexpr int NUM_HOTSPOTS = 11;

    /// From 1 to `NUM_HOTSPOTS`. The scene must know its screen by now.
    explicit HabitatHotspot(int id) : mId(id) {}

    int id() const { return mId; }
    const Base3D& base() const { return mBase; }
    /// 1 when the mini info floats above the site, -1 when it hangs below.
    int uiHeight() const;
    BuildingMiniInfo* miniInfo() const { return mMiniInfo; }

    /// Null empties the site.
    void setBuilding(HabitatBuilding* building);
    void reset() { setBuilding(nullptr); }
    /// The building swells and brightens a little while it is selected.
    void setSelection(bool on) { mSelectionTarget = on ? 1 : 0; }

protected:
    void setUp() override;
    void preDraw() override;

private:
    void stepSelection();

    int mId;
    Base3D mBase;
    Ref<Mesh3D> mMesh;
    Ref<BuildingMiniInfo> mMiniInfo;
    double mSelectionFactor = 0;
    double mSelectionTarget = 0;
};

/// A new model of the building, standing on the origin.
Ref<Mesh3D> makeBuildingMesh(const HabitatBuilding& building, double scale);

} // namespace quellan
