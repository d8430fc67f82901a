/*
 * Fills one row of the building choice and starts the construction when its price button is
 * pressed. setUp() writes the texts for level 1 and hangs the model into the row's renderer hook,
 * whose PREDRAW event then turns it. A purchase goes to the building itself, and BOUGHT tells the
 * listening screen.
 */
#include "screens/habitat/ChooseBuildingContainer.h"

#include <memory>
#include <string_view>

#include "game/habitat/HabitatBuilding.h"
#include "screens/habitat/HabitatHotspot.h"
#include "support/Numbered.h"
#include "system/UI/XButton.h"
#include "system/UI/XLibrary.h"
#include "system/UI/XRendererHook.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/locale/Loca.h"
#include "system/math/PerspectiveCamera.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

constexpr double PREVIEW_SCALE = 0.2;
constexpr V3D PREVIEW_EYE{5, 5, 5};
constexpr double DEGREES_PER_MILLISECOND = 0.03;

std::string_view bonusIcon(BuildingType type) {
    switch (type) {
        case BuildingType::RESEARCH:
            return "nice_research";
        case BuildingType::ITEMFACTORY:
            return "nice_plugin";
        case BuildingType::REFINERY:
        case BuildingType::APARTMENTS:
            return "nice_points";
        case BuildingType::GOOD_SOLID:
            return "icon_element_solid";
        case BuildingType::GOOD_LIQUID:
            return "icon_element_liquid";
        case BuildingType::GOOD_GAS:
            return "icon_element_gas";
        default:
            return "nice_money";
    }
}

} // namespace

ChooseBuildingContainer::ChooseBuildingContainer(XLibrary* context, int hotspotId, HabitatBuilding* building)
    : XContainer(context, templateLayout("tContainer")), mHotspotId(hotspotId), mBuilding(building) {}

void ChooseBuildingContainer::setUp() {
    XContainer::setUp();
    setName(numbered("buildingPack", enumValue(mBuilding->id())));
    setPlainText("uiTxtPackageName", mBuilding->name());
    setText("uiTxtPackageDesc", mBuilding->desc());
    setPlainText("uiTxtLevel", translate("SID_LEVEL_SHORT", {1}));
    setLabel("uiBtMoneyBuy", Loca::currency(mBuilding->price()));
    setImage("uiImgBonusIcon", bonusIcon(mBuilding->id()));
    int line = 0;
    // These are the bonuses of level 1, the level a purchase leads to, and their fields are
    // counted from 0.
    for (const BuildingBonus& bonus : mBuilding->getBoni(1)) {
        setPlainText(numbered("uiTxtBonus", line++), bonus.string());
    }
    showPreview();
    onClick("uiBtMoneyBuy", &ChooseBuildingContainer::buy);
}

void ChooseBuildingContainer::showPreview() {
    auto* hook = find<XRendererHook>("uiHook");
    const auto camera = std::make_shared<PerspectiveCamera>();
    camera->lookAt(V3D::ZERO, PREVIEW_EYE);
    // Kept as a member because turnPreview() needs the model again at each PREDRAW.
    mPreview = registerObject(makeBuildingMesh(*mBuilding, PREVIEW_SCALE));
    hook->setCamera(camera);
    hook->setExtraRenderer(mPreview);
    registerXEventListener(hook, XRendererHook::PREDRAW, &ChooseBuildingContainer::turnPreview);
}

void ChooseBuildingContainer::turnPreview() {
    // The angle comes from the clock and is not summed up per frame, so the frame rate does not
    // change the speed: 0.03 degrees per millisecond make 30 per second, a full turn in 12
    // seconds.
    mPreview->setRotationY(Utils::timer() * DEGREES_PER_MILLISECOND);
}

void ChooseBuildingContainer::buy(XButton& button) {
    // The site is set first, so that the building has it when upgrade() runs.
    mBuilding->setHotspotId(mHotspotId);
    mBuilding->upgrade(&button);
    dispatchSimpleXEvent(BOUGHT);
}

} // namespace quellan
