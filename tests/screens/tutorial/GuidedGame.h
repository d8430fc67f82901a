#pragma once

#include <algorithm>
#include <utility>

#include "game/data/TransporterView.h"
#include "game/habitat/HabitatBuilding.h"
#include "game/habitat/HabitatManager.h"
#include "game/habitat/HabitatView.h"
#include "game/manager/ContainerManager.h"
#include "game/manager/TransporterManager.h"
#include "game/plugins/InventoryManager.h"
#include "game/profile/ProfileManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/world/entities/Factory.h"
#include "game/world/entities/Transporter.h"
#include "harness/app/Game.h"
#include "screens/tutorial/hints/HintList.h"
#include "standin/game/Realm.h"

namespace quellan::test {

/// A new guest on the map with the guide at work, for the tests of hints and tutorials.
class GuidedGame : public Game {
public:
    explicit GuidedGame(GameOptions options = {}) : Game(withGuide(std::move(options))) {}

    /// Closes the slideshow, and lets no hint open its dialog by itself.
    void skipWelcome() {
        playToMap();
        ProfileManager::instance().setSetting(ProfileSettings::HIDE_TED, true);
        waitForElement("uiWelcomeContent");
        tap("uiBtClose");
        settle();
    }

    /// Taps a button that leads to another scene or panel.
    void enter(const Target& button) {
        tap(button);
        run(1000);
        settle();
    }

    static BaseHint& hint(Tutorial id) {
        return **std::ranges::find(HintList::instance().list(), id, [](const auto& hint) { return hint->id(); });
    }
    static void setSolved(Tutorial id, int times = 1) { TutorialManager::instance().setTutorialCount(id, times); }
    static TransporterView& fleet() { return *TransporterManager::instance().view(); }
    static Transporter& firstTransporter() { return *fleet().transporters().front(); }
    static HabitatBuilding& building(BuildingType type) {
        return *HabitatManager::instance().ownView().getBuilding(type);
    }

    /// Fetches what a cheat has changed.
    void refresh() {
        ProfileManager::instance().updateData();
        HabitatManager::instance().ownView().updateData();
        fleet().updateAll();
        run(1100);
    }
    void setResource(PlayerResourceType type, double amount) {
        server.setResource(type, amount);
        refresh();
    }
    void setMoney(double amount) { setResource(PlayerResourceType::MONEY, amount); }
    void skipAnHour() {
        server.skip(3600);
        refresh();
    }
    void upgrade(BuildingType type) {
        server.callAs(server.playerId(), "building/upgrade", {{"buildingType", type}});
        refresh();
    }
    /// To and fro between the home colony and the factory next to it that makes the good.
    void sendFirstTransporter(GoodType good = GoodType::FOOD) {
        const int home = ProfileManager::instance().homeColonyId();
        for (const int id : Location::find(home)->getConnectedLocations()) {
            if (Location::find(id)->isOutputGood(good)) {
                firstTransporter().send(id, home, good);
            }
        }
        refresh();
    }
    void wearOutFirstTransporter(double condition = 0.3) {
        server.setCondition(firstTransporter().id(), condition);
        refresh();
    }
    /// The one that a guest starts with.
    void dropPlugin() {
        InventoryManager::instance().deleteItem(0);
        refresh();
    }
    /// Ends the newcomer protection, and makes the wait at the first transporter's factory long.
    void crowdTheFactory() {
        constexpr double WEEK = 7 * 86'400;
        const int factory = firstTransporter().stops().front().locationId;
        server.realm().players.at(server.playerId()).joinedAt -= WEEK;
        server.realm().locations.at(factory).lastLoads = 100;
        Factory::find(factory)->updateData();
        refresh();
    }
    void sellFoodLicences() {
        ContainerManager::instance().sellContainer({{GoodType::FOOD, 2}});
        refresh();
    }

private:
    static GameOptions withGuide(GameOptions options) {
        options.quietGuide = false;
        return options;
    }
};

} // namespace quellan::test
