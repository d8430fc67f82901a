/*
 * Finds the map marker button for loading or unloading a good, and the button that buys missing
 * licences. Both steps return null while their button does not apply.
 */
#include "screens/tutorial/steps/RouteStopStep.h"

#include <algorithm>
#include <vector>

#include "game/profile/ProfileManager.h"
#include "game/schedule/ScheduleManager.h"
#include "game/utils/GoodUtils.h"
#include "game/world/entities/EntityManager.h"
#include "game/world/entities/Location.h"
#include "support/Numbered.h"

namespace quellan {

std::vector<Value> RouteStopStep::textParams() const {
    return {EntityManager::instance().getName(mLocationId), GoodUtils::getName(mGood)};
}

XDisplayObject* RouteStopStep::target() {
    const Location* location = Location::find(mLocationId);
    if (!location) {
        return nullptr;
    }
    if (mAction == UNLOAD) {
        return onMapMarker(mLocationId, "uiBtScheduleUnloadGood");
    }
    // Load buttons are numbered from 1 in the order of the output, so a good at index 2 gets the
    // button numbered 3. A good that is not in the output yields null.
    const Location::Goods& output = location->output();
    const auto found = std::ranges::find(output, mGood);
    return found == output.end() ? nullptr
                                 : onMapMarker(mLocationId, numbered("uiBtScheduleGood", found - output.begin() + 1));
}

XDisplayObject* BuyLicencesStep::target() {
    const bool canPay = ScheduleManager::instance().missingContainerCosts() <= ProfileManager::instance().money();
    return canPay ? TutorialStep::target() : nullptr;
}

} // namespace quellan
