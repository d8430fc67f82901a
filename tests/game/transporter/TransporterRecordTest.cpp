#include <gtest/gtest.h>

#include <utility>
#include <vector>

#include "game/data/TransporterLook.h"
#include "game/data/TransporterTypes.h"
#include "game/research/ResearchManager.h"
#include "game/world/entities/Transporter.h"
#include "harness/game/EconomyTest.h"

namespace quellan::test {
namespace {

using Attribute = TransporterAttributeType;

struct TransporterFigures : EconomyTest {
    void research(int techId) { ResearchManager::instance().ownView()->getTech(techId)->setPoints(1000); }
};

TEST_F(TransporterFigures, ResearchRaisesAttributesAndThePrice) {
    Transporter& transporter = addTransporter(1);
    EXPECT_EQ(transporter.costs(), 10001);
    EXPECT_EQ(transporter.sellPrice(), 2500);
    EXPECT_EQ(TransporterTypes::getMaxAttrib(Attribute::CAPACITY), 20 + 5 + 10 + 3);
    EXPECT_EQ(TransporterTypes::getTypeTechId(WHEELED), 10);

    research(11);
    research(12);
    EXPECT_EQ(transporter.costs(), 10001 + 30 * 1400);
    EXPECT_EQ(transporter.capacity(), 35);

    // A list of its own replaces the player's research, and counts no factors.
    transporter.applyData({{"upgrades", Value::array({0, 2, 9, -1})}});
    EXPECT_EQ(transporter.capacity(), 28);
    transporter.applyData({{"upgrades", Value::array()}});
    EXPECT_EQ(transporter.capacity(), 20);
}

TEST_F(TransporterFigures, BoostConditionAndPluginActOnTheAttributes) {
    Transporter& transporter = addTransporter(1, json(R"({"boost": true, "state": 0.8,
                                                          "inventory": {"slots": [{"item": 5}]}})"));
    EXPECT_DOUBLE_EQ(transporter.speed(), 10 * 1.5 * 0.8);
    EXPECT_EQ(transporter.capacity(), 24);
    EXPECT_FALSE(transporter.hasFreeSlot());
    transporter.applyData(json(R"({"upgrades": [0]})"));
    EXPECT_EQ(transporter.capacity(), 30) << "29.5 tons";

    transporter.applyData(json(R"({"inventory": {"slots": []}, "upgrades": []})"));
    EXPECT_TRUE(transporter.hasFreeSlot());
    EXPECT_EQ(transporter.capacity(), 20);
}

TEST_F(TransporterFigures, WarnsOfMissingLicencesAndUnsuitableGoods) {
    Transporter& transporter = addTransporter(1, json(R"({"goods": [{"goodType": 1, "number": 16}]})"));
    EXPECT_EQ(transporter.flags(), 2u);
    EXPECT_EQ(transporter.upgradeLicenseCost(), 4 * 500);

    transporter.applyData(json(R"({"goods": [{"goodType": 5, "number": 20}]})"));
    EXPECT_EQ(transporter.flags(), 4u);
    EXPECT_EQ(transporter.upgradeLicenseCost(), 0);
    EXPECT_EQ(transporter.getUsedContainersByType(GoodType::SALTS), 0);
}

TEST_F(TransporterFigures, TheTendencyComparesTheHalvesOfTheProfits) {
    Transporter& transporter = addTransporter(1);
    for (const auto& [profits, tendency] : {std::pair("[5, 3, 1, 1]", 2.0),
                                            {"[]", 0},
                                            {"[4, 2, 7]", 5.0 / 3 - 1},
                                            {"[0.9, 0.9, 0, 0]", 0},
                                            {"[3, -1]", 0}}) {
        transporter.applyData({{"profits", json(profits)}});
        EXPECT_DOUBLE_EQ(transporter.profitTendency(), tendency) << profits;
    }
}

TEST_F(TransporterFigures, ARecordChangesOnlyWhatItNames) {
    Transporter& transporter = addTransporter(1207, json(R"({"started": 30, "arrives": 90, "restricted": true,
        "loadedGood": {"goodType": 1, "number": 12}, "loopRoute": {"stops": [{"locationId": 3, "load": 1}]}})"));
    EXPECT_EQ(transporter.name(), "Mule 7");
    EXPECT_FALSE(transporter.hasCustomName());

    time.frame(10000);
    transporter.applyData(json(R"({"arrives": 5, "name": "Rex"})"));
    EXPECT_DOUBLE_EQ(transporter.arrivalTime(), 80);
    EXPECT_EQ(transporter.stops(), (std::vector<ScheduleEntry>{{3, GoodType::SALTS}}));
    transporter.applyData(json(R"({"loopRoute": {"stops": [{"locationId": 4}]}})"));
    EXPECT_EQ(transporter.stops(), (std::vector<ScheduleEntry>{{4}}));
    EXPECT_EQ(transporter.currentGoodType(), NO_GOOD);
    EXPECT_EQ(transporter.currentGoodAmount(), 12);
    EXPECT_FALSE(transporter.restricted());
    EXPECT_TRUE(transporter.hasCustomName());
}

TEST_F(TransporterFigures, ARecordThatNamesSomethingUnknownIsSkipped) {
    Transporter& transporter = addTransporter(1);
    for (const char* record :
         {R"({"typeId": 99})", R"({"loadedGood": {"goodType": 99}})", R"({"goods": [{"goodType": -1}]})"}) {
        const ExpectWarning warning("names an unknown");
        transporter.applyData(json(record).set("state", 0.1));
        EXPECT_EQ(transporter.condition(), 100) << record;
    }
}

TEST_F(TransporterFigures, ATransporterAtAnUnknownLocationStaysUsableAndHidden) {
    addFactory(3, LocationType::SALT_MINE, 0);
    Transporter& transporter = addTransporter(1, {{"from", 99}, {"to", 99}});
    EXPECT_FALSE(transporter.visible());
    transporter.applyData({{"from", 3}, {"to", 99}, {"state", 0.1}});
    transporter.update();
    EXPECT_FALSE(transporter.shown());
    EXPECT_EQ(transporter.condition(), 10);
}

TEST_F(TransporterFigures, MembersOfTheWrongKindWipeNothing) {
    addFactory(3, LocationType::SALT_MINE, 0);
    Transporter& transporter = addTransporter(1, json(R"({"name": "Rex", "goods": [{"goodType": 1, "number": 4}],
        "profits": [1, 2], "inventory": {"slots": [{"item": 5}]}, "loopRoute": {"stops": [{"locationId": 3}]}})"));
    transporter.applyData(json(R"({"typeId": null, "name": null, "state": "fine", "goods": 7, "profits": "",
                                   "inventory": true, "loopRoute": 1})"));
    EXPECT_EQ(transporter.type(), WHEELED);
    EXPECT_EQ(transporter.name(), "Rex");
    EXPECT_EQ(transporter.condition(), 100);
    EXPECT_EQ(transporter.getUsedContainersByType(GoodType{1}), 4);
    EXPECT_EQ(transporter.profits().size(), 2u);
    EXPECT_FALSE(transporter.hasFreeSlot());
    EXPECT_EQ(transporter.stops().size(), 1u);
}

TEST(TransporterLook, MirrorsItsLightsAndFallsBackToTheFirstType) {
    const TransporterLook& look = TransporterLook::of(26);
    ASSERT_EQ(look.flares.size(), 3u);
    EXPECT_EQ(look.flares[1].ri, -0.1);
    EXPECT_FALSE(look.flares[2].isFront());
    EXPECT_EQ(TransporterLook::of(101).file, "t101.3do");
    EXPECT_EQ(TransporterLook::of(40).file, "t01.3do");
    EXPECT_EQ(TransporterLook::sizeOf(40), 1);
}

} // namespace
} // namespace quellan::test
