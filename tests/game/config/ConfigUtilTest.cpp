/*
 * Drives the configuration task with a fake clock and a fake server through a refusal, a payload
 * without the needed data and a complete one. The task may finish only on the last, which fills
 * the settings and the transporter types.
 */
#include "game/config/ConfigUtil.h"

#include <gtest/gtest.h>

#include "game/manager/TransporterManager.h"
#include "harness/game/EconomyTest.h"
#include "system/config/ConfigManager.h"

namespace quellan::test {
namespace {

TEST(ConfigUtil, AsksAgainUntilAUsableAnswerComesAndFetchesNoFleet) {
    FakeClock time;
    FakeServer server;
    bool finished = false;
    server.fail("config/data", Errors::NOT_ALLOWED);
    make<ConfigUtil>(Callback<>::unowned([&] { finished = true; }))->startTask();
    time.run(2900);
    EXPECT_EQ(server.count("config/data"), 1);

    const ExpectWarning warning("speed factor");
    server.answer("config/data", {{"goods", Value::array()}});
    time.run(3000);
    // One request by 2900 ms and two by 5900 ms means a single retry fell between them.
    EXPECT_EQ(server.count("config/data"), 2);
    EXPECT_FALSE(finished);

    server.answer("config/data", SampleEconomy::configuration().set("settings", {{"misc", {{"lastEra", 3}}}}));
    time.run(3000);
    EXPECT_TRUE(finished);
    EXPECT_EQ(ConfigManager::settings()["misc"]["lastEra"], 3);
    EXPECT_EQ(TransporterTypes::speedFactor(), 40);
    EXPECT_EQ(TransporterTypes::getTransporterUpgrade(SampleEconomy::WHEELED, 1)->researchId, 12);
    EXPECT_EQ(TransporterTypes::getTransporterUpgrade(SampleEconomy::WHEELED, 2)->researchId, 0);
    // Loading the types must not create the manager.
    EXPECT_EQ(TransporterManager::existing(), nullptr);
}

} // namespace
} // namespace quellan::test
