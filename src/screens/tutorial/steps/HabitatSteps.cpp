/*
 * Finds what to mark for tasks in the habitat: an empty site, a building, something to collect, or
 * a button in a panel. The first three share `turnToSite()`, which moves the camera as a side
 * effect, so asking for a target is not a mere query. Whether a site is free is read from the
 * habitat's model, not from the scene.
 */
#include "screens/tutorial/steps/HabitatSteps.h"

#include <algorithm>

#include "game/habitat/HabitatBuilding.h"
#include "game/habitat/HabitatManager.h"
#include "game/profile/BonusManager.h"
#include "game/profile/ProfileManager.h"
#include "screens/habitat/BuildingMiniInfo.h"
#include "screens/habitat/HabitatHotspot.h"
#include "screens/habitat/HabitatRenderer.h"
#include "screens/habitat/HabitatSelector.h"
#include "support/Numbered.h"
#include "system/UI/XContainer.h"
#include "system/UI/XUIManager.h"

namespace quellan {

namespace {

/// The first mini info of the player's own habitat that passes the test, to which the camera then turns; or null.
template <class Test>
BuildingMiniInfo* turnToSite(Test passes) {
    const XDisplayObject* layer = XUIManager::instance().find("uiHabitatMiniInfoLayer");
    if (layer && HabitatManager::instance().showsOwnView()) {
        for (const Ref<XDisplayObject>& child : layer->children()) {
            // The hotspot is tested before `passes` runs, so tests may use it freely. The building
            // may be null, and they have to check it themselves.
            if (auto* info = as<BuildingMiniInfo>(child); info && info->hotspot() && passes(*info)) {
                HabitatRenderer::instance().centerOn(info->hotspot()->id());
                return info;
            }
        }
    }
    return nullptr;
}

/// By the model, since every site of the scene is empty until the habitat has loaded.
bool isFree(int hotspotId) {
    // A building at level 0 that is not under construction leaves its site free.
    return std::ranges::none_of(HabitatManager::instance().ownView().getBuildings(), [&](const auto& building) {
        return building->hotspotId() == hotspotId && (building->level() > 0 || building->underConstruction());
    });
}

} // namespace

XDisplayObject* SelectEmptyHotspotStep::target() {
    // If site 7 is wanted and free, only site 7 suits. Once something stands there, any free site
    // will do, so that the player is not stuck.
    const bool anySite = mHotspotId == ANY_HOTSPOT || !isFree(mHotspotId);
    const auto suits = [&](const BuildingMiniInfo& info) {
        return anySite ? isFree(info.hotspot()->id()) : info.hotspot()->id() == mHotspotId;
    };
    return visibleIn(turnToSite(suits), targetName());
}

XDisplayObject* SelectBuildingStep::target() {
    BuildingMiniInfo* found =
        turnToSite([this](const BuildingMiniInfo& info) { return info.building() && info.building()->id() == mType; });
    return targetName().empty() ? found : visibleIn(found, targetName());
}

bool CollectBuildingStep::canCollect(const HabitatBuilding& building) {
    // The money limit does not hold back the refinery. For the others, money equal to the limit
    // already means no room.
    const bool hasRoom = building.id() == BuildingType::REFINERY ||
                         ProfileManager::instance().money() < BonusManager::instance().moneyLimit();
    return building.producer() && building.readyForCollect() && hasRoom;
}

XDisplayObject* CollectBuildingStep::target() {
    const auto suits = [](const BuildingMiniInfo& info) { return info.building() && canCollect(*info.building()); };
    return visibleIn(turnToSite(suits), targetName());
}

XDisplayObject* UpgradeBuildingStep::target() {
    XDisplayObject* button = TutorialStep::target();
    // A button of that name may belong to another building's panel, so the panel around it must
    // show the wanted type.
    const HabitatSelector* panel = button ? button->ancestor<HabitatSelector>() : nullptr;
    return panel && panel->id() == mType ? button : nullptr;
}

XDisplayObject* SelectNewBuildingStep::target() {
    // The row is scrolled to first, and its button is then looked up inside it, since other rows
    // may have one of the same name.
    XContainer* row = scrollTo(numbered("buildingPack", enumValue(mType)));
    return row ? row->find(targetName()) : nullptr;
}

} // namespace quellan
