/*
 * Checks which textures and weather WorldSettings derives from the era and the player's options.
 * Each test changes the era or an option first and then reads several settings back as one tuple.
 */
#include "game/world/WorldSettings.h"

#include <gtest/gtest.h>

#include <tuple>

#include "game/manager/StateManager.h"
#include "game/profile/ProfileManager.h"
#include "harness/EventCounter.h"
#include "system/browsergame/LocalSettings.h"

namespace quellan::test {
namespace {

TEST(WorldSettings, FollowTheServersEraUntilOneIsPreviewed) {
    WorldSettings& looks = WorldSettings::instance();
    // It counts from here on, so the two updates at the end are the server's new era and the
    // preview.
    const EventCounter updates(looks, WorldSettings::UPDATE_EVENT);
    EXPECT_EQ(std::tuple(looks.water(), looks.wood(), looks.skyTex()), std::tuple(false, false, "cube/skybox/sky.atf"));

    StateManager::instance().applyData({{"era", 12}});
    EXPECT_EQ(std::tuple(looks.water(), looks.woodTex(), looks.skyTex()),
              std::tuple(true, "compress/map/green03.atf", "cube/skybox_green/sky.atf"));

    looks.overridePhase(-1);
    EXPECT_EQ(looks.vignetteTex(), "bitmap/vignette_red.png");
    EXPECT_EQ(updates.count(), 2);
}

TEST(WorldSettings, HaveWeatherOnlyWhileThePlayerWantsIt) {
    WorldSettings& looks = WorldSettings::instance();
    const auto weather = [&](int era, bool wanted) {
        looks.overridePhase(era);
        ProfileManager::instance().setLocalSetting(LocalSettings::WEATHER, wanted);
        return std::tuple(looks.storm(), looks.rain(), looks.snow(), looks.cloudShadowTex(), looks.cloudData().amount);
    };
    // The event stays on to the end, so the missing snow in the loop comes from the player's
    // choice alone. Before that, era 0 brings storm without clouds, and era 2 rain with a cloud
    // amount of 256.
    ProfileManager::instance().setSetting(ProfileSettings::SEASON_EVENT, true);
    EXPECT_EQ(weather(0, true), std::tuple(true, false, true, "", 0));
    EXPECT_EQ(weather(2, true), std::tuple(false, true, true, "compress/map/cloud_shadow02.atf", 256));
    for (const int era : {0, 2}) {
        EXPECT_EQ(weather(era, false), std::tuple(false, false, false, "", 0));
    }
}

} // namespace
} // namespace quellan::test
