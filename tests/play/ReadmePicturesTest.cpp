// Not a test, and so switched off: it stages the README's pictures (docs/playing-and-measuring.md).

#include <gtest/gtest.h>

#include <string>
#include <utility>

#include "Entrepreneur.h"
#include "game/profile/ProfileManager.h"
#include "game/schedule/ScheduleManager.h"
#include "game/world/WorldSettings.h"
#include "harness/app/Home.h"
#include "harness/app/Sites.h"
#include "standin/game/Realm.h"
#include "system/browsergame/LocalSettings.h"

namespace quellan::test {
namespace {

using enum GoodType;

/// A company that is well under way in its era, on a device that shows all the ground's detail.
class Showcase : public Game {
public:
    // Levels are set on the server's records before playToMap(). Building levels are multiplied,
    // so a level of 0 stays 0, while the colony's level is replaced.
    Showcase(int era, int colonyLevel, int buildingLevel) : Game({.round = {.era = era, .neighbours = 6}}) {
        createGuest();
        standin::Player& player = server.realm().player(server.playerId());
        player.name = "Marlene";
        for (auto& [type, building] : player.buildings) {
            building.level *= buildingLevel;
        }
        server.realm().location(HOME).level = colonyLevel;
        playToMap();
        ProfileManager::instance().setRegistered(true);
        ProfileManager::instance().setLocalSetting(LocalSettings::GROUNDDETAIL, true);
        WorldSettings::instance().tell();
    }

    // With firstType 29 the types opened are 31, 29, 30, 31 and 29.
    void openLines(int firstType) {
        // A good goes to the transporter bought before, since the first one is there already. The last stays parked.
        for (const auto& [type, good] : {std::pair{2, FOOD}, {0, WATER}, {1, SALTS}, {2, FOOD}, {0, WATER}}) {
            // Money is set afresh before each line, so earlier purchases cannot leave too little
            // for later ones. It grows with the square of firstType: 45,000 for 1, and 4,245,000
            // for 29.
            server.setResource(PlayerResourceType::MONEY, 5000.0 * firstType * firstType + 40'000);
            settle();
            mCompany.openLine(firstType + type, good);
            run(2500);
        }
        mCompany.comeBackInAnHour();
    }

    void takeMap(const std::string& name, double distance) {
        lookAt(Colony::find(HOME)->pos(), distance);
        run(5000);
        savePng("readme-" + name);
    }

private:
    // Built after the Game base but before the constructor's body, so it receives the game when no
    // guest exists yet.
    Entrepreneur mCompany{*this};
};

TEST(ReadmePictures, DISABLED_InTheFirstEra) {
    Showcase game(0, 3, 4);
    game.tap("uiBtResearchMode");
    comeToRest(game);
    game.savePng("readme-research");
    gameModes().showMap();

    game.openLines(1);
    game.takeMap("map-early", 21);

    // Takes the transporter that openLines() left parked, so the picture shows a route still being
    // planned.
    ScheduleManager::instance().start(ownFleet().firstParkingTransporter()->id());
    comeToRest(game);
    // Two legs that join up: salts go from their factory to the food factory, then food goes from
    // there to the home colony.
    for (const auto& [good, customer] : {std::pair{SALTS, homeFactory(FOOD).id()}, {FOOD, HOME}}) {
        ScheduleManager::instance().load(homeFactory(good).id(), good);
        ScheduleManager::instance().unload(customer);
    }
    comeToRest(game);
    // The purchase is made only if the button is offered.
    if (game.shown("uiBtBuyMissingContainer")) {
        game.tap("uiBtBuyMissingContainer");
    }
    game.takeMap("route", 20);
}

TEST(ReadmePictures, DISABLED_InTheLastEra) {
    Showcase game(7, 43, 12);
    game.openLines(29);
    game.takeMap("map-late", 24);

    int site = 6;
    // Sites 6 to 9 are filled in this order with levels 8 to 11, replacing the levels the
    // constructor multiplied. The at() call requires that the player already has an entry for each
    // type.
    for (const BuildingType type : {BuildingType::GOOD_SOLID, BuildingType::APARTMENTS, BuildingType::GOOD_LIQUID,
                                    BuildingType::CONSTRUCTIONYARD}) {
        game.server.realm().player(game.server.playerId()).buildings.at(enumValue(type)) = {
            .type = enumValue(type), .level = site + 2, .hotspot = site};
        ++site;
    }
    game.tap("uiBtTransporterList");
    game.tap("uiBtOpenHabitat");
    comeToRest(game);
    turnToSite(game, 2);
    game.savePng("readme-habitat");
}

} // namespace
} // namespace quellan::test
