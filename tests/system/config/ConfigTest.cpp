/*
 * Checks the built-in settings, the switching on of features at run time, and the deployment
 * values read from a JSON file. The tests name that file through a global value before they ask
 * for the deployment.
 */
#include <gtest/gtest.h>

#include <string>

#include "harness/TempFolder.h"
#include "harness/Warnings.h"
#include "platform/Files.h"
#include "system/config/ConfigManager.h"
#include "system/config/Deployment.h"
#include "system/utils/Globals.h"
#include "system/utils/Utils.h"

namespace quellan::test {
namespace {

TEST(ConfigManager, StartsWithTheBuiltInSettingsAndNoFeatures) {
    // Needs no setData first, since the price factors are part of the built-in settings.
    EXPECT_EQ(Utils::polynom(2, ConfigManager::settings()["location"]["buyLocationPriceFactors"]), 2120);

    ConfigManager& config = ConfigManager::instance();
    EXPECT_FALSE(config.hasFeature(Feature::REVENUE_STATISTICS_48H));
    config.setData("features", {{"list", Value::array({3, 0})}});
    EXPECT_TRUE(config.hasFeature(Feature::REVENUE_STATISTICS_48H));
    EXPECT_FALSE(config.hasFeature(Feature{1}));
}

TEST(Deployment, AFileReplacesOnlyWhatItNames) {
    const std::string path = testing::TempDir() + "quellan-deployment-test.json";
    ASSERT_TRUE(
        platform::writeFile(path, R"({"masterUrl": "https://m.example", "testMasterUrls": ["https://t.example"]})"));
    Globals::instance().setValue("deployment", path);

    EXPECT_EQ(deployment().masterUrl, "https://m.example");
    // The file does not name this member, so it keeps its default.
    EXPECT_EQ(deployment().accountUrl, "http://127.0.0.1:8471");
    // An address listed among the test masters gets the test app's id, and the main master gets
    // the regular one.
    EXPECT_EQ(deployment().socialAppIdFor("https://t.example"), deployment().socialTestAppId);
    EXPECT_EQ(deployment().socialAppIdFor("https://m.example"), deployment().socialAppId);
    std::remove(path.c_str());
}

TEST(Deployment, AnUnknownMemberIsReported) {
    const TempFolder folder;
    // The name differs from masterUrl in case alone, which is enough to make it unknown.
    ASSERT_TRUE(platform::writeFile(folder.path() + "/d.json", R"({"masterURL": "https://m.example"})"));
    Globals::instance().setValue("deployment", folder.path() + "/d.json");
    // Has to exist before deployment() reads the file and reports the member.
    const ExpectWarning warning("masterURL");
    deployment();
}

} // namespace
} // namespace quellan::test
