/*
 * Feeds colonies and factories with records as the server sends them and checks their data, names
 * and goods, and what they put into the scene. The fixture makes one colony and two factories, one
 * of which belongs to a later era. An entity is shown with onShow and hidden with onHide; fake
 * screens and a fake scene note the panels, markers, billboards and shadows that result. Meshes
 * load over several frames, so tests that look at a loaded mesh run some frames first.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/manager/StateManager.h"
#include "game/utils/GoodUtils.h"
#include "game/world/entities/EntityScreens.h"
#include "harness/EventCounter.h"
#include "harness/FakeClock.h"
#include "harness/FakeServer.h"
#include "harness/MathMatchers.h"
#include "harness/Printers.h"
#include "harness/SampleMeshes.h"
#include "harness/TestGpu.h"
#include "harness/Warnings.h"
#include "harness/game/FakeScene.h"
#include "harness/game/TestMap.h"
#include "system/UI/XDisplayObject.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/gfx/mesh/MeshData.h"
#include "system/load/LoadingManager.h"
#include "system/locale/Loca.h"

namespace quellan::test {
namespace {

using Goods = Location::Goods;

Value json(std::string_view text) {
    return Value::parse(text).value();
}

// Markers are kept in a set of plain pointers, so showing the same one repeatedly counts once, and
// recycling takes it out again.
struct Screens : EntityScreens {
    XDisplayObject* openFactoryPanel(int id, int preselection) override {
        panels.push_back({id, preselection});
        return nullptr;
    }
    Ref<XDisplayObject> createFactoryMarker() override { return make<XDisplayObject>(); }
    void showLocationMarker(XDisplayObject& marker, int) override { markers.insert(&marker); }
    void recycleLocationMarker(XDisplayObject& marker) override { markers.erase(&marker); }

    std::vector<std::pair<int, int>> panels;
    std::set<XDisplayObject*> markers;
    Hook<EntityScreens> hook{*this};
};

class Locations : public testing::Test {
protected:
    void SetUp() override {
        // Good 3 belongs to era 5. It is listed among the outputs of the first factory type to
        // show that it is left out before that era.
        GoodUtils::initData(json(R"([{"id": 1, "era": 0}, {"id": 2, "era": 0}, {"id": 3, "era": 5}])"));
        Factory::initData(json(R"([{"id": 1, "input": [1], "output": [1, 3, 2], "era": 0},
                                   {"id": 2, "input": [1], "output": [2], "era": 5}])"));
        for (const char* name : {"f00", "f01", "f02", "colony003", "colony004", "c12", "c15"}) {
            addMesh(name, triangleMesh());
        }
    }

    static void addMesh(const std::string& name, const MeshFile& file) {
        LoadingManager::instance().fetcher().addMemoryFile("mesh/" + name + ".3do", writeMeshFile(file));
    }

    static Mesh3D& meshOf(const Location& location) { return *as<Mesh3D>(location.meshContainer()->getChildAt(0)); }

    /// Enough for a mesh to load.
    void frames() {
        for (int i = 0; i < 4; ++i) {
            mClock.frame();
            EntityManager::instance().update();
            mScene.objectLayer()->draw();
        }
    }

    // The names come in the order of the slots, which lets a test compare the whole row at once.
    // An empty name is a slot without a picture.
    std::vector<std::string> sprites() const {
        std::vector<std::string> names;
        names.reserve(mScene.billboards.size());
        for (const auto& [slot, mark] : mScene.billboards) {
            names.push_back(mark.sprite);
        }
        return names;
    }

    FakeClock mClock;
    FakeServer mServer;
    TestGpu mGpu;
    FakeScene mScene;
    Screens mScreens;
    // These are made before SetUp runs, so they exist before the goods and factory types are
    // known.
    Colony& mColony = addColony(1, 0, 0);
    Factory& mMine = addFactory(2, LocationType::SALT_MINE, 10, 0);
    Factory& mLateMine = addFactory(3, LocationType::SILICA_MINE, 20, 0);
};

TEST_F(Locations, RecordsChangeOnlyWhatTheyName) {
    EXPECT_GT(mMine.dataAge(), 5000);
    const EventCounter guildChanges(mMine, Location::GUILD_CHANGE_EVENT);
    const EventCounter updates(mMine, WorldEntity::DATA_UPDATE);
    mServer.answer("location", json(R"({"level": 2, "xp": 2000, "colId": 9, "guildId": 4, "pos": {"x": 1, "y": 1},
        "waitTime": {"base": 60, "result": 40},
        "storage": [{"goodType": 1, "price": 7.9, "number": 30}, {"goodType": 2, "number": 5, "delta": -2}]})"));
    mMine.updateData();
    mServer.settle();
    EXPECT_EQ(mServer.lastParams("location"), (Value{{"id", 2}}));

    const ExpectWarning warning("unknown good 999");
    // The second record names the wait time's result only, so the base of 60 has to survive. The
    // same goes for good 1, which it does not mention.
    mMine.applyData(json(R"({"guildId": 4, "waitTimeResult": 20,
                             "storage": [{"goodType": 999}, {"goodType": 2, "number": 6}]})"));
    EXPECT_EQ(updates.count(), 2);
    // Both records carry guild 4, and the second one changes nothing.
    EXPECT_EQ(guildChanges.count(), 1);
    // The price of 7.9 is cut to a whole number, not rounded.
    EXPECT_EQ(mMine.getPrice(GoodType{1}), 7);
    EXPECT_EQ(mMine.getStorageValue(GoodType{2}), 6);
    EXPECT_EQ(mMine.storage().size(), 2u);
    EXPECT_EQ(mMine.levelProgress(), 0.5);
    // Colony and position were in the first record, but a factory that exists keeps its own.
    EXPECT_EQ(mMine.colonyId(), 1);
    EXPECT_EQ(mMine.pos().x, 10);
    EXPECT_EQ(mMine.waitTime(), 20);
    EXPECT_EQ(mMine.waitData().value().base, 60);
}

TEST_F(Locations, ARecordOfAnUnknownTypeIsSkipped) {
    for (const char* key : {"locationType", "typeId"}) {
        const ExpectWarning warning("unknown type");
        mMine.applyData({{key, 999}, {"waitTimeResult", 20}});
    }
    // The wait time stood in the same records as the unknown type, so the whole record was
    // dropped.
    EXPECT_EQ(mMine.waitTime(), Factory::UNKNOWN);
    // A null type counts as not named and raises no warning.
    mMine.applyData({{"typeId", nullptr}});
    EXPECT_EQ(mMine.locationType(), LocationType::SALT_MINE);
}

TEST_F(Locations, InvestingOpensADayAfterTheBuild) {
    // Built 86399 seconds ago, one second short of a day.
    mMine.applyData({{"built", 1 - 86400}});
    EXPECT_EQ(mMine.remainingBuildTime(), 1);
    mClock.frame(1000);
    // Exactly a day is not enough; the time has to be past.
    EXPECT_FALSE(mMine.isFinished());
    mClock.frame(1000);
    EXPECT_TRUE(mMine.isFinished());
}

TEST_F(Locations, AreNamedByTheirOrder) {
    const std::string saltMine = Loca::translate("SID_LOCATION_SALT_MINE");
    EXPECT_EQ(addFactory(4, LocationType::SALT_MINE, 0, 0).name(), saltMine + " B");
    EXPECT_EQ(addFactory(5, LocationType::SALT_MINE, 0, 0, 77).name(), saltMine + " X");
    // The letters are counted for each type on its own, so this first silica mine is an A although
    // salt mines came before it.
    EXPECT_TRUE(mLateMine.name().ends_with(" A"));
    EXPECT_EQ(addColony(9, 0, 0).name(), Loca::translate("SID_COLONY_02"));
}

TEST_F(Locations, ColonyOrdersItsGoodsByStock) {
    const Value storage =
        json(R"([{"goodType": 5, "number": 30}, {"goodType": 2, "number": 10}, {"goodType": 7, "number": 20}])");
    mColony.applyData({{"primary", Value::array({5, 7})}, {"storage", storage}});
    // Primary goods come first, then the rest, each group with the lowest stock in front: 7 has 20
    // and 5 has 30, while 2 follows in spite of its 10.
    EXPECT_EQ(mColony.input(), (Goods{GoodType{7}, GoodType{5}, GoodType{2}}));
    mColony.applyData({{"primary", Value::array({9, 5})}, {"storage", storage}});
    // Good 9 is not in the storage and is dropped from the primary goods.
    EXPECT_EQ(mColony.primary(), Goods{GoodType{5}});
    EXPECT_EQ(mColony.input(), (Goods{GoodType{5}, GoodType{2}, GoodType{7}}));
}

TEST_F(Locations, ShownFactoryHoldsTwelveSlotsAMarkerAndAShadow) {
    mMine.onShow();
    mMine.applyData({});
    const std::string first = GoodUtils::getIcon(GoodType{1});
    // Three marks, the sign for deliveries out with three places, and the sign for deliveries in
    // with four make twelve. Good 3 is missing among the outputs because of its era.
    EXPECT_EQ(sprites(), (std::vector<std::string>{"radial_gradient", "icon_white_factory", "ui_ring_halfcircle",
                                                   "icon_delivery_out", first, GoodUtils::getIcon(GoodType{2}), "",
                                                   "icon_delivery_in", first, "", "", ""}));
    EXPECT_EQ(mScene.billboards.at({BillboardPool::LOCATION, 14}).offset, (Point{-2, -3.5}));
    EXPECT_EQ(mScreens.markers.size(), 1u);
    mScene.objectLayer()->draw();
    EXPECT_EQ(mScene.blobShadows, (std::vector{Point{10, 0}}));

    mScene.setTerrainMode(false);
    // Without the terrain the marker has to go back, though the factory itself is still shown.
    mMine.refresh();
    EXPECT_TRUE(mScreens.markers.empty());
    mMine.onHide();
    EXPECT_TRUE(mScene.billboards.empty());
    EXPECT_EQ(mScene.objectLayer()->numChildren(), 0);
}

TEST_F(Locations, FactoryOfALaterEraShowsNoGoodsAndOpensNoPanel) {
    mLateMine.onShow();
    // Of the twelve slots only three have a picture.
    EXPECT_EQ(std::ranges::count(sprites(), ""), 9);
    EXPECT_TRUE(mScreens.markers.empty());
    const EventCounter selections(mLateMine, WorldEntity::SELECTED);
    mLateMine.openSelector();
    StateManager::instance().setPhase(5);
    mLateMine.openSelector({{"preselection", 2}});
    // Only the second call opened a panel, after the era had been reached. Both calls count as a
    // selection.
    EXPECT_EQ(mScreens.panels, (std::vector{std::pair(3, 2)}));
    EXPECT_EQ(selections.count(), 2);
}

TEST_F(Locations, MeshFollowsTheLevelAlsoWhenItChangedOutOfSight) {
    mMine.onShow();
    EXPECT_EQ(mMine.meshContainer()->numChildren(), 0) << "A factory that is not known yet is no building site.";
    mMine.applyData({{"level", 0}});
    // Holding a reference keeps the old mesh in memory, so it can still be asked whether it was
    // disposed of.
    const Ref<Mesh3D> site = &meshOf(mMine);
    EXPECT_EQ(site->meshData()->fileName(), "mesh/f00.3do");
    mMine.onHide();
    mMine.applyData({{"level", 1}});
    mMine.onShow();
    // The building site stays until the new mesh has loaded, so there is no gap in between.
    EXPECT_TRUE(site->valid()) << "until the factory is there";
    frames();
    EXPECT_EQ(meshOf(mMine).meshData()->fileName(), "mesh/f01.3do");
    EXPECT_FALSE(site->valid());
}

TEST_F(Locations, SelectionRisesFastAndFadesSlowly) {
    const auto glowAfterFrame = [&] {
        mClock.frame(20);
        EntityManager::instance().update();
        return mMine.meshContainer()->colorOffsetRed();
    };
    mMine.applyData({{"level", 0}});
    mMine.onShow();
    mClock.run(100, 20);
    mMine.setSelection(true);
    // One frame of 20 ms adds 0.15, and the same time takes away only 0.03 afterwards.
    EXPECT_NEAR(glowAfterFrame(), 0.15, 1e-9);
    // The size is split between the container and the mesh inside it, so only the product tells
    // the scale on the screen.
    EXPECT_NEAR(mMine.meshContainer()->transformMatrix().m11 * meshOf(mMine).transformMatrix().m11, 0.07, 1e-9);
    mMine.setSelection(false);
    EXPECT_NEAR(glowAfterFrame(), 0.12, 1e-9);
    EXPECT_EQ(mMine.meshContainer()->base().pos, mMine.pos());
}

TEST_F(Locations, FireworksGreetEveryLevelButTheFirst) {
    mColony.onShow();
    mColony.setLevel(3);
    EXPECT_TRUE(mScene.fireworks.empty());
    mColony.setLevel(4);
    // Adds no entry to the list, as the fireworks of level 4 are still running.
    mColony.startFireWorks(5);
    mColony.onHide();
    mClock.frame(20000);
    mColony.onShow();
    // Level 4 starts 60 seconds. After 20 seconds out of sight, the remaining 40 are shown.
    EXPECT_EQ(mScene.fireworks, (std::vector{60000.0, 40000.0}));
}

TEST_F(Locations, ColoniesTakeTurnsWithTheOneShadowImage) {
    Colony& other = addColony(9, 50, 0);
    // The image holds one colony at a time. The last visit finds its own shadow still there, so
    // four visits need three bakes.
    for (Colony* colony : {&mColony, &other, &mColony, &mColony}) {
        colony->setLevel(3);
        colony->onShow();
        frames();
        colony->onHide();
    }
    EXPECT_EQ(mScene.bakedShadows, (std::vector<Point>{{0, 0}, {50, 0}, {0, 0}}));
    EXPECT_EQ(mScene.colonyMarkers, 2);
}

TEST_F(Locations, ColonyQueuesItsGlassAndSmokesWhileItGrows) {
    addMesh("colony051", triangleMesh({{"mesh/c12.3do"}, {.file = "mesh/c15.3do", .pos = {10, 0, 0}}}));
    mColony.applyData({{"level", 60}});
    mColony.onShow();
    mClock.run(100);
    mScene.objectLayer()->draw();
    EXPECT_EQ(mScene.glassParts, 1);
    EXPECT_EQ(mGpu.counters().draws, 2);
    EXPECT_TRUE(mScene.smoke.empty());

    mColony.applyData({{"xpAdded", 1}});
    mScene.objectLayer()->draw();
    // Stops the test here if there is no smoke, since the next line reads the first entry.
    ASSERT_EQ(mScene.smoke.size(), 1u);
    EXPECT_TRUE(isNear(mScene.smoke[0], {3.5, 0, 0}));
}

TEST_F(Locations, DisposedEntityIsGoneFromEverywhere) {
    mMine.onShow();
    const EventCounter removals(mMine, WorldEntity::REMOVED);
    // The ray goes straight down at 0.9 from the middle of the factory, so a hit need not be
    // exact.
    EXPECT_TRUE(mMine.testHit(V3D::INV_Y_AXIS, {10.9, 30, 0}));
    mMine.dispose();
    EXPECT_EQ(removals.count(), 1);
    EXPECT_FALSE(EntityManager::instance().getEntity(2));
    // The colony and the other factory remain.
    EXPECT_EQ(EntityManager::instance().locations().size(), 2u);
    EXPECT_EQ(mScene.objectLayer()->numChildren(), 0);
    EXPECT_TRUE(mScene.billboards.empty() && mScreens.markers.empty());
}

} // namespace
} // namespace quellan::test
