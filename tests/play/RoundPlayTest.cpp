// A whole round, from the login screen to the final ranking, on the fake clock.

#include <fmt/core.h>
#include <gtest/gtest.h>

#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

#include "Entrepreneur.h"
#include "Newcomer.h"
#include "game/manager/ContainerManager.h"
#include "game/manager/ScoutManager.h"
#include "game/manager/StateManager.h"
#include "game/profile/ProfileManager.h"
#include "game/utils/GoodUtils.h"
#include "game/world/World.h"
#include "game/world/entities/Colony.h"
#include "game/world/entities/Transporter.h"
#include "harness/RawInput.h"
#include "screens/GameModes.h"
#include "screens/overlay/Endgame.h"
#include "standin/game/Realm.h"
#include "system/UI/XUIManager.h"
#include "system/hardware/Device.h"

namespace quellan::test {
namespace {

constexpr int ERAS = 8;
constexpr int TYPES_PER_ERA = 4;
constexpr int NEIGHBOURS = 6;

// Plays one round as a user would. Newcomer supplies the player and the first minutes,
// Entrepreneur runs the company. begin() comes first, as playToTheEnd() expects a round in era 0
// without dialogs in the way.
class RoundPlayer : public Newcomer {
public:
    RoundPlayer(std::string name, GameOptions options) : Newcomer(std::move(options)), mName(std::move(name)) {}

    void begin() {
        playFirstMinutes();
        ProfileManager::instance().setSetting(ProfileSettings::HIDE_TED, true);
        closeDialogs();
    }

    // Each pass checks that the client has arrived in the expected era, earns in it, looks at the
    // screens and then moves the calendar on. After the last era comes the endgame, which is not
    // yet the end: it has to be outwaited too before the ranking opens.
    void playToTheEnd() {
        for (int era = 0; era < ERAS; ++era) {
            SCOPED_TRACE(fmt::format("era {}", era));
            // A failed ASSERT leaves this method at once, as the later steps make no sense in the
            // wrong era.
            ASSERT_EQ(state().phase(), era);
            growTheCompany(era);
            lookAround(era);
            outwaitTheEra();
        }
        ASSERT_TRUE(state().endgame());
        EXPECT_FALSE(state().ended());
        EXPECT_TRUE(shown("uiEndgame"));
        mCompany.comeBackInAnHour();
        look("endgame");

        outwaitTheEra();
        ASSERT_TRUE(XScreen::isScreenOpen<Endgame>());
        EXPECT_TRUE(showsText(server.realm().player(server.playerId()).name));
        look("end");
    }

private:
    static StateManager& state() { return StateManager::instance(); }
    static Colony& home() { return *Colony::find(ProfileManager::instance().homeColonyId()); }

    /// One of the era's own goods that the colony asks for, and whose nearest factory stands.
    GoodType goodOf(int era) {
        for (const GoodType good : home().primary()) {
            const int producer = ScoutManager::getNextLocations(home().id(), good).at(0).locationId;
            // A factory of level 0 does not count as standing, so its good is passed over even if
            // the era is right.
            if (GoodUtils::getGoodPhase(good) == era && server.realm().location(producer).level > 0) {
                return good;
            }
        }
        throw std::runtime_error("The colony asks for none of the era's goods that can be had");
    }

    void growTheCompany(int era) {
        // Type ids run on through the eras from 1, four to each: era 0 gives 1, era 1 gives 5 and
        // era 7 gives 29.
        const int allRounder = 1 + era * TYPES_PER_ERA;
        const GoodType good = goodOf(era);
        Transporter& transporter = mCompany.openLine(allRounder, good);
        // Read after the line is opened, so that only the hour that follows can account for the
        // gain.
        const double points = ProfileManager::instance().points();
        mCompany.comeBackInAnHour();
        EXPECT_GT(ProfileManager::instance().points(), points);

        // The licences for one full load are part of the price of the line, along with the
        // transporter itself.
        const double licences = transporter.capacity() * ContainerManager::getContainerPrice(good);
        EXPECT_GT(24 * transporter.profitHour(), transporter.costs() + licences) << "it pays for itself within a day";
    }

    void lookAround(int era) {
        closeDialogs();
        lookAt(home().pos());
        rest();
        look(fmt::format("{}-map", era + 1));
        // The order matters: research is opened from the habitat, and the close button of the
        // research menu exists only once that view is open. The last step leads back to the map,
        // where the colony can be tapped.
        for (const auto& [button, view] : {std::pair{"uiBtOpenHabitat", GameView::HABITAT},
                                           {"uiBtResearchMode", GameView::RESEARCH},
                                           {"uiImgResearchMenu/uiBtClose", GameView::MAP}}) {
            tap(button);
            rest();
            EXPECT_EQ(gameModes().view(), view);
        }
        tap(home().miniInfo()->find("uiBtSelect"));
        rest();
        EXPECT_TRUE(shown("uiColonySelector"));
        look(fmt::format("{}-colony", era + 1));
        closeDialogs();
    }

    /// The idle days are cut out of the calendar; the change itself comes by the server's own rules.
    void outwaitTheEra() {
        // The client's own figure for the remaining time is used below, so it is fetched afresh
        // first.
        state().updateData();
        settle();
        // Moving the start back leaves 3 of the remaining time: with 5000 to go, the round began
        // 4997 earlier.
        server.realm().roundStart -= state().phaseRemaining() - 3;
        rest();
        rest();
        // What the colony asks for is read by goodOf() in the next era, so the client must have
        // the new state by then.
        home().updateData();
        settle();
    }

    void closeDialogs() {
        // One finished dialog may be followed by another, so this goes on until no such button is
        // shown.
        while (shown("uiBtFinish")) {
            tap("uiBtFinish");
            rest();
        }
        VeskScreen::closeScreens();
        settle();
    }

    // The player's name keeps the pictures of the two tests apart, as in round-desktop-1-map and
    // round-phone-1-map.
    void look(std::string_view what) { savePng(fmt::format("round-{}-{}", mName, what)); }

    std::string mName;
    // Takes the player it acts for. The Newcomer base is complete by then, since bases are
    // constructed before members.
    Entrepreneur mCompany{*this};
};

TEST(RoundPlay, OnADesktop) {
    RoundPlayer player("desktop", {.round = {.neighbours = NEIGHBOURS}});
    player.begin();
    player.playToTheEnd();
}

TEST(RoundPlay, OnAnOldPhoneByTouch) {
    RoundPlayer player("phone", {.language = "de-DE",
                                 .width = 1136,
                                 .height = 640,
                                 .profile = platform::GpuProfile::CONSTRAINED,
                                 .device = {.os = "iPhone OS 7 iPhone5,1",
                                            .screenDpi = 326,
                                            .screenWidth = 1136,
                                            .screenHeight = 640,
                                            .maxTouchPoints = 5},
                                 .round = {.seed = 2, .neighbours = NEIGHBOURS}});
    // The rest is worth playing only if the device given above is taken for a small and weak one.
    ASSERT_TRUE(Device::isSmartPhone() && Device::isLowProfile());
    player.begin();

    const CameraController& camera = World::instance().cameraController();
    // A copy, while the camera is a reference: the later comparison needs the old target beside
    // the moving one.
    const V3D target = camera.target();
    const Point centre = XUIManager::instance().bounds().centre();
    player.dragBetween(centre + Point{-300, 150}, centre + Point{0, 150});
    player.run(2000);
    EXPECT_GT(distance(camera.target(), target), 1);

    const double height = camera.distance();
    // Two fingers start 200 apart and end 100 apart, both on the same height. Both are lifted
    // again, so that no touch is left over for the round that follows.
    input::touchDown(1, {200, 480});
    input::touchDown(2, {400, 480});
    input::touchMove(2, {300, 480});
    input::touchUp(2, {300, 480});
    input::touchUp(1, {200, 480});
    player.run(1000);
    EXPECT_GT(camera.distance(), height) << "a pinch zooms out";

    player.playToTheEnd();
}

} // namespace
} // namespace quellan::test
