#include "screens/tutorial/steps/HabitatSteps.h"

#include "game/habitat/HabitatBuilding.h"
#include "screens/habitat/BuildingMiniInfo.h"
#include "screens/habitat/HabitatHotspot.h"
#include "screens/habitat/HabitatRenderer.h"
#include "screens/habitat/HabitatSelector.h"
#include "system/UI/XContainer.h"
#include "system/UI/XUIManager.h"

namespace quellan {

namespace {

/// The first mini info that passes the test, to which the camera then turns; or null.
template <class Test>
BuildingMiniInfo* turnToSite(Test passes) {
    if (const XDisplayObject* layer = XUIManager::instance().find("uiHabitatMiniInfoLayer")) {
        for (const Ref<XDisplayObject>& child : layer->children()) {
            if (auto* info = as<BuildingMiniInfo>(child); info && info->hotspot() && passes(*info)) {
                HabitatRenderer::instance().centerOn(info->hotspot()->id());
                return info;
            }
        }
    }
    return nullptr;
}

} // namespace

XDisplayObject* SelectEmptyHotspotStep::target() {
    const auto isFree = [this](const BuildingMiniInfo& info) {
        const HabitatBuilding* building = info.building();
        return (mHotspotId == ANY_HOTSPOT || info.hotspot()->id() == mHotspotId) &&
               (!building || (building->level() == 0 && !building->underConstruction()));
    };
    return visibleIn(turnToSite(isFree), targetName());
}

XDisplayObject* SelectBuildingStep::target() {
    BuildingMiniInfo* found =
        turnToSite([this](const BuildingMiniInfo& info) { return info.building() && info.building()->id() == mType; });
    return targetName().empty() ? found : visibleIn(found, targetName());
}

XDisplayObject* CollectBuildingStep::target() {
    const auto isReady = [](const BuildingMiniInfo& info) {
        return info.building() && info.building()->readyForCollect();
    };
    return visibleIn(turnToSite(isReady), targetName());
}

XDisplayObject* UpgradeBuildingStep::target() {
    XDisplayObject* button = TutorialStep::target();
    const HabitatSelector* panel = button ? button->ancestor<HabitatSelector>() : nullptr;
    return panel && panel->id() == mType ? button : nullptr;
}

XDisplayObject* SelectNewBuildingStep::target() {
    XContainer* row = scrollTo(fmt::format("buildingPack{}", enumValue(mType)));
    return row ? row->find(targetName()) : nullptr;
}

} // namespace quellan
