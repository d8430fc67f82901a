/*
 * Captures the habitat with its building dialogs and the research view, mostly by changing the
 * server's state and then letting the client show it. The habitat steps build on one another: an
 * upgrade is started, captured, and run to its end by skipping time. Moving a step changes what
 * later captures contain.
 */
#include <gtest/gtest.h>

#include "game/habitat/HabitatManager.h"
#include "game/profile/ProfileManager.h"
#include "harness/app/Gallery.h"
#include "harness/app/Sites.h"
#include "screens/habitat/ChooseBuilding.h"
#include "screens/habitat/HabitatSelector.h"
#include "screens/habitat/ItemFactory.h"

namespace quellan::test {
namespace {

// The building is dereferenced for its hotspot, so the type must be one that the player's own view
// holds.
Ref<HabitatSelector> detailsOf(BuildingType type) {
    HabitatBuilding* building = HabitatManager::instance().ownView().getBuilding(type);
    return make<HabitatSelector>(*HabitatRenderer::instance().getHotspot(building->hotspotId()), building);
}

TEST_P(Gallery, Habitat) {
    server.givePlus();
    ProfileManager::instance().updateData();
    // Sent straight to the server, before the habitat opens, so the upgrade is already under way
    // in the first captures.
    server.callAs(server.playerId(), "building/upgrade", {{"buildingType", BuildingType::POWERHOUSE}});
    gameModes().showHabitat(server.playerId());
    comeToRest(*this);
    inspect("habitat-owner", "uiHabitatSwitch");
    inspect("habitat-site", turnToSite(*this, 4));
    show("habitat-hurry", [] { return detailsOf(BuildingType::POWERHOUSE); });
    server.skip(600);
    inspect("habitat-ready", turnToSite(*this, 4));
    // Takes the entry at index 3 of the server's answer as a base and overrides just its
    // production fields, so the rest of the record stays genuine.
    Value rich = server.callAs(server.playerId(), "building/player", {{"id", server.playerId()}})[3];
    rich.set("productions", {{"current", {{"reward", 2088000}, {"time", 28800}}}}).set("prodTime", 900);
    HabitatManager::instance().ownView().applyData(Value::array({rich}));
    inspect("habitat-rich", turnToSite(*this, 4));
    // The rich production was written only into the client's view, so the view is updated again
    // before the remaining captures.
    HabitatManager::instance().ownView().updateData();
    inspect("habitat-empty", turnToSite(*this, 9));

    show("habitat-laboratory", [] { return detailsOf(BuildingType::RESEARCH); });
    show("habitat-senders", [] { return detailsOf(BuildingType::COM); });
    show("habitat-maxed", [] { return detailsOf(BuildingType::ITEMFACTORY); });
    show(
        "habitat-intervals", [] { return detailsOf(BuildingType::POWERHOUSE); }, [&] { tap("uiBtProductionChange"); });
    show("habitat-choice", [] { return make<ChooseBuilding>(8); });
    show(
        "habitat-items", [] { return make<ItemFactory>(); }, [&] { tap("uiBtAddIngredient"); });
}

TEST_P(Gallery, Research) {
    gameModes().showResearch();
    inspect("research-era", moveToTech(*this, 0));
    inspect("research-bar", "uiResearchBar");
    inspect("research-transporter", moveToTech(*this, 20));
    inspect("research-upgrade", moveToTech(*this, 12));
    inspect("research-bonus", moveToTech(*this, 52));
    // The era changes on the server, so the client must come to rest before the research view is
    // opened again.
    server.setEra(7);
    comeToRest(*this);
    gameModes().showResearch(6);
    inspect("research-late", moveToTech(*this, 3000));
}

} // namespace
} // namespace quellan::test
