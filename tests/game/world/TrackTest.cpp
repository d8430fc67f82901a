/*
 * Checks tracks between locations on a small map: their measures, the ribbon of vertices built for
 * them, the index pools that ribbons enter and leave, and the buying of new connections. The tests
 * share four locations on a line. Server answers are prepared before the request is confirmed and
 * take effect when settle() is called.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <vector>

#include "game/profile/BonusManager.h"
#include "harness/FakeClock.h"
#include "harness/FakeServer.h"
#include "harness/MathMatchers.h"
#include "harness/Printers.h"
#include "harness/game/FakeScene.h"
#include "harness/game/RecordedNotices.h"
#include "harness/game/TestMap.h"
#include "support/Text.h"
#include "system/gfx/buffer/IndexBuffer.h"
#include "system/gfx/buffer/VertexBuffer.h"

namespace quellan::test {
namespace {

/// Four locations in a row, ten units apart, with a track between neighbours.
class Tracks : public testing::Test {
protected:
    void SetUp() override {
        addColony(1, 0, 0);
        for (int id = 2; id <= 4; ++id) {
            addFactory(id, LocationType::SALT_MINE, (id - 1) * 10, 0);
            addTrack(id - 1, id);
        }
    }

    /// How far the pass would draw; it fails the test if geometry is left in a pool that is empty.
    int indicesIn(RibbonPass pass) {
        Renderer& renderer = *mScene.ribbonPass(pass);
        const int end = renderer.indexBuffer()->cluster().getEnd();
        // Freed geometry has to be overwritten with zeros, so an empty pool and a copy without a
        // nonzero index go together. ASSERT can't stand here, because the function returns a
        // value.
        EXPECT_EQ(end == 0, std::ranges::max(renderer.indexBuffer()->cpuCopy()) == 0);
        return end;
    }

    static void setConnectionLimit(int limit) {
        BonusManager::instance().setAttrib(AttributeType::FACTORY_LIMIT, limit);
    }

    FakeClock mClock;
    FakeServer mServer;
    FakeScene mScene;
    TrackManager& mTracks = TrackManager::instance();
};

TEST_F(Tracks, StraightTrackMeasuresAsExpected) {
    const Track& track = *mTracks.getTrack(2, 1);
    // The higher id counts 65535 times: 5 * 65535 + 3 = 327678, and 2 * 65535 + 1 = 131071 for the
    // track between 1 and 2.
    EXPECT_EQ(Track::calcKey(5, 3), 327678);
    EXPECT_EQ(mTracks.getTrackByID("131071"), &track);
    EXPECT_EQ(track.bounds(), (GroundBounds{-5, -5, 15, 5}));
    EXPECT_NEAR(track.costs(), 2 * 0.999 * 10, 1e-9);
    EXPECT_EQ(track.start(), (V3D{10, 0, 0}));
    EXPECT_TRUE(isNear(track.getMatrix(0.5).transformPoint({1, 2, 3}), {6, 2, 3}));

    Location::find(2)->setPos(20, 8, 0);
    EXPECT_TRUE(isNear(track.getPoint(1, false), {20, 8, 0})) << "the ends follow their locations";
    // Without the false, the location's height of 8 gives way to 0.
    EXPECT_TRUE(isNear(track.getPoint(1), {20, 0, 0}));
}

TEST_F(Tracks, RibbonIsAStripOfGroundVertices) {
    const TrackRibbon& ribbon = mTracks.getTrack(1, 2)->ribbon();
    ASSERT_EQ(ribbon.vertices.size(), 11u * 3);
    EXPECT_EQ(ribbon.triangles(), 10 * 2 * 2);
    // Vertices lie in three lines of 11 along the track, so 0 and 11 are neighbours across it. Ten
    // steps with two strips of two triangles make 40 triangles.
    EXPECT_EQ(std::vector(ribbon.indices.begin(), ribbon.indices.begin() + 6),
              (std::vector<std::uint16_t>{1, 0, 11, 1, 11, 12}));

    const RibbonVertex& middle = ribbon.vertices[11 + 6];
    EXPECT_EQ(middle.position, (Float3{6, 0, 0}));
    EXPECT_NEAR(middle.u, 0.5, 0.04);
    EXPECT_NEAR(middle.v, 2, 0.02);
    EXPECT_GT(ribbon.vertices[22 + 6].u, 1);
}

TEST_F(Tracks, RibbonEndsAtTheEdgeOfTheMapAndALoopHasNone) {
    addFactory(8, LocationType::SALT_MINE, 505, 512);
    addFactory(9, LocationType::SALT_MINE, 520, 512);
    // Of the points one unit apart only x = 505 to 512 remain, and of the three lines the one
    // beyond z = 512 is missing, which leaves 8 * 2 vertices.
    EXPECT_EQ(addTrack(8, 9).ribbon().vertices.size(), 8u * 2);
    EXPECT_TRUE(addTrack(1, 1).ribbon().vertices.empty());
}

TEST_F(Tracks, ShownRibbonMovesWithItsTypeAndLeavesNothingBehind) {
    Track& track = *mTracks.getTrack(1, 2);
    track.onShow();
    EXPECT_EQ(indicesIn(RibbonPass::PLAIN), 120);
    EXPECT_TRUE(mScene.trackLines.contains(&track));

    // One end among the player's locations is enough to change the pass, and all 120 indices, 40
    // triangles of three, move over.
    mTracks.addUserLocation(1);
    EXPECT_EQ(indicesIn(RibbonPass::PLAIN), 0);
    EXPECT_EQ(indicesIn(RibbonPass::DIGITAL), 120);
    track.onHide();
    EXPECT_EQ(indicesIn(RibbonPass::DIGITAL), 0);
    EXPECT_TRUE(mScene.trackLines.empty());
}

TEST_F(Tracks, HighlightFollowsARebuiltRibbon) {
    Track& track = *mTracks.getTrack(1, 2);
    track.setHighlight(true);
    EXPECT_TRUE(mScene.trackLines.empty()) << "it is out of view";
    Location::find(2)->setPos(7, 0, 0);
    track.redraw();
    EXPECT_TRUE(track.highlight());
    // The track is now 7 units long, with 12 indices for each unit: two strips of two triangles.
    EXPECT_EQ(indicesIn(RibbonPass::HIGHLIGHT), 7 * 12);
    track.dispose();
    EXPECT_EQ(indicesIn(RibbonPass::HIGHLIGHT), 0);
}

TEST_F(Tracks, ConnectingOpensTheNeighbours) {
    std::vector<int> announced;
    mTracks.addXEventListener(TrackManager::NEW_LOCATION_EVENT,
                              Listener::unowned([&](XEvent& event) { announced.push_back(event.data.toInt()); }));
    // 2 is given twice but announced once, and 77 counts although the map has no such location.
    // The available list adds 3, a neighbour of 2, while 4 is two tracks away.
    mTracks.applyData(std::vector{2, 2, 1, 77});
    EXPECT_EQ(announced, (std::vector{2, 1, 77}));
    EXPECT_EQ(mTracks.availableLocations(), (std::vector{2, 1, 3, 77}));
    EXPECT_TRUE(Location::find(3)->isAccessible());
    EXPECT_FALSE(Location::find(4)->isAccessible());

    Location& home = *Location::find(1);
    EXPECT_EQ(mTracks.getDistance(home, home), 0);
    EXPECT_NEAR(mTracks.getDistance(home, *Location::find(3)), 2 * 19.98, 1e-9);
    // 4 lies behind 3, which isn't connected, so the distance is NaN unless ALL_TRACKS is given.
    EXPECT_TRUE(std::isnan(mTracks.getDistance(home, *Location::find(4))));
    EXPECT_NEAR(mTracks.getDistance(home, *Location::find(4), TrackManager::ALL_TRACKS), 3 * 19.98, 1e-9);
}

TEST_F(Tracks, ConnectionIsBoughtAfterAsking) {
    RecordedNotices notices;
    mTracks.applyData(std::vector{1, 2, 3});
    setConnectionLimit(3);
    mTracks.startBuyDialog(4);
    EXPECT_EQ(notices.toasts.back(), "SID_ERROR_FACTORY_LIMIT_REACHED");

    setConnectionLimit(4);
    mTracks.startBuyDialog(4);
    EXPECT_TRUE(contains(notices.question, "3,720")) << notices.question;
    mServer.fail("player/buy/location", Errors::FACTORY_LIMIT_REACHED);
    notices.confirm();
    mServer.settle();
    EXPECT_FALSE(mTracks.isUserLocation(4));

    mServer.answer("player/buy/location", true);
    // The same question is confirmed again, and the request stays open until settle().
    notices.confirm();
    notices.question.clear();
    // Raising the limit to 5 rules it out as the reason why no second question comes up.
    setConnectionLimit(5);
    mTracks.startBuyDialog(4);
    EXPECT_EQ(notices.question, "") << "it is on its way";
    mServer.settle();
    EXPECT_EQ(mServer.lastParams("player/buy/location"), (Value{{"locationId", 4}}));
    EXPECT_TRUE(mTracks.isUserLocation(4));
    EXPECT_EQ(notices.toasts.back(), "SID_SI_LOCATION_CONNECTED");
}

} // namespace
} // namespace quellan::test
