#pragma once

#include "system/UI/XContainer.h"

namespace quellan {

class HabitatBuilding;
class Mesh3D;

/// One offer of the building choice, with a turning model. It is named "buildingPack" and the type's number.
class ChooseBuildingContainer : public XContainer {
public:
    /// The construction has been asked for; the answer is still to come.
    static constexpr EventType BOUGHT = "ChooseBuildingContainer::bought";

    ChooseBuildingContainer(XLibrary* context, int hotspotId, HabitatBuilding* building);

protected:
    void setUp() override;

private:
    void showPreview();
    void turnPreview();
    void buy(XButton& button);

    int mHotspotId;
    Weak<HabitatBuilding> mBuilding;
    Ref<Mesh3D> mPreview;
};

} // namespace quellan
