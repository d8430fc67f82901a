#include <gtest/gtest.h>

#include <functional>
#include <string_view>

#include "game/data/TransporterType.h"
#include "game/guild/GuildManager.h"
#include "game/habitat/HabitatBuilding.h"
#include "game/manager/ContainerManager.h"
#include "game/manager/TransporterManager.h"
#include "game/profile/BonusManager.h"
#include "game/research/Tech.h"
#include "game/tutorial/TutorialManager.h"
#include "game/world/entities/Location.h"
#include "game/world/entities/Transporter.h"
#include "harness/game/EconomyTest.h"

namespace quellan::test {
namespace {

using HugeNumbers = EconomyTest;

TEST_F(HugeNumbers, LevelsErasAndCountsAreBoundedInSizeAndKeepTheirSign) {
    constexpr GoodType GOOD{1};
    Location& mine = addFactory(1, LocationType::SALT_MINE, 0);
    Transporter& transporter = addTransporter(1);
    ContainerManager& licences = ContainerManager::instance();
    const auto licenceRecord = [&](std::string_view key, double number) {
        licences.applyData(Value::array({{{"goodType", GOOD}, {key, number}}}));
    };

    struct Case {
        const char* name;
        int bound;
        /// Hands the number to the model as the server would, and gives what the model made of it.
        std::function<int(double)> read;
    };
    const Case cases[] = {
        {"a place's level", 1000,
         [&](double number) {
             mine.applyData({{"level", number}});
             return mine.level();
         }},
        {"a building's level", 1000,
         [](double number) {
             const Value record{{"confType", BuildingType::REFINERY}, {"level", number}};
             return make<HabitatBuilding>(record, nullptr)->level();
         }},
        {"the guild's level", 1000,
         [](double number) {
             GuildManager::instance().applyData({{"level", number}});
             return GuildManager::instance().level();
         }},
        {"a transporter type's era", 99,
         [](double number) {
             return TransporterType::read({{"era", number}}).era;
         }},
        {"a tech's era", 99,
         [](double number) {
             return make<Tech>(Value{{"era", number}}, nullptr)->phase();
         }},
        {"a tech's points", 1'000'000,
         [](double number) {
             return make<Tech>(Value{{"points", number}}, nullptr)->needed();
         }},
        {"free licences", 1'000'000,
         [&](double number) {
             licenceRecord("free", number);
             return licences.getFreeContainer(GOOD);
         }},
        {"used licences", 1'000'000,
         [&](double number) {
             licenceRecord("used", number);
             return licences.getUsedContainer(GOOD);
         }},
        {"a transporter's licences", 100'000,
         [&](double number) {
             transporter.applyData({{"goods", Value::array({{{"goodType", GOOD}, {"number", number}}})}});
             return transporter.getUsedContainersByType(GOOD);
         }},
        {"the fleet's limit", 1'000'000,
         [](double number) {
             BonusManager::instance().setAttrib(AttributeType::TRANSPORTER_LIMIT, number);
             return TransporterManager::transporterLimit();
         }},
        {"a tutorial's count", 1'000'000,
         [](double number) {
             TutorialManager::instance().applyData(Value::array({{{"tutorial", 1}, {"count", number}}}));
             return TutorialManager::instance().getTutorialCount(Tutorial{1});
         }},
    };
    for (const auto& [name, bound, read] : cases) {
        SCOPED_TRACE(name);
        EXPECT_EQ(read(3), 3);
        EXPECT_EQ(read(-3), -3);
        for (const double huge : {2147483647.0, 4294967295.0, 1e308}) {
            EXPECT_EQ(read(huge), bound);
            EXPECT_EQ(read(-huge), -bound);
        }
    }
}

} // namespace
} // namespace quellan::test
