/*
 * Builds a rainy game with a whole fleet under way, and measures work in it without the server's
 * share. The constructor first plays to the map, then changes the fleet directly in the server's
 * realm, and only then has the client update its view. The last run lets the scene develop before
 * anyone measures.
 */
#include "BusyGame.h"

#include <functional>
#include <utility>

#include "game/data/TransporterView.h"
#include "game/manager/TransporterManager.h"
#include "game/profile/ProfileManager.h"
#include "game/world/entities/Location.h"
#include "game/world/entities/Transporter.h"
#include "harness/ProcessorTimer.h"
#include "harness/app/Home.h"
#include "standin/game/Driving.h"
#include "standin/game/Economy.h"
#include "system/browsergame/LocalSettings.h"

namespace quellan::bench {
namespace {

using test::HOME;

constexpr int RAINY_ERA = 2;
constexpr int LICENCES_EACH = 40;
/// The all-rounders of four eras, which roll, hover and fly.
constexpr int TYPES[] = {1, 9, 17, 29};

standin::Options inRain(standin::Options round) {
    round.era = RAINY_ERA;
    return round;
}

} // namespace

double secondsFor(const test::Game& game, const std::function<void()>& work) {
    double seconds = game.server.busySeconds();
    {
        // The timer must end before the subtraction, hence the inner scope. With 2.0 busy seconds
        // before, 0.5 added by the timer and 2.1 busy seconds after, 0.4 remain for the client.
        const test::ProcessorTimer timer(seconds);
        work();
    }
    return seconds - game.server.busySeconds();
}

BusyGame::BusyGame(int fleetSize, standin::Options round) : Game({.pixels = false, .round = inRain(std::move(round))}) {
    playToMap();
    ProfileManager::instance().setLocalSetting(LocalSettings::WEATHER, true);
    ProfileManager::instance().setLocalSetting(LocalSettings::GROUNDDETAIL, true);
    addFleet(fleetSize);
    TransporterManager::instance().updateAll();
    lookAt(Location::find(HOME)->pos());
    waitForElement("uiListTransporter");
    run(3000);
}

void BusyGame::addFleet(int size) {
    standin::Realm& realm = server.realm();
    standin::Player& player = realm.player(server.playerId());
    // This adds size - 1 transporters: a size of 20 makes 19, of types 9, 17, 29, 1 and so on.
    for (int count = 1; count < size; ++count) {
        server.addTransporter(TYPES[count % std::size(TYPES)]);
    }
    for (standin::Transporter* transporter : realm.fleetOf(player)) {
        const int factory = HOME * 100 + 1 + realm.random(2);
        const int good = standin::economy::outputs(realm, realm.location(factory)).front();
        // The licences are granted before the start of the drive that carries this good.
        player.licences[good] += LICENCES_EACH;
        standin::driving::start(realm, *transporter, {{.locationId = factory, .load = good}, {HOME, 0, good}});

        // Moving both times back by the same amount keeps the leg's length and spreads the fleet
        // along the road. For a leg of 100 and a draw of 300, both move back by 30.
        const double headStart = (transporter->arrival - transporter->departure) * realm.random(600) / 1000;
        transporter->departure -= headStart;
        transporter->arrival -= headStart;
    }
}

int BusyGame::movingInView() {
    int count = 0;
    for (const Transporter* transporter : test::ownFleet().transporters()) {
        count += transporter->visible() && transporter->currentSpeed() > 0;
    }
    return count;
}

} // namespace quellan::bench
