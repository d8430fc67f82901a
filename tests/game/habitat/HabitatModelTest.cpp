/*
 * Tests the buildings of a habitat as a model, without a real scene. Records reach them in two
 * ways, directly through applyData or as answers of the fake server to loading, building,
 * upgrading and collecting. The fixture itself acts as the scene and notes which building stands
 * on which hotspot, while the recorded notices keep the toasts and the premium offers. Time moves
 * only when a test advances the fake clock.
 */
#include <gtest/gtest.h>

#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "game/habitat/HabitatManager.h"
#include "game/habitat/HabitatScene.h"
#include "game/profile/ProfileManager.h"
#include "game/tutorial/TutorialManager.h"
#include "harness/FakeClock.h"
#include "harness/FakeServer.h"
#include "harness/Printers.h"
#include "harness/Warnings.h"
#include "harness/game/RecordedNotices.h"
#include "system/network/CopyKeeper.h"
#include "system/network/NetRequest.h"

namespace quellan::test {
namespace {

constexpr int ME = 7;
constexpr int MATE = 8;

// Builds a server record with one production run, which is both the current one and the only one
// on offer. Times are in seconds.
Value powerPlant(int level, int hotspot = 2, int upTime = 0, int prodTime = 600) {
    const Value run = {{"id", 1}, {"time", 900}, {"reward", 50}};
    return {{"confType", 4},        {"level", level},
            {"hotspot", hotspot},   {"upTime", upTime},
            {"prodTime", prodTime}, {"productions", {{"current", run}, {"list", Value::array({run})}}}};
}

struct HabitatModel : testing::Test, HabitatScene {
    HabitatModel() {
        // Type 3 may reach level 2 in its only listed era, type 4 level 3 in the first. The
        // upgrade tests depend on these caps.
        HabitatManager::initData(*Value::parse(R"([{"id": 3, "eraCaps": [2]},
            {"id": 4, "eraCaps": [3, 4, 5, 6, 7, 8, 9, 10],
            "production": {"id": 1, "factors": [0, 100, 0, 0]}, "effects": [{"id": 1}]}])"));
        ProfileManager::instance().applyData({{"id", ME}, {"buildings", Value::array({powerPlant(1)})}});
    }

    void resetHotspots() override { sites.clear(); }
    void placeBuilding(int hotspotId, HabitatBuilding* building) override { sites[hotspotId] = building; }

    // The building is dereferenced unchecked, so the view of that player must have it.
    HabitatBuilding& plant(int player = ME) { return *habitats.getView(player).getBuilding(BuildingType::POWERHOUSE); }

    FakeClock time;
    FakeServer server;
    RecordedNotices notices;
    HabitatManager& habitats = HabitatManager::instance();
    std::map<int, HabitatBuilding*> sites;
    // Declared last and so destroyed first, while the map that the scene's methods write to still
    // exists.
    Hook<HabitatScene> scene{*this};
};

TEST_F(HabitatModel, OneViewLoadsAtATimeAndAFailureFreesTheWay) {
    server.fail("building/player", Errors::NOT_ENOUGH_RESOURCES);
    habitats.loadView(MATE);
    server.settle();
    EXPECT_EQ(notices.toasts.size(), 1u);

    // The record of type 99 is skipped with a warning, and the power plant beside it still
    // arrives.
    server.answer("building/player", Value::array({powerPlant(2, 5), {{"confType", 99}}}));
    const ExpectWarning unknown("building type 99");
    habitats.loadView(MATE);
    // Asked for while the other view is still loading, this is dropped, so the mate's view is the
    // one shown.
    habitats.loadView(ME);
    server.settle();
    EXPECT_EQ(habitats.currentUserId(), MATE);
    EXPECT_EQ(sites[5], &plant(MATE));

    plant(ME).applyData(powerPlant(1, 6));
    // The player's own building changes while the mate's habitat is on show, so it must not appear
    // in the scene.
    EXPECT_EQ(sites[6], nullptr);
    plant(MATE).applyData(powerPlant(0, 0));
    EXPECT_EQ(sites[5], nullptr);

    server.clearHistory();
    CopyKeeper::instance().catchUp(Copies::HABITAT);
    CopyKeeper::instance().goOn();
    server.settle();
    EXPECT_EQ(server.count("building/player"), 1);
    EXPECT_EQ(server.lastParams("building/player"), (Value{{"id", ME}})) << "news of the player's own";
}

TEST_F(HabitatModel, OnlyTheServerEndsACountdown) {
    plant().applyData(powerPlant(1, 2, 100, 100));
    EXPECT_FALSE(habitats.ownView().freeConstructionSlot());
    // The plus account opens a second construction slot for 50 seconds. After 51 it has run out
    // while the upgrade of 100 seconds goes on, and after 101 the upgrade no longer holds its
    // slot.
    ProfileManager::instance().applyData({{"plusAccount", 50}});
    EXPECT_TRUE(habitats.ownView().freeConstructionSlot());
    time.frame(51'000);
    EXPECT_FALSE(habitats.ownView().freeConstructionSlot());
    time.frame(50'000);
    EXPECT_TRUE(habitats.ownView().freeConstructionSlot());
    EXPECT_EQ(plant().remainingProductionTime(), 0);
    // The production has counted down to 0 here, yet there is nothing to collect and no toast
    // until a record from the server says so.
    EXPECT_FALSE(habitats.ownView().collectableMoney());
    EXPECT_TRUE(notices.toasts.empty());

    plant().applyData(powerPlant(2, 2, 0, -5));
    EXPECT_TRUE(habitats.ownView().collectableMoney());
    EXPECT_EQ(notices.toasts, (std::vector<std::string>{"Power plant: production is ready to collect.",
                                                        "Power plant is now at level 2."}));

    server.answer("building/production/collect", {{"building", powerPlant(2)}, {"collected", {{"value", 50}}}});
    plant().collect();
    server.settle();
    EXPECT_FALSE(habitats.ownView().collectableMoney());
}

TEST_F(HabitatModel, BuildsOnTheChosenSiteAndStopsAtTheEraCap) {
    plant().applyData(powerPlant(0, 0));
    plant().setHotspotId(6);
    server.answer("building/create", powerPlant(3, 6));
    // At level 0 an upgrade means building, so it calls building/create with the chosen site. The
    // answer gives level 3, which is the cap, and the next upgrade is turned down without a
    // request.
    plant().upgrade();
    server.settle();
    EXPECT_EQ(server.lastParams("building/create"), (Value{{"buildingType", 4}, {"hotspot", 6}}));

    plant().upgrade();
    EXPECT_EQ(notices.toasts.back(), "SID_ERROR_BULIDING_LEVEL");
    EXPECT_EQ(server.count("building/upgrade"), 0);
    ASSERT_EQ(plant().getBoni(4).size(), 1u);
    EXPECT_EQ(plant().getBoni(4)[0].value, 400);
}

TEST_F(HabitatModel, OnlyAnUpgradeSolvesTheLessonOnUpgrades) {
    const auto bank = [](int level) { return Value{{"confType", 3}, {"level", level}}; };
    habitats.ownView().applyData(Value::array({bank(0)}));
    // The order matters: the first pass takes the bank from level 0 to 1 by building it, the
    // second starts at level 1 and upgrades. Both answers carry the same record, so only the kind
    // of request can decide.
    for (const auto& [path, solved] : {std::pair{"building/create", 0}, {"building/upgrade", 1}}) {
        server.answer(path, bank(1));
        habitats.ownView().getBuilding(BuildingType::BANK)->upgrade();
        server.settle();
        EXPECT_EQ(TutorialManager::instance().getTutorialCount(Tutorial::UPGRADE_BANK), solved) << path;
    }
}

TEST_F(HabitatModel, PremiumIsOnlySpentAfterConfirmation) {
    // One hour is the last duration that can be finished at once. A second more, and halving the
    // time is offered instead.
    for (const auto& [seconds, kind] : {std::pair{3600, MTX::INSTANT_BUILD}, {3601, MTX::HALF_BUILD_TIME}}) {
        plant().applyData(powerPlant(10, 2, seconds));
        plant().finishInstant();
        EXPECT_EQ(notices.premiumKind, kind);
    }
    EXPECT_EQ(notices.premiumAmount, 65);
    EXPECT_EQ(server.count("building/upgrade/quicken"), 0);

    server.answer("building/upgrade/quicken", powerPlant(11));
    notices.confirm();
    server.settle();
    EXPECT_EQ(plant().level(), 11);
}

TEST_F(HabitatModel, AnAnswerWithoutItsRecordFailsAndChangesNothing) {
    // Stays empty if the callback never runs, which tells a missing call apart from a reported
    // failure.
    std::optional<bool> succeeded;
    plant().changeIntervall(1, RequestCallback::unowned([&](NetRequest& request) { succeeded = request.succeeded(); }));
    server.settle();
    EXPECT_EQ(succeeded, false);
    EXPECT_EQ(plant().level(), 1);
}

} // namespace
} // namespace quellan::test
