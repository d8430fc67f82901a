// The client's models against the stand-in, which is written apart from them: each has to understand the other.
#include <gtest/gtest.h>

#include "game/data/TransporterView.h"
#include "game/manager/StateManager.h"
#include "game/manager/TransporterManager.h"
#include "game/profile/ProfileManager.h"
#include "game/world/World.h"
#include "game/world/entities/Location.h"
#include "game/world/entities/Transporter.h"
#include "harness/app/Game.h"

namespace quellan::test {
namespace {

using StandinPlay = GameTest;

TEST_F(StandinPlay, AGuestSendsTheFirstTransporterAndEarns) {
    Transporter& mule = *TransporterManager::instance().view()->firstParkingTransporter();
    const double money = ProfileManager::instance().money();
    // Either of the two locations may be the one that makes food, so the test asks before it
    // sends.
    const int foodFactory = Location::find(101)->isOutputGood(GoodType::FOOD) ? 101 : 102;
    mule.send(foodFactory, 1, GoodType::FOOD);
    client.run(90'000, 500);

    EXPECT_GT(ProfileManager::instance().money(), money);
    // No request for a single transporter was made, so the client learnt of the arrivals and
    // departures without asking.
    EXPECT_EQ(server.count("transporter/info"), 0) << "every leg is pushed in time";
}

TEST_F(StandinPlay, ATransporterIsSoldWhileItIsListedFollowedAndSelected) {
    // Weak pointers turn null when their object goes, which lets the test see below that the
    // transporter and its panel are really gone.
    const Weak<Transporter> mule = TransporterManager::instance().view()->firstParkingTransporter();
    const int id = mule->id();
    mule->send(Location::find(101)->isOutputGood(GoodType::FOOD) ? 101 : 102, 1, GoodType::FOOD);
    // Lets it get under way, so that the camera has something moving to follow.
    client.run(6000, 100);
    lookAt(mule->pos(), 6);
    const Weak<XDisplayObject> panel = mule->openSelector();
    settle();
    client.run(1000, 50);
    ASSERT_TRUE(mule->visible() && panel);
    EXPECT_LT(distance(World::instance().cameraController().target(), mule->pos()), 1);
    savePng("followed-transporter");

    mule->sell();
    settle();
    client.run(3000, 100);
    EXPECT_EQ(mule, nullptr);
    EXPECT_EQ(panel, nullptr);
    EXPECT_EQ(Transporter::find(id), nullptr);
    // The camera was following what has just been sold, and its target must still be a usable
    // position.
    EXPECT_TRUE(World::instance().cameraController().target().isFinite());
}

TEST_F(StandinPlay, ADelayedAnswerComesWhenItsTimeHasPassed) {
    const int id = server.addTransporter();
    server.delay("transporter/player/info", 2000);
    server.makeUnreachable("transporter/player/details");
    TransporterManager::instance().view()->updateAll();
    // The answer is held back for 2000: at 1900 the transporter is still unknown, and at 2100 it
    // has arrived.
    client.run(1900, 100);
    EXPECT_FALSE(Transporter::find(id));
    client.run(200, 100);
    EXPECT_TRUE(Transporter::find(id));
}

TEST_F(StandinPlay, TheClientFollowsTheErasAndTheEndOfTheRound) {
    server.setEra(3);
    settle();
    EXPECT_EQ(StateManager::instance().phase(), 3);
    // An era that is set starts at its beginning, hence a progress of about 0.
    EXPECT_NEAR(StateManager::instance().eraProgress(), 0, 0.001);

    server.endRound();
    settle();
    EXPECT_TRUE(StateManager::instance().ended());
}

} // namespace
} // namespace quellan::test
