/*
 * Offers the player's own unbuilt buildings for one site. Once the layout has loaded, each
 * building that passes isOnOffer() gets a row, and a row's BOUGHT event closes the screen.
 */
#include "screens/habitat/ChooseBuilding.h"

#include "game/habitat/HabitatManager.h"
#include "screens/habitat/ChooseBuildingContainer.h"
#include "system/UI/XList.h"

namespace quellan {
namespace {

// A building can be at level 0 and already under construction, so both are tested.
bool isOnOffer(const HabitatBuilding& building) {
    return building.level() == 0 && !building.underConstruction() && building.id() != BuildingType::SOLARSYSTEM &&
           building.id() != BuildingType::ITEMFACTORY;
}

} // namespace

void ChooseBuilding::setUp() {
    VeskScreen::setUp();
    trackPageView();
    block();
    load("ChooseBuilding.xml");
}

void ChooseBuilding::onLoadComplete() {
    VeskScreen::onLoadComplete();
    for (HabitatBuilding* building : HabitatManager::instance().ownView().getBuildings()) {
        if (isOnOffer(*building)) {
            const auto row = make<ChooseBuildingContainer>(this, mHotspotId, building);
            registerXEventListener(row, ChooseBuildingContainer::BOUGHT, &ChooseBuilding::close);
            findList("uiList")->addContainer(row);
            // Without a single offer the text stays as the layout has it.
            setVisible("uiTxtEmpty", false);
        }
    }
}

} // namespace quellan
