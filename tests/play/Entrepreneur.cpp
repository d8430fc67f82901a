/*
 * Plays the economy without a user interface: a call of openLine() connects a producer, gets a
 * transporter of the wanted type and sends it on its way. Each step first makes sure of what it
 * needs, so a purchase may set off research, upgrades and hours of waiting. All waiting ends up in
 * waitUntil(), which lets the server's time pass hour by hour while the transporters already on
 * the road earn. Requests are followed by settle(), and the client's model is then asked whether
 * they worked; if not, expect() throws and the run ends.
 */
#include "Entrepreneur.h"

#include <fmt/core.h>

#include <functional>
#include <stdexcept>
#include <string_view>
#include <vector>

#include "game/data/TransporterView.h"
#include "game/habitat/HabitatManager.h"
#include "game/habitat/HabitatView.h"
#include "game/manager/ContainerManager.h"
#include "game/manager/LocationManager.h"
#include "game/manager/ScoutManager.h"
#include "game/manager/StateManager.h"
#include "game/manager/TransporterManager.h"
#include "game/profile/BonusManager.h"
#include "game/profile/ProfileManager.h"
#include "game/research/ResearchManager.h"
#include "game/research/ResearchView.h"
#include "game/world/data/TrackManager.h"
#include "game/world/entities/Factory.h"
#include "game/world/entities/Transporter.h"

namespace quellan::test {
namespace {

// In seconds, as the server's clock and the rest of the era are counted.
constexpr double HOUR = 3600;

ProfileManager& profile() {
    return ProfileManager::instance();
}

// The text completes "The company could not", so it has to start with a verb: "buy a ...",
// "connect ...".
void expect(bool done, std::string_view what) {
    if (!done) {
        throw std::runtime_error(fmt::format("The company could not {}", what));
    }
}

Factory& nearestProducer(GoodType good) {
    const std::vector<NearbyLocation> nearby = ScoutManager::getNextLocations(profile().homeColonyId(), good);
    // Has to come before front(), which an empty vector does not allow.
    expect(!nearby.empty(), fmt::format("find a producer of {}", enumName(good)));
    return *Factory::find(nearby.front().locationId);
}

} // namespace

Transporter& Entrepreneur::openLine(int transporterType, GoodType good) {
    Factory& producer = nearestProducer(good);
    connect(producer);
    Transporter& transporter = buyTransporter(transporterType);

    // Licences for a full load can only be priced once the transporter is there, since its
    // capacity decides how many are needed.
    saveUp(transporter.capacity() * ContainerManager::getContainerPrice(good));
    ContainerManager::instance().buyContainer({{good, transporter.capacity()}});
    mGame.settle();
    transporter.send(producer.id(), profile().homeColonyId(), good);
    mGame.settle();
    // A transporter that still parks after the request was refused its route.
    expect(!transporter.parking(), fmt::format("send a transporter for {}", enumName(good)));
    return transporter;
}

void Entrepreneur::comeBackInAnHour() {
    mGame.server.skip(HOUR);
    StateManager::instance().updateData();
    mGame.frames(5);
    // The costs are compared only after the update, when both wear and money are current. Repairs
    // that cost too much wait for another hour.
    if (TransporterView& fleet = *TransporterManager::instance().view(); fleet.repairCosts() <= profile().money()) {
        fleet.repairAll();
    }
    mGame.frames(5);
}

void Entrepreneur::waitUntil(const std::function<bool()>& condition) {
    while (!condition()) {
        // Asked before each hour, so the skip cannot run past the end of the era. A condition that
        // holds already costs no time.
        expect(StateManager::instance().phaseRemaining() > HOUR, "get there before the era's end");
        comeBackInAnHour();
    }
}

void Entrepreneur::saveUp(double price) {
    // Money above the limit could never be saved up, so the bank is raised first. As upgrade()
    // saves up for its own price, the two call each other, which needs a bank that costs no more
    // than the limit of the moment.
    while (BonusManager::instance().moneyLimit() < price) {
        upgrade(BuildingType::BANK);
    }
    waitUntil([&] { return profile().money() >= price; });
}

void Entrepreneur::upgrade(BuildingType type) {
    HabitatBuilding& building = *HabitatManager::instance().ownView().getBuilding(type);
    const int level = building.level();
    saveUp(building.price());
    building.upgrade();
    mGame.settle();
    // Tells a refused upgrade from one that merely takes time, for which the next line waits.
    expect(building.underConstruction(), fmt::format("raise {} above level {}", building.name(), level));
    waitUntil([&] { return building.level() > level; });
}

void Entrepreneur::research(Tech& tech) {
    // Goes back along the first predecessor until a tech can be researched, then completes the
    // chain on the way forward again.
    if (!tech.researchable()) {
        research(*tech.previous().front());
    }
    while (!tech.researched()) {
        waitUntil([] { return profile().research() >= 1; });
        const int invested = tech.invested();
        tech.research();
        mGame.settle();
        // Each round has to add something, or the loop would go on for ever with a server that
        // refuses.
        expect(tech.invested() > invested, fmt::format("research tech {}", tech.id()));
    }
}

Transporter& Entrepreneur::buyTransporter(int type) {
    TransporterManager& manager = TransporterManager::instance();
    research(*ResearchManager::instance().ownView()->getTech(manager.getTypeTechId(type)));
    while (manager.view()->numNormalTransporter() >= manager.transporterLimit()) {
        upgrade(BuildingType::STORAGE);
    }
    saveUp(manager.getCosts(type));
    manager.buy(type, profile().homeColonyId());
    mGame.settle();
    // Takes the first parked transporter for the new one. That holds because openLine() sends each
    // on its way before the next is bought.
    Transporter* bought = manager.view()->firstParkingTransporter();
    expect(bought, fmt::format("buy a {}", manager.getTypeName(type)));
    return *bought;
}

void Entrepreneur::connect(Factory& factory) {
    TrackManager& tracks = TrackManager::instance();
    Location& home = *Location::find(profile().homeColonyId());
    // Buys the places along the path one at a time. The factory itself and places owned already
    // are passed over, and each purchase needs a free connection, for which uiBt is no help: COM
    // is raised until the limit allows one more.
    for (const AStarNode* node : AStar::instance().search(home.astarNode(), factory.astarNode(), tracks.ALL_TRACKS)) {
        if (node->id() == factory.id() || tracks.isUserLocation(node->id())) {
            continue;
        }
        while (tracks.numUsedConnections() >= BonusManager::instance().getAttribute(AttributeType::FACTORY_LIMIT)) {
            upgrade(BuildingType::COM);
        }
        saveUp(tracks.connectionPrice());
        tracks.buyLocation(node->id());
        mGame.settle();
    }
    expect(factory.isAccessible(), "connect " + factory.name());
}

} // namespace quellan::test
