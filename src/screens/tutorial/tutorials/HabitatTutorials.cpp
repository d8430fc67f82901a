/*
 * Sets up the habitat tutorials from shared helpers. The way in takes steps 1 and 2, so whatever
 * follows starts at 3. An upgrade selects the building and then its upgrade button; a construction
 * selects a site and then the building to buy.
 */
#include "screens/tutorial/tutorials/HabitatTutorials.h"

#include "screens/tutorial/steps/CommonSteps.h"
#include "screens/tutorial/steps/HabitatSteps.h"

namespace quellan {

namespace {

// These are preferred sites, passed to step 3 of a construction; the step may settle on another.
constexpr int YARD_HOTSPOT = 8;
constexpr int REFINERY_HOTSPOT = 6;

void addWayToHabitat(BaseTutorial& tutorial) {
    tutorial.addStep(2, "uiBtOpenHabitat");
    tutorial.addStep<CloseResearchStep>(1);
}

void addUpgrade(BaseTutorial& tutorial, BuildingType building) {
    addWayToHabitat(tutorial);
    tutorial.addStep<SelectBuildingStep>(3, building);
    tutorial.addStep<UpgradeBuildingStep>(4, building);
}

void addConstruction(BaseTutorial& tutorial, BuildingType building, int hotspotId) {
    addWayToHabitat(tutorial);
    tutorial.addStep<SelectEmptyHotspotStep>(3, hotspotId);
    tutorial.addStep<SelectNewBuildingStep>(4, building);
}

} // namespace

void TutorialUpgradeBank::setUp() {
    addUpgrade(*this, BuildingType::BANK);
}

void TutorialUpgradeHangar::setUp() {
    addUpgrade(*this, BuildingType::STORAGE);
}

void TutorialUpgradeComCenter::setUp() {
    addUpgrade(*this, BuildingType::COM);
}

void TutorialChangeProductionIntervall::setUp() {
    addWayToHabitat(*this);
    addStep<SelectBuildingStep>(3, BuildingType::POWERHOUSE);
    addStep(4, "uiBtProductionChange");
    addStep(5, "uiBtInt2");
}

void TutorialBuildYard::setUp() {
    addConstruction(*this, BuildingType::CONSTRUCTIONYARD, YARD_HOTSPOT);
}

void TutorialBuildRefinery::setUp() {
    addConstruction(*this, BuildingType::REFINERY, REFINERY_HOTSPOT);
}

void TutorialCollectProduction::setUp() {
    // The same two steps as in addWayToHabitat(), but added with 1 before 2.
    addStep<CloseResearchStep>(1);
    addStep(2, "uiBtOpenHabitat");
    addStep<CollectBuildingStep>(3);
}

} // namespace quellan
