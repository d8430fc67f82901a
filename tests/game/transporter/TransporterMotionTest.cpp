#include <gtest/gtest.h>

#include <cmath>
#include <cstdint>
#include <memory>
#include <vector>

#include "game/world/WorldScene.h"
#include "game/world/ZoomMap.h"
#include "game/world/data/TrackManager.h"
#include "game/world/entities/EntityManager.h"
#include "game/world/entities/Location.h"
#include "game/world/entities/Transporter.h"
#include "harness/MathMatchers.h"
#include "harness/game/EconomyTest.h"
#include "system/gfx/mesh/Mesh3D.h"

namespace quellan::test {
namespace {

/// Keeps what the transporters hand to the world.
struct Scene : WorldScene, ZoomMap {
    bool zoomMode() const override { return true; }
    void addFlare(const V3D& position, const V3D&, double) override { flares.push_back(position); }
    void dynamicShadow(double, double, double) override { ++shadows; }
    void dynamicLight(double x, double z, double, double) override { beams.push_back({x, 0, z}); }
    Ref<RenderObject> addTrail(std::shared_ptr<const Base3D>) override { return trail = make<RenderObject>(); }
    void setTrailColor(RenderObject&, std::uint32_t color) override { trailColor = color; }

    int free(BillboardPool) override { return 10 + slotsInUse++; }
    void setBillboard(BillboardPool, int, const V3D& anchor, const Billboard&) override { icon = anchor; }
    void removeBillboard(BillboardPool, int) override { --slotsInUse; }

    std::vector<V3D> flares, beams;
    int shadows = 0;
    Ref<RenderObject> trail;
    std::uint32_t trailColor = 0;
    int slotsInUse = 0;
    V3D icon;

    Hook<WorldScene> worldHook{*this};
    Hook<ZoomMap> mapHook{*this};
};

/// A straight track on screen, from location 4 at x = 0 to location 9 at x = 50.
struct Motion : EconomyTest {
    Motion() { track.onShow(); }

    Transporter& drive(int id, int from, int to, double started, double arrives, int type = WHEELED) {
        return addTransporter(
            id, {{"typeId", type}, {"from", from}, {"to", to}, {"started", started}, {"arrives", arrives}});
    }

    void run(std::uint32_t milliseconds, std::uint32_t step = 100) {
        for (std::uint32_t passed = 0; passed < milliseconds; passed += step) {
            time.frame(step);
            EntityManager::instance().update();
        }
    }

    static void drawMeshOf(Transporter& transporter) {
        transporter.meshContainer()->dispatchSimpleXEvent(RenderObject::DRAW_EVENT);
    }

    Scene scene;
    Location& west = addFactory(4, LocationType::SALT_MINE, 0);
    Location& east = addFactory(9, LocationType::FOOD_FACTORY, 50);
    Track& track = addTrack(4, 9);
};

TEST_F(Motion, WaitsHiddenThenDrivesAlongTheLeg) {
    Transporter& transporter = drive(1, 4, 9, 30, 90);
    events.watch(transporter, Transporter::START_ROUTE, "start");
    run(29000, 1000);
    EXPECT_TRUE(west.getWaitingTransporters().contains(&transporter));
    EXPECT_FALSE(transporter.visible());
    EXPECT_FALSE(scene.trail->visible());

    run(31000, 1000);
    EXPECT_EQ(events.take(), Texts{"start"});
    EXPECT_TRUE(west.getWaitingTransporters().empty());
    EXPECT_TRUE(transporter.visible() && scene.trail->visible());
    EXPECT_TRUE(isNear(transporter.meshContainer()->base().pos, {25, 0.01, 0}));
    EXPECT_TRUE(isNear(transporter.base().fw, V3D::X_AXIS));

    track.onHide();
    run(100);
    EXPECT_FALSE(transporter.shown());
}

TEST_F(Motion, ALegFromTheHigherIdRunsTheTrackBackwards) {
    Transporter& transporter = drive(1, 9, 4, -24, 76);
    run(1000, 1000);
    EXPECT_DOUBLE_EQ(transporter.posOnTrack(), 0.75);
    EXPECT_TRUE(isNear(transporter.base().fw, V3D::INV_X_AXIS));
    EXPECT_TRUE(isNear(scene.icon, {37.5, 0, 0}));

    transporter.dispose();
    EXPECT_EQ(scene.slotsInUse, 0);
    EXPECT_TRUE(track.transporter().empty());
    EXPECT_FALSE(scene.trail->valid());
}

TEST_F(Motion, DrivesStraightOnWithoutVanishing) {
    Transporter& transporter = drive(1, 4, 9, -10, 10);
    run(100);
    transporter.applyData({{"from", 9}, {"to", 4}, {"started", 0}, {"arrives", 20}});
    transporter.update();
    EXPECT_TRUE(transporter.visible());
}

TEST_F(Motion, ALegWithoutDurationOrTrackDoesNoHarm) {
    addFactory(12, LocationType::SALT_MINE, 90);
    Transporter& instant = drive(1, 4, 9, 0, 0);
    Transporter& trackless = drive(2, 4, 12, -1, 10);
    run(500);
    EXPECT_TRUE(isNear(instant.pos(), {50, 0.01, 0}));
    EXPECT_FALSE(trackless.shown());
}

TEST_F(Motion, AWaitingTransporterStandsInOneListOnly) {
    Transporter& transporter = drive(1, 4, 4, 0, 0);
    transporter.applyData({{"from", 9}, {"to", 9}});
    EXPECT_TRUE(west.getWaitingTransporters().empty());
    EXPECT_EQ(east.getWaitingTransporters().size(), 1);
    EXPECT_TRUE(isNear(transporter.pos(), east.pos()));
}

TEST_F(EconomyTest, ATransporterThatCameBeforeTheMapParksOnceItsLocationIsThere) {
    Transporter& transporter = addTransporter(1, {{"from", 4}, {"to", 4}});
    EXPECT_FALSE(transporter.visible());
    const Location& location = addFactory(4, LocationType::SALT_MINE, 20);
    transporter.update();
    EXPECT_TRUE(location.getWaitingTransporters().contains(&transporter));
}

TEST_F(Motion, AnOverdueTransporterAsksOnceAndAfterAFailureWaitsBeforeItAsksAgain) {
    Transporter& sentToPark = drive(1, 4, 9, -10, 0);
    sentToPark.setRawStops(std::vector<ScheduleEntry>{{9}});
    addTransporter(2); // It has no leg to end.
    server.fail("transporter/info", Errors::NOT_ALLOWED);
    run(1500);
    EXPECT_EQ(server.count("transporter/info"), 0);
    run(3000);
    EXPECT_EQ(server.count("transporter/info"), 1);

    server.answer("transporter/info", {{"from", 9}, {"to", 9}});
    run(10000);
    EXPECT_EQ(server.count("transporter/info"), 2);
    EXPECT_TRUE(sentToPark.parking());
}

TEST_F(Motion, AnAnswerThatLeavesATransporterOverdueIsNotAskedForAgainAtOnce) {
    drive(1, 4, 9, -20, -10).setRawStops(std::vector<ScheduleEntry>{{4}, {9}});
    for (const char* body : {"{}", R"({"data": {"from": 4, "to": 9, "started": -20, "arrives": -10}})"}) {
        server.respond("transporter/info", {.body = body});
        server.clearHistory();
        run(9900);
        EXPECT_EQ(server.count("transporter/info"), 2) << body;
    }
}

TEST_F(Motion, AnEmptyAnswerLeavesTheLoad) {
    Transporter& transporter = drive(1, 4, 9, -10, 10);
    transporter.applyData({{"loadedGood", {{"goodType", GoodType::SALTS}}}});
    server.respond("transporter/info", {.body = "{}"});
    transporter.updateData();
    run(500);
    EXPECT_EQ(server.count("transporter/info"), 1);
    EXPECT_EQ(transporter.currentGoodType(), GoodType::SALTS);
}

TEST_F(Motion, AnOverdueFleetDoesNotKeepThePlayerWaiting) {
    constexpr int FLEET = 40;
    for (int id = 1; id <= FLEET; ++id) {
        drive(id, 4, 9, -20, -10).setRawStops(std::vector<ScheduleEntry>{{4}, {9}});
    }
    server.setLatency(1000);
    run(500);
    Transporter::find(FLEET)->toggleBoost();
    run(1000);
    EXPECT_EQ(server.count("transporter/boost"), 1);
}

TEST_F(Motion, OncomingTransportersSwerveToTheirRightAndBack) {
    Transporter& eastbound = drive(1, 4, 9, -47, 53);
    Transporter& westbound = drive(2, 9, 4, -47, 53);
    run(3000);
    EXPECT_NEAR(dot(eastbound.pos(), cross(V3D::Y_AXIS, V3D::X_AXIS)), 0.2, 1e-6);
    EXPECT_NEAR(westbound.pos().z, -eastbound.pos().z, 1e-6);
    run(6000);
    EXPECT_NEAR(eastbound.pos().z, 0, 1e-9);
}

TEST_F(Motion, ACrowdThatWaitsToDepartHidesNoOncomingTransporter) {
    drive(100, 4, 9, 500, 600);
    Transporter& eastbound = drive(1, 4, 9, -47, 53);
    drive(101, 4, 9, 500, 600);
    Transporter& westbound = drive(2, 9, 4, -47, 53);
    for (int id = 102; id < 131; ++id) {
        drive(id, 4, 9, 500, 600);
    }
    run(3000);
    EXPECT_NEAR(std::abs(eastbound.pos().z - westbound.pos().z), 0.4, 1e-6);
}

TEST_F(Motion, TheZoomedOutMapKeepsNoIconWhereATransporterNoLongerIs) {
    Transporter& parked = drive(1, 4, 9, -50, 50);
    drive(2, 4, 9, -20, 80);
    run(100);
    ASSERT_EQ(scene.slotsInUse, 2);
    parked.applyData({{"from", 4}, {"to", 4}});
    run(100);
    EXPECT_EQ(scene.slotsInUse, 1);
    track.onHide();
    run(100);
    EXPECT_EQ(scene.slotsInUse, 0);
}

TEST_F(Motion, HeadlightsAreOffNearTheEndsAndCloseBehindAnother) {
    Transporter& leader = drive(1, 4, 9, -50, 50);
    Transporter& follower = drive(2, 4, 9, -46, 54);
    Transporter& leaving = drive(3, 4, 9, -1, 99);
    run(200);
    EXPECT_FALSE(follower.lightOn());
    EXPECT_FALSE(leaving.lightOn());

    drawMeshOf(follower);
    drawMeshOf(leader);
    EXPECT_EQ(scene.shadows, 2);
    ASSERT_EQ(scene.flares.size(), 2u);
    EXPECT_TRUE(isNear(scene.flares[0], leader.pos() + V3D{0.08, 0.02, 0} + leader.base().ri * 0.03));
    ASSERT_EQ(scene.beams.size(), 1u);
    EXPECT_NEAR(scene.beams[0].x, leader.pos().x + 1.9, 1e-9);
}

TEST_F(Motion, FlyingTransportersKeepTwoHeightsAndBlink) {
    Transporter& out = drive(1, 4, 9, -500, 500, FLYING);
    Transporter& back = drive(2, 9, 4, -500, 500, FLYING);
    for (int i = 0; i < 15; ++i) {
        run(100);
        drawMeshOf(out);
    }
    EXPECT_NEAR(out.pos().y, 1.015, 0.011);
    EXPECT_NEAR(back.pos().y, 0.814, 0.011);
    EXPECT_EQ(scene.flares.size(), 3u) << "Each light shows once in a period";
    EXPECT_EQ(scene.shadows, 0);
}

TEST_F(Motion, BankingIntoASharpBendIsLimited) {
    addFactory(12, LocationType::SALT_MINE, 0, 4);
    const auto bend = make<Track>(4, 12, V3D{5, 0, 0}, V3D{5, 0, 4});
    bend->setCosts(20);
    TrackManager::instance().addTrack(bend);
    bend->onShow();
    Transporter& transporter = drive(1, 4, 12, -50, 50, HOVERING);
    transporter.applyData({{"speed", 50}});
    run(100);
    EXPECT_NEAR(transporter.base().up.y, std::sqrt(0.5), 1e-6);
    EXPECT_LT(transporter.base().up.x, 0) << "It leans into the bend";
}

TEST_F(Motion, TheTrailIsDustInEarlyErasAndSmokeInBadCondition) {
    addTransporter(1, {{"state", 0.3}});
    EXPECT_EQ(scene.trailColor, 0xFFE1A77E);

    Transporter& hovering = addTransporter(2, {{"typeId", HOVERING}, {"state", 0.25}});
    EXPECT_EQ(scene.trailColor, 0xFF000000);
    hovering.applyData({{"state", 0.3}});
    EXPECT_FALSE(scene.trail->valid());
}

} // namespace
} // namespace quellan::test
