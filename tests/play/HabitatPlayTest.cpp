/*
 * Plays the habitat through the client's own buttons against the harness's server: building,
 * upgrading, collecting, visiting guild mates and moving between habitat and map. A step usually
 * taps something, or lets time pass on the server, and then waits for the client to come to rest,
 * so that the checks after it see a settled screen. Those checks compare the display with the
 * client's managers and with what the server has recorded. Refusals set on the server last until
 * they are forgotten, and held requests or answers until they are released, so both are undone
 * before a step that relies on a normal answer.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cstddef>
#include <string_view>

#include "game/guild/GuildManager.h"
#include "game/habitat/HabitatManager.h"
#include "game/profile/ProfileManager.h"
#include "harness/Printers.h"
#include "harness/app/Home.h"
#include "harness/app/Sites.h"
#include "screens/GameModes.h"
#include "screens/habitat/ChooseBuilding.h"
#include "system/basic/ObjectHeap.h"
#include "system/browsergame/LocalSettings.h"
#include "system/locale/Loca.h"

namespace quellan::test {
namespace {

constexpr int POWER_SITE = 4;
// Nothing stands here at the start, while POWER_SITE already has the powerhouse.
constexpr int EMPTY_SITE = 8;
// In seconds: 3700 is 100 more than the interval of 01:00:00 that one test chooses.
constexpr double LONGER_THAN_A_RUN = 3700;

class HabitatPlay : public GameTest {
protected:
    void press(const Target& target) {
        tap(target);
        comeToRest(*this);
    }
    // The button is sought in the panel of the site turned to, as the same names occur at other
    // sites.
    void pressAt(int site, std::string_view button) { press(turnToSite(*this, site).find(button)); }
    void skip(double seconds) {
        server.skip(seconds);
        comeToRest(*this);
    }
    // Looks in the player's own habitat even during a visit. The building must exist, as the
    // pointer is dereferenced.
    static HabitatBuilding& own(BuildingType type) { return *HabitatManager::instance().ownView().getBuilding(type); }

    /// Founds a guild with one more member, and gives their id.
    int foundGuild() {
        const int mate = server.addPlayer("Adele");
        server.setResource(PlayerResourceType::MONEY, 50000);
        const Value emblem = {{"layers", Value::array({0, 1, 2})}, {"colors", Value::array({1, 2, 3})}};
        const Value guild =
            server.callAs(server.playerId(), "guild/create", {{"name", "Haulers"}, {"desc", "-"}, {"emblem", emblem}});
        server.callAs(server.playerId(), "guild/invite", {{"playerId", mate}});
        server.callAs(mate, "guild/invite/accept", {{"guildId", guild["id"]}});
        // The calls above went straight to the server, so the client has to fetch the profile
        // before it knows of its guild.
        ProfileManager::instance().updateData();
        comeToRest(*this);
        return mate;
    }
};

TEST_F(HabitatPlay, TheSolarArrayStandsFromTheStartAndYieldsCredits) {
    press("uiBtOpenHabitat");
    const int site = own(BuildingType::SOLARSYSTEM).hotspotId();
    ASSERT_GT(site, 0);
    skip(LONGER_THAN_A_RUN);
    EXPECT_EQ(std::ranges::count(texts(turnToSite(*this, site)), "Solar array"), 1);
    savePng("habitat-solar");
    const double before = server.resource(PlayerResourceType::MONEY);
    pressAt(site, "uiBtCollect");
    EXPECT_GT(server.resource(PlayerResourceType::MONEY), before);
}

TEST_F(HabitatPlay, BuildsUpgradesHurriesAndDestroys) {
    press("uiBtOpenHabitat");
    pressAt(EMPTY_SITE, "uiBtInfo");
    EXPECT_FALSE(shown("buildingPack9"));
    press("buildingPack8/uiBtMoneyBuy");
    EXPECT_FALSE(XScreen::isScreenOpen<ChooseBuilding>());
    HabitatBuilding& refinery = own(BuildingType::REFINERY);
    // This same panel is read to the end of the test, so it must follow the building through its
    // levels and its removal.
    BuildingMiniInfo& site = turnToSite(*this, EMPTY_SITE);
    ASSERT_EQ(site.building(), &refinery);
    EXPECT_TRUE(site.findVisible("uiBtCancelUpgrade"));
    // A first construction can be cancelled but not hurried; the upgrade below can be hurried.
    EXPECT_FALSE(site.findVisible("uiBtFinishInstant"));
    skip(60);
    EXPECT_EQ(text(site.find("uiTxtLevel")), "1");

    pressAt(EMPTY_SITE, "uiBtInfo");
    press("uiBtBuild");
    EXPECT_FALSE(shown("uiHabitatSelector"));
    const double tritium = ProfileManager::instance().mtx();
    pressAt(EMPTY_SITE, "uiBtFinishInstant");
    // The first tap only asks; nothing is sent until uiBtOk confirms. The same holds for
    // destroying below.
    EXPECT_EQ(server.count("building/upgrade/quicken"), 0);
    press("uiBtOk");
    EXPECT_EQ(text(site.find("uiTxtLevel")), "2");
    EXPECT_EQ(ProfileManager::instance().mtx(), tritium - 2);

    pressAt(EMPTY_SITE, "uiBtInfo");
    press("uiBtDestroy");
    EXPECT_EQ(server.count("building/destroy"), 0);
    press("uiBtOk");
    EXPECT_FALSE(shown("uiHabitatSelector"));
    EXPECT_EQ(site.building(), nullptr);
    EXPECT_TRUE(site.findVisible("uiNewBuildingBox"));
}

TEST_F(HabitatPlay, ChangesTheIntervalAndCollects) {
    press("uiBtOpenHabitat");
    pressAt(POWER_SITE, "uiBtInfo");
    press("uiBtProductionChange");
    EXPECT_EQ(text("uiBtInt2/uiTxtSelectIntervallEfficiency"), "100%");
    // The refusal must leave the choice open, so that the same button works at the next press.
    server.fail("building/production/change", Errors::UPGRADE_NOT_POSSIBLE);
    press("uiBtInt2");
    server.forget("building/production/change");
    press("uiBtInt2");
    EXPECT_EQ(text("uiTxtIntervall"), "01:00:00");
    press("uiHabitatSelector/uiBtClose");

    skip(LONGER_THAN_A_RUN);
    // Tutorial rewards may come on top.
    const HabitatBuilding& powerhouse = own(BuildingType::POWERHOUSE);
    // Read before collecting, because the message and the expected sum need the reward of the
    // finished run.
    const double reward = powerhouse.productionReward();
    const double expected = ProfileManager::instance().money() + reward;
    pressAt(POWER_SITE, "uiBtCollectButton");
    EXPECT_TRUE(showsText(Loca::translate("SID_SI_PRODUCTION_COLLECTED", {powerhouse.name(), Loca::currency(reward)})));
    EXPECT_GE(ProfileManager::instance().money(), expected);
    EXPECT_FALSE(turnToSite(*this, POWER_SITE).findVisible("uiBtCollectButton"));
    EXPECT_FALSE(shown("uiHabitatSelector"));
}

TEST_F(HabitatPlay, TheIndicatorFollowsMoneyAndBuilders) {
    press("uiBtOpenHabitat");
    const XDisplayObject& indicator = *turnToSite(*this, 1).find("uiIndicator");
    EXPECT_EQ(indicator.tooltip(), "");
    // Set in the client's profile and not on the server, so the tooltip has to follow without any
    // request. The upgrade below is still accepted, for the server has its own figure.
    ProfileManager::instance().setResource(PlayerResourceType::MONEY, 0);
    EXPECT_EQ(indicator.tooltip(), "SID_TT_BUILDING_MONEY_LOW");

    pressAt(POWER_SITE, "uiBtInfo");
    press("uiBtBuild");
    EXPECT_EQ(indicator.tooltip(), "SID_TT_BUILDING_BUILD_SLOTS_USED");
    pressAt(POWER_SITE, "uiBtCancelUpgrade");
    press("uiBtOk");
    EXPECT_FALSE(own(BuildingType::POWERHOUSE).underConstruction());
    EXPECT_EQ(indicator.tooltip(), "");
}

// After the refusal the site must open the choice again and take a different building: pack 8 is
// refused, pack 6 then stands there.
TEST_F(HabitatPlay, ARefusedBuildingLeavesItsSiteToTheNext) {
    press("uiBtOpenHabitat");
    server.fail("building/create", Errors::NOT_ENOUGH_RESOURCES);
    pressAt(EMPTY_SITE, "uiBtInfo");
    press("buildingPack8/uiBtMoneyBuy");
    server.forget("building/create");
    pressAt(EMPTY_SITE, "uiBtInfo");
    press("buildingPack6/uiBtMoneyBuy");
    skip(60);
    EXPECT_EQ(turnToSite(*this, EMPTY_SITE).building(), &own(BuildingType::CONSTRUCTIONYARD));
}

TEST_F(HabitatPlay, VisitsAGuildMateAndCollectsForThem) {
    server.givePlus();
    const int mate = foundGuild();
    skip(LONGER_THAN_A_RUN);
    press("uiBtOpenHabitat");
    press("uiHabitatSwitch/uiBtPrevious");
    EXPECT_EQ(text("uiTxtOwnerName"), "Owner: Adele");
    EXPECT_FALSE(turnToSite(*this, EMPTY_SITE).findVisible("uiNewBuildingBox"));

    // Their finished production is no reason to ask again and again.
    server.clearHistory();
    run(3000);
    EXPECT_EQ(server.count("building/player"), 0);

    pressAt(POWER_SITE, "uiBtInfo");
    EXPECT_TRUE(shown("uiHabitatSelector"));
    EXPECT_FALSE(shown("uiBtBuild"));
    EXPECT_FALSE(shown("uiBtProductionChange"));
    press("uiBtBoth");
    // Collecting during a visit has to name the habitat's owner, not the visitor.
    EXPECT_EQ(server.lastParams("building/production/collect")["playerId"].toInt(), mate);
    press("uiHabitatSwitch/uiBtNext");
    EXPECT_EQ(HabitatManager::instance().currentUserId(), server.playerId());
}

TEST_F(HabitatPlay, ARefusalShowsWhatItsOwnerHasCollectedMeanwhile) {
    const int mate = foundGuild();
    skip(LONGER_THAN_A_RUN);
    press("uiBtOpenHabitat");
    press("uiHabitatSwitch/uiBtPrevious");
    // The mate collects behind the client's back, so the button still shown is out of date.
    // Pressing it is refused, and the refusal has to bring the display up to date.
    server.callAs(mate, "building/production/collect", {{"playerId", mate}, {"buildingType", 4}});
    ASSERT_TRUE(turnToSite(*this, POWER_SITE).findVisible("uiBtCollectButton"));
    pressAt(POWER_SITE, "uiBtCollectButton");
    EXPECT_FALSE(turnToSite(*this, POWER_SITE).findVisible("uiBtCollectButton"));
}

TEST_F(HabitatPlay, TheCreditsCounterKeepsCountingIndoors) {
    press("uiBtOpenHabitat");
    server.setResource(PlayerResourceType::MONEY, 4321);
    comeToRest(*this);
    EXPECT_EQ(text("uiTopCenterBlock/uiBtMoney"), "4,321");
}

TEST_F(HabitatPlay, AFailedLoadKeepsTheHabitatOnShowOrLeadsBackToTheMap) {
    const int mate = foundGuild();
    // With nothing on show yet, a failed load falls back to the map; below, with the own habitat
    // open, the same failure leaves that one in place.
    server.fail("building/player", Errors::ENTITY_NOT_FOUND);
    press("uiBtOpenHabitat");
    EXPECT_EQ(gameModes().view(), GameView::MAP);

    server.forget("building/player");
    skip(LONGER_THAN_A_RUN);
    server.givePlus();
    press("uiBtOpenHabitat");
    server.fail("building/player", Errors::ENTITY_NOT_FOUND);
    press("uiBtNext");
    EXPECT_EQ(gameModes().view(), GameView::HABITAT);
    press("uiBtBoth");
    EXPECT_GT(server.count("building/production/collect"), 0) << "the bar still serves the habitat on show";
    server.forget("building/player");
    press("uiBtNext");
    EXPECT_EQ(HabitatManager::instance().currentUserId(), mate);
}

TEST_F(HabitatPlay, TimesOfZeroAndUnknownRecordsDoNoHarm) {
    press("uiBtOpenHabitat");
    // With a time of 0, progress and efficiency have nothing to divide by. The bars must be full
    // and the efficiency 0%.
    const Value instant = {{"id", 1}, {"time", 0}, {"reward", 100}};
    const Value power = {{"confType", BuildingType::POWERHOUSE},
                         {"level", 1},
                         {"hotspot", POWER_SITE},
                         {"time", 0},
                         {"upTime", 600},
                         {"productions", {{"current", instant}, {"list", Value::array({instant, instant})}}}};
    const Value nowhere = {{"confType", BuildingType::REFINERY}, {"level", 1}, {"hotspot", 12}};
    const ExpectWarning site("Unknown build site 12");
    const ExpectWarning type("Unknown building type 99");
    // The unknown type and the unknown site come first, so the powerhouse appears only if reading
    // goes on past them.
    HabitatManager::instance().ownView().applyData(Value::array({Value{{"confType", 99}}, nowhere, power}));

    const BuildingMiniInfo& info = turnToSite(*this, POWER_SITE);
    for (const char* bar : {"uiProductionProgress", "uiBuildProgress"}) {
        EXPECT_EQ(info.findSafe(bar).findSafe("uiImgProgress").relativeWidth(), 1) << bar;
    }
    pressAt(POWER_SITE, "uiBtInfo");
    press("uiBtProductionChange");
    EXPECT_EQ(text("uiBtInt1/uiTxtSelectIntervallEfficiency"), "0%");
    // The record lists two productions, so there is no third interval to offer.
    EXPECT_FALSE(shown("uiBtInt3"));
}

TEST_F(HabitatPlay, ChangingModesLeavesNoObjectBehind) {
    const auto objectsAfterARound = [this] {
        for (const char* button : {"uiBtOpenHabitat", "uiBtResearchMode", "uiImgResearchMenu/uiBtClose"}) {
            press(button);
        }
        return liveObjectCount();
    };
    // The first round makes whatever is kept for good, so counting begins with the second. The
    // third may not exceed it, or each change of modes would leave something behind.
    objectsAfterARound();
    const std::size_t warm = objectsAfterARound();
    EXPECT_LE(objectsAfterARound(), warm);
}

TEST_F(HabitatPlay, LeavingWithRequestsOnTheirWayIsHarmless) {
    ProfileManager::instance().setLocalSetting(LocalSettings::GROUNDDETAIL, true);
    press("uiBtOpenHabitat");
    HabitatRenderer& scene = HabitatRenderer::instance();
    const int nodes = scene.numChildren();
    pressAt(POWER_SITE, "uiBtInfo");
    const V3D heading = scene.cameraController().targetBase().fw;

    // From here no request is answered until releaseAll, so the upgrade, the leaving and both
    // returns overlap.
    server.holdAll();
    press("uiBtBuild");
    press("uiBtOpenMap");
    press("uiBtOpenHabitat");
    gameModes().showMap(); // As for a tap on a place, which stays in view until the habitat has come.
    tap("uiBtOpenHabitat");
    server.releaseAll();
    comeToRest(*this);

    EXPECT_EQ(scene.numChildren(), nodes);
    EXPECT_EQ(scene.cameraController().targetBase().fw, heading);
    EXPECT_TRUE(turnToSite(*this, POWER_SITE).findVisible("uiBtCancelUpgrade"));
}

TEST_F(HabitatPlay, TheWayHomeLeadsHomeThoughAnEarlierVisitsAnswerIsLate) {
    const int mate = foundGuild();
    // Keeps the answer for the mate's habitat back while the player sets out for home. Both
    // answers then come together, and the later wish must win over the mate's.
    server.holdAnswers("building/player");
    gameModes().showHabitat(mate);
    comeToRest(*this);
    tapEntity(HOME); // The map is still in view, and keeps the player who goes on there.
    EXPECT_EQ(gameModes().view(), GameView::MAP);
    tap("uiBtOpenHabitat");
    server.releaseAnswers("building/player");
    comeToRest(*this);
    EXPECT_EQ(HabitatManager::instance().currentUserId(), server.playerId());
}

TEST_F(HabitatPlay, TheCameraTurnsAndZoomsInAnyWeather) {
    ProfileManager::instance().setLocalSetting(LocalSettings::GROUNDDETAIL, true);
    ProfileManager::instance().setLocalSetting(LocalSettings::WEATHER, true);
    server.setEra(3);
    comeToRest(*this);
    press("uiBtOpenHabitat");
    savePng("habitat-rain");

    CameraController& rig = HabitatRenderer::instance().cameraController();
    const Base3D before = rig.targetBase();
    constexpr Point BARE_GROUND{800, 160};
    dragBetween(BARE_GROUND, {1200, 160});
    wheelAt(BARE_GROUND, 30);
    comeToRest(*this);
    savePng("habitat-close");
    // For unit vectors, below 0.9 means a turn of more than about 26 degrees. The point looked at
    // must stay, and 30 steps of the wheel must end exactly at the nearest distance.
    EXPECT_LT(dot(rig.targetBase().fw, before.fw), 0.9);
    EXPECT_EQ(rig.target(), before.pos);
    EXPECT_EQ(rig.distance(), rig.minDistance());
}

} // namespace
} // namespace quellan::test
