// The overlay, its blocks and the radar, in the whole client.

#include <fmt/core.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>
#include <string>
#include <utility>

#include "enums/MessageTypePlayer.h"
#include "enums/SocketEvent.h"
#include "game/chat/ChatManager.h"
#include "game/guild/GuildManager.h"
#include "game/manager/StateManager.h"
#include "game/manager/TransporterManager.h"
#include "game/newsfeed/News.h"
#include "game/newsfeed/NewsFeedManager.h"
#include "game/plugins/InventoryManager.h"
#include "game/profile/BonusManager.h"
#include "game/profile/ProfileManager.h"
#include "game/world/World.h"
#include "game/world/entities/Colony.h"
#include "game/world/entities/Factory.h"
#include "harness/LayoutCheck.h"
#include "harness/app/Game.h"
#include "screens/Root.h"
#include "screens/overlay/ConnectionQuality.h"
#include "screens/overlay/Endgame.h"
#include "screens/overlay/Gameoverlay.h"
#include "screens/overlay/LeftBlock.h"
#include "screens/overlay/RightBlock.h"
#include "screens/radar/RadarMap.h"
#include "system/UI/XList.h"
#include "system/UI/XText.h"
#include "system/locale/Loca.h"

namespace quellan::test {
namespace {

// Feeds the overlay and then reads what its counters, buttons and blocks show; taps and camera
// positions check the way back into the game. Some data comes through the test server's socket or
// answers, other data is handed straight to the managers, which are singletons shared with the
// client. Since changes show only after the client has run, most steps are followed by a few
// frames, a run or a settle before anything is read. Whether the radar can be seen is judged from
// pixels, in a separate game that draws them.
class OverlayTest : public GameTest {
protected:
    // Sends one resource the way the server does, as a list with a single entry. The two frames
    // let the message be handled before the caller reads a counter.
    void pushResource(PlayerResourceType type, double amount) {
        server.push(SocketEvent::PLAYER_RESOURCES, Value::array({Value{{"id", enumValue(type)}, {"value", amount}}}));
        frames(2);
    }
    // Gives the round's state directly to its manager. Only the money factor is set; its 1.5 is
    // what the endgame display shows as +50%.
    static void setRound(bool endgame, bool ended) {
        StateManager::instance().applyData({{"endgame", endgame},
                                            {"hasEnded", ended},
                                            {"nextLocationTick", 999},
                                            {"nextScoreTick", 999},
                                            {"balancing", Value{{"goodPriceFactor", 1.5}}}});
    }
    static std::string imageOf(const char* button) { return element<XImage>(button).image(); }
    static Gameoverlay& overlay() { return Gameoverlay::instance(); }
    static CameraController& camera() { return World::instance().cameraController(); }
    static ProfileManager& profile() { return ProfileManager::instance(); }
};

TEST_F(OverlayTest, PushedResourcesMoveTheCounters) {
    // The limits come first because the progress is measured against them: 20,000 of 80,000 gives
    // a relative width of 0.25.
    BonusManager::instance().setAttrib(AttributeType::MONEY_LIMIT, 80000);
    BonusManager::instance().setAttrib(AttributeType::RESEARCH_LIMIT, 10000);
    pushResource(PlayerResourceType::MONEY, 20000);
    pushResource(PlayerResourceType::MTX, 1234);
    pushResource(PlayerResourceType::POINTS, 5678);
    EXPECT_EQ(text("uiBtMoney/uiTxtValue"), "20,000");
    EXPECT_EQ(element("uiImgMoneyProgress").relativeWidth(), 0.25);
    EXPECT_EQ(text("uiMtxCounter/uiTxtValue"), "1,234");
    EXPECT_EQ(text("uiTxtAvatarPoints"), "5,678");

    // Pins the threshold from both sides: at 2000 points the icon rests, at 2001 it wobbles.
    for (const auto& [points, animation] : {std::pair{2000, ""}, {2001, "wobble"}}) {
        pushResource(PlayerResourceType::RESEARCH, points);
        EXPECT_EQ(element("uiBtResearchMode/uiIcon").animation(), animation);
    }
    EXPECT_EQ(text("uiTxtResearchPoints"), "2,001 / 10000");
    // Ends with zero, so that the glow also has to go out again.
    for (const int tickets : {3, 0}) {
        pushResource(PlayerResourceType::LOTTERY_TICKETS, tickets);
        EXPECT_EQ(shown("uiImgLAFIconGlow") != nullptr, tickets > 0);
    }

    // Exactly at the limit the counter blinks but the warning stays away; one more, 80001, brings
    // it.
    pushResource(PlayerResourceType::MONEY, 80000);
    EXPECT_FALSE(shown("uiImgMoneyWarning"));
    // Waits for red first and for white after it, so a text that merely turned red would fail.
    for (const std::uint32_t blink : {0xFF0000, 0xFFFFFF}) {
        waitFor([&] { return element<XText>("uiBtMoney/uiTxtValue").textColor() == blink; }, "a blink", 600);
    }
    pushResource(PlayerResourceType::MONEY, 80001);
    EXPECT_TRUE(shown("uiImgMoneyWarning"));
}

TEST_F(OverlayTest, APlusAccountThatRunsOutIsFetchedOnceAndGoes) {
    // The length is given in days, so this is three seconds.
    server.givePlus(3.0 / (24 * 60 * 60));
    waitForElement("uiBtPlusAccountBlock");
    // Clears the requests of the setup, so that the count below covers the expiry alone.
    server.clearHistory();
    // Ten seconds are well past the three that the account lasts.
    server.skip(10);
    run(1500);
    EXPECT_EQ(element("uiImgIconSettlerAccount").animation(), "wobble");
    run(4000);
    // Exactly one request: an expired account must not be asked for again and again while the
    // answer is awaited.
    EXPECT_EQ(server.count("player"), 1);
    EXPECT_FALSE(shown("uiBtPlusAccountBlock"));
}

TEST_F(OverlayTest, TheIndicatorFollowsTheConnection) {
    const auto& indicator = element<ConnectionQuality>("uiConnectionQuality");
    // Refusing comes before dropping, or the client could reconnect at once and the lost
    // connection would never show.
    server.refuseSockets(true);
    server.dropSocket();
    run(3000);
    EXPECT_EQ(imageOf("uiImgConnectionQuality"), "icon_signal0");
    EXPECT_EQ(indicator.alpha(), 1);
    // Changed while no socket is open, so no push can carry the new value.
    server.setResource(PlayerResourceType::MONEY, 9500);
    server.refuseSockets(false);
    waitFor([&] { return indicator.quality() == ConnectionQuality::QUALITY_PERFECT; }, "the connection");
    run(1000);
    EXPECT_EQ(text("uiBtMoney/uiTxtValue"), "9,500") << "What happened meanwhile has to be asked for";
    // The indicator is fully opaque while the connection is lost and steps back a little once it
    // is good.
    EXPECT_NEAR(indicator.alpha(), 0.9, 0.01);
}

TEST_F(OverlayTest, TheDockSwitchesModes) {
    tap("uiBtOpenHabitat");
    waitForElement("uiBtOpenMap");
    EXPECT_EQ(gameModes().view(), GameView::HABITAT);
    EXPECT_FALSE(shown("uiBtOpenHabitat"));
    tap("uiBtOpenMap");
    settle();
    EXPECT_EQ(gameModes().view(), GameView::MAP);
    tap("uiBtResearchMode");
    waitForElement("uiImgResearchMenu");
    EXPECT_EQ(gameModes().view(), GameView::RESEARCH);
    EXPECT_FALSE(shown("uiBtShop"));
}

TEST_F(OverlayTest, ItsButtonsOpenTheirScreens) {
    // Without a plus account its button would not be there to tap.
    server.givePlus();
    const XDisplayObject& layer = Root::instance().findSafe("uiScreens");
    // Pairs each button with the end of the class name it should open. The avatar leads to
    // Register because the player has not registered.
    const std::pair<const char*, const char*> entries[] = {
        {"uiBtMoney", "Statistics"},      {"uiBtLostAndFound", "LostAndFound"},
        {"uiBtShop", "IngameShop"},       {"uiBtPlusAccountBlock", "IngameShop"},
        {"uiBtPlayerRanking", "Ranking"}, {"uiBtPlayerPoints", "Ranking"},
        {"uiBtAvatar", "Register"}};
    for (const auto& [button, screen] : entries) {
        // Clears the layer, so that the one child counted below can only come from this tap.
        Root::instance().removeScreens();
        tap(waitForElement(button));
        // Stops the test here, because the next line uses the first child without asking.
        ASSERT_EQ(layer.numChildren(), 1) << button;
        EXPECT_TRUE(as<XScreen>(layer.getChildAt(0))->className().ends_with(screen)) << button;
    }
}

TEST_F(OverlayTest, APanelLeavesWithItsBlock) {
    for (const auto& [button, panel] : {std::pair{"uiBtChatButton", "uiLeftBlockContent/uiInput"},
                                        {"uiBtTransporterList", "uiRightBlockContent/uiListTransporter"}}) {
        // A panel may be open from the start; a tap would then close it, so only a hidden one is
        // opened.
        if (!shown(panel)) {
            tap(button);
            waitForElement(panel);
            run(500);
        }
        tap(button);
        const double start = drawnBox(element(panel)).x;
        frames(3);
        // After three frames the panel must still exist and be well on its way, which rules out
        // one that stays behind or vanishes at once. The blocks may leave in either direction,
        // hence the absolute value.
        EXPECT_GT(std::abs(drawnBox(element(panel)).x - start), 50) << panel;
        run(500);
        EXPECT_FALSE(shown(panel));
    }
}

TEST_F(OverlayTest, ATabOfTheRankingShowsWithItsMapOrNotAtAll) {
    tap("uiBtPlayerRanking");
    // The map's place on the first tab is the measure for the others.
    const double place = drawnBox(waitForElement("uiContent/uiMap")).x;
    for (const char* button : {"uiBtGuildRankingTab", "uiBtColonyRankingTab"}) {
        tap(button);
        // The first look comes straight after the tap, before a frame has run, so a map that jumps
        // into place later is caught.
        for (int i = 0; i < 5; ++i) {
            EXPECT_NEAR(drawnBox(element("uiContent/uiMap")).x, place, 1) << button << ", frame " << i;
            frame();
        }
    }
}

TEST_F(OverlayTest, TheCompassTurnsNorthAndThenGoesHome) {
    const V3D home = Colony::find(1)->pos();
    lookAt(home + V3D{30, 0, 0});
    camera().rotateUp(90);
    run(2000);
    // The remainder brings the angle between -180 and 180, so 270 and -90 both count as a quarter
    // turn.
    EXPECT_NEAR(std::abs(std::remainder(element("uiBtCompass").rotation(), 360)), 90, 3);
    tap("uiBtCompass");
    run(2000);
    EXPECT_NEAR(element("uiBtCompass").rotation(), 0, 3);
    // The first tap only turns the view; the camera still looks 30 beside home. The second tap,
    // with north already up, goes there.
    EXPECT_NEAR(camera().target().x, home.x + 30, 0.1);
    tap("uiBtCompass");
    frames(2);
    EXPECT_NEAR(camera().target().x, home.x, 0.1);
    tap("uiBtZoomOut");
    EXPECT_EQ(camera().distance(), 17 + 15);
}

TEST_F(OverlayTest, TheEndOfTheRoundOpensItsScreenOnce) {
    // The extra minute keeps the days at 2 although some time passes before the text is read.
    StateManager::instance().applyData(
        {{"era", 0}, {"nextEra", 2 * 86400 + 60}, {"nextLocationTick", 999}, {"nextScoreTick", 999}});
    // Eras count from zero but are shown from one, so era 0 reads "1" and the next "2".
    EXPECT_EQ(text("uiEraCurrent") + text("uiEraNext"), "12");
    EXPECT_TRUE(text("uiEraDays").starts_with("2")) << text("uiEraDays");
    // Phase 7 is shown as the eighth and last, so the display of the next one must go.
    StateManager::instance().setPhase(7);
    StateManager::instance().tell();
    EXPECT_FALSE(shown("uiEraNext")) << "there is no ninth";
    setRound(true, false);
    EXPECT_EQ(text("uiTxtEndgameFactorMoney"), "+50%");
    // No research factor was supplied, which has to read as no bonus.
    EXPECT_EQ(text("uiTxtEndgameFactorResearch"), "+0%");
    EXPECT_TRUE(shown("uiTxtEndgameFactorTP"));
    EXPECT_EQ(text("uiEraName"), "Endgame");
    // The endgame alone does not open the screen; the round must also have ended.
    EXPECT_FALSE(XScreen::isScreenOpen<Endgame>());

    setRound(true, true);
    waitForElement("uiBtColonyRankingTab");
    EXPECT_FALSE(shown("uiBtShop"));
    EXPECT_TRUE(shown("uiTxtEndgameFactorMoney"));
    EXPECT_TRUE(shown("uiTxtEndgameFactorTP"));
    EXPECT_FALSE(shown("uiEra"));
    XScreen::openScreen<Endgame>()->dispose();
    // The same state arrives again after the player closed the screen, and must not bring it back.
    setRound(true, true);
    EXPECT_FALSE(XScreen::isScreenOpen<Endgame>());
}

TEST_F(OverlayTest, TheTickerKeepsAMessageThatCameBeforeItsLayout) {
    // The message arrives while the overlay is taken down, and must still be there once it is put
    // back.
    overlay().dispose();
    server.announce("Maintenance at noon");
    settle();
    Root::instance().findSafe("uiGameoverlay").addChild(&overlay());
    EXPECT_EQ(text(waitForElement("uiTxtSystemMessage")), "Maintenance at noon");
    Gameoverlay::setSystemMessage({});
    EXPECT_FALSE(shown("uiTxtSystemMessage"));
}

TEST_F(OverlayTest, ANewMottoIsPutUpOnOneLineAndFades) {
    // The text has 13 characters before the marks, so 55 in all, and fits exactly. One more is cut
    // and ends in dots. Its two letters outside ASCII take two bytes each in UTF-8, so a limit
    // counted in bytes would already cut this one.
    const std::string motto = "Größer\nwerden" + std::string(42, '!');
    const auto setMotto = [](const std::string& text) {
        GuildManager::instance().applyData({{"id", 1}, {"name", "Haulers"}, {"motto", text}});
    };
    setMotto(motto);
    EXPECT_EQ(text("uiTxtMotto"), "Größer werden" + std::string(42, '!'));
    tap("uiGuildMotto/uiBtClose");
    // A motto that was closed stays closed when the same text arrives again; only a changed one is
    // put up.
    setMotto(motto);
    EXPECT_FALSE(shown("uiTxtMotto"));
    setMotto(motto + "?");
    EXPECT_TRUE(text("uiTxtMotto").ends_with("!..."));
    waitFor([] { return !shown("uiTxtMotto"); }, "the fade", 26000);
}

TEST_F(OverlayTest, APluginSlotShowsWhenThereIsSomethingForIt) {
    const auto& items = InventoryManager::instance().getAllItems();
    // Searches the items by type and keeps the id of the first match. At least one item for
    // players must exist, since the result is used unchecked.
    const int plugin =
        std::ranges::find(items, ItemType::PLAYER, [](auto& it) { return it.second->itemType(); })->first;
    // Both the equipment and the inventory have this form; 0 stands for an empty slot.
    const auto slots = [](int first, int second) {
        return Value{{"slots", Value::array({Value{{"item", first}}, Value{{"item", second}}})}};
    };
    struct Case {
        Value equipped, inventory;
        int offered;
    };
    // The number offered is what is equipped plus what lies in the inventory: one of each gives 2,
    // and so do two in the inventory.
    for (const Case& test : {Case{slots(0, 0), slots(0, 0), 0}, Case{slots(0, 0), slots(plugin, 0), 1},
                             Case{slots(plugin, 0), slots(0, 0), 1}, Case{slots(plugin, 0), slots(plugin, 0), 2},
                             Case{slots(0, 0), slots(plugin, plugin), 2}}) {
        profile().applyData({{"id", profile().id()}, {"equipped", test.equipped}, {"inventory", test.inventory}});
        EXPECT_EQ(shown("uiBtPlayerPlugin1") != nullptr, test.offered >= 1);
        EXPECT_EQ(shown("uiBtPlayerPlugin2") != nullptr, test.offered == 2);
        const bool equipped = test.equipped["slots"][0]["item"] == plugin;
        // Asks the image for its own flag, since the slot around it may be hidden. A slot that is
        // merely offered must not show a plugin.
        EXPECT_EQ(overlay().findSafe("uiBtPlayerPlugin1").findSafe("uiImgPlugin").visible(), equipped);
    }
}

TEST_F(OverlayTest, RegisteringBringsTheGuildRowAndTheFriends) {
    EXPECT_FALSE(shown("uiBtGuild"));
    EXPECT_FALSE(shown("uiBtFriendlist"));
    // Remembered before registering, because the guild's row takes exactly this place and pushes
    // the newcomer's block down.
    const double newcomerY = element("uiNoobBlock").y();
    profile().setRegistered(true);
    frames(2);
    EXPECT_EQ(element("uiBtGuild").y(), newcomerY);
    EXPECT_GT(element("uiNoobBlock").y(), newcomerY);
    EXPECT_EQ(element("uiBtAvatar").animation(), "");
    EXPECT_TRUE(shown("uiBtFriendlist"));

    // Puts the camera at a known spot, so that the move to the home colony comes from the taps.
    lookAt({0, 0, 0});
    tap("uiBtGuild");
    tap(waitForElement("uiBtB"));
    frames(2);
    EXPECT_NEAR(camera().target().x, Colony::find(1)->pos().x, 0.1);
}

TEST_F(OverlayTest, HelpFromAnotherPlayerIsAnnounced) {
    server.push(SocketEvent::PRODUCTION_COLLECTED_BY,
                {{"resource", Value{{"id", 1}, {"value", 1500}}}, {"buildingType", 4}, {"name", "Bo"}});
    frames(3);
    EXPECT_TRUE(showsText("Bo collected ~1,500"));
}

TEST_F(OverlayTest, OnlyFreshChatOfOthersIsAnnounced) {
    // Adds one message from the given player and tells whether it was announced. The time is
    // relative: 0 counts as fresh, -2 as old.
    const auto say = [&](int playerId, int time, const char* words) {
        const Value sender{{"id", playerId}, {"name", "Bo"}};
        ChatManager::instance().globalChannel().addMessage(
            make<ChatMessage>(Value{{"player", sender}, {"msg", words}, {"time", time}}));
        frames(3);
        return showsText(fmt::format("Bo: '{}'", words));
    };
    // Differs from the announced message below in its sender, not in its time.
    EXPECT_FALSE(say(profile().id(), 0, "mine"));
    EXPECT_FALSE(say(999, -2, "old"));
    EXPECT_TRUE(say(999, 0, "hello"));
    EXPECT_TRUE(shown("uiChatNotification"));
}

TEST_F(OverlayTest, TheLeftBlockFollowsTheChannels) {
    LeftBlock& block = *overlay().leftBlock();
    EXPECT_FALSE(shown("uiBtPersonalChatButton"));
    // The era's display sits lower while the personal chat's button is there, and must return to
    // exactly this height.
    const double eraY = element("uiEra").y();
    ChatChannel& whisper = ChatManager::instance().createPrivateChat(profile().id(), server.neighbourIds()[0]);
    block.addChannel(&whisper, false);
    EXPECT_EQ(block.personalChannels().size(), 1u);
    EXPECT_EQ(imageOf("uiBtPersonalChatButton"), "ui_closelist_left");
    EXPECT_GT(element("uiEra").y(), eraY);

    // Disposing the channel is enough; the block has to notice by itself and fall back to no chat.
    whisper.dispose();
    EXPECT_EQ(block.comState(), LeftBlock::STATE_NONE);
    EXPECT_EQ(element("uiEra").y(), eraY);

    profile().setHomeColonyId(2);
    EXPECT_EQ(block.comState(), LeftBlock::STATE_GLOBAL_CHAT);
    // Guards the access to the third channel, the one that the new home colony adds.
    ASSERT_EQ(block.globalChannels().size(), 3u);
    EXPECT_EQ(block.globalChannels()[2]->name(), "colony_2");
    settle();
    tap("uiBtChatButton");
    settle();
    EXPECT_EQ(block.x(), 0);
}

TEST_F(OverlayTest, NewsOfALevelUpLightsTheBadgeAndRefreshesThePlace) {
    // The answer has to be in place before the news are asked for.
    server.answer("message/player", Value::array({Value{{"id", 9001},
                                                        {"mainType", MessageType::PLAYER},
                                                        {"subType", MessageTypePlayer::COLONY_LEVELUP},
                                                        {"textVars", Value::array({2, 5})}}}));
    NewsFeedManager::instance().updateData();
    waitForElement("uiNewsFeedNotification");
    settle();
    // The message's first variable, 2, names the colony, whose data must be fetched again.
    EXPECT_EQ(server.lastParams("location")["id"], 2);
}

TEST_F(OverlayTest, TheWatchListComesAndGoesWithTheWatchedFleets) {
    const RightBlock& block = *overlay().rightBlock();
    // The button shows the closing image while its own list is open; once the watch list takes
    // over, it offers the transporters again.
    EXPECT_EQ(imageOf("uiBtTransporterList"), "ui_closelist");
    TransporterManager& fleets = TransporterManager::instance();
    const auto neighbours = server.neighbourIds();
    fleets.createView(neighbours[0]);
    fleets.createView(neighbours[1]);
    settle();
    EXPECT_EQ(text("uiTxtTransporterViews"), "2");
    EXPECT_EQ(imageOf("uiBtTransporterList"), "ui_transporterlist");
    // One of two fleets remains, so the list shrinks but stays. When the last one goes, no list is
    // opened in its stead.
    fleets.removeView(neighbours[0]);
    EXPECT_EQ(element<XList>("uiRightBlockContent/uiList").length(), 1);
    EXPECT_EQ(block.listState(), RightBlock::LIST_STATE_WATCH);
    fleets.removeView(neighbours[1]);
    EXPECT_EQ(block.listState(), RightBlock::LIST_STATE_NONE);
    EXPECT_FALSE(shown("uiBtTransporterWatchList"));
}

TEST_F(OverlayTest, TheRadarLeadsToAProducer) {
    const Factory& factory = *Factory::find(101);
    const GoodType good = factory.output().at(0);
    const XDisplayObject& layer = Root::instance().findSafe("uiRadarContainer");
    overlay().rightBlock()->setListState(RightBlock::LIST_STATE_MAP);
    overlay().rightBlock()->radarMap()->setTo(good, false, true, true); // before its layout has loaded
    // Straight above the producer its marker would be in the way, so it has to be transparent and
    // let touches through.
    lookAt(factory.pos());
    ASSERT_EQ(layer.numChildren(), 1);
    XDisplayObject& marker = *layer.getChildAt(0);
    EXPECT_EQ(marker.alpha(), 0);
    EXPECT_FALSE(marker.clickableChildren());

    // Three distances matter: at 0 the marker is faded out, at 30 it can be tapped, at 250 it is
    // not visible at all.
    lookAt(factory.pos() + V3D{250, 0, 0});
    EXPECT_FALSE(marker.visible());
    lookAt(factory.pos() + V3D{30, 0, 0});
    tap("uiRadarContainer/uiBtGood");
    frames(2);
    EXPECT_NEAR(camera().target().x, factory.pos().x, 0.1);

    // The switch changes which producers count: before it one marker was there, after it more than
    // 30.
    tap("uiChkConnected");
    EXPECT_GT(layer.numChildren(), 30);
    tap("uiImgRadar/uiBtClose");
    EXPECT_EQ(layer.numChildren(), 0);
    // The radar is switched on again, so that closing the block, and not just its own button, has
    // to clear the markers.
    overlay().rightBlock()->radarMap()->setGoodType(good);
    tap("uiBtMap");
    run(500);
    EXPECT_EQ(layer.numChildren(), 0);
}

/// Of twelve points on the radar's ring, how many change when the radar is switched off.
int seenOfTheRing(Game& game, GoodType good) {
    RadarMap& radar = *Gameoverlay::instance().rightBlock()->radarMap();
    const auto pictureWith = [&](GoodType shownGood) {
        radar.setTo(shownGood, false, true, true);
        // Draws again without letting time pass, so that two pictures differ by the radar and not
        // by movement.
        game.frame(0);
        return Game::picture();
    };
    pictureWith(good); // Its texture may still have to load.
    game.settle();
    const platform::Picture with = pictureWith(good);
    // An empty good switches the radar off, which gives the picture to compare with.
    const platform::Picture without = pictureWith({});
    int seen = 0;
    for (int i = 0; i < 12; ++i) {
        constexpr double MIDDLE_OF_DASH = 0.96;
        // Steps of 30 degrees, turned slightly by 0.01.
        const double angle = i * std::numbers::pi / 6 + 0.01;
        // The ring appears as an ellipse, half as high as it is wide, and its size follows the
        // window's height. At 1280 by 720 the first point lies about 173 above the middle and the
        // fourth about 346 to the right of it.
        const int x = toInt(with.width / 2 + MIDDLE_OF_DASH * std::sin(angle) * with.height / 2);
        const int y = toInt(with.height / 2 - MIDDLE_OF_DASH * std::cos(angle) * with.height / 4);
        seen += with.argbAt(x, y) != without.argbAt(x, y);
    }
    // Leaves the radar on, because the caller looks for its marker next.
    pictureWith(good);
    return seen;
}

// Uses a game of its own instead of the fixture, since this one has to draw real pixels.
TEST(Radar, FloatsOverTheMapAlone) {
    Game game({.pixels = true});
    game.playToMap();
    game.tap("uiBtMap");
    game.waitForElement("uiTxtGoodTyp");
    const Factory& factory = *Factory::find(101);
    // Thirty beside the producer, where its marker is shown.
    game.lookAt(factory.pos() + V3D{30, 0, 0});
    const char* const marker = "uiRadarContainer/uiBtGood";
    const auto seen = [&] {
        // Measured before the marker is looked up, as the measuring itself sets the radar's good.
        // More than half of the twelve points is enough, so a few may be covered or match the
        // ground behind them.
        const int ring = seenOfTheRing(game, factory.output().at(0));
        return std::pair(ring > 6, game.shown(marker) != nullptr);
    };
    EXPECT_EQ(seen(), std::pair(true, true));
    gameModes().showHabitat(ProfileManager::instance().id());
    EXPECT_EQ(seen(), std::pair(false, false));
    gameModes().showResearch();
    EXPECT_EQ(seen(), std::pair(false, false));
    gameModes().showMap();
    EXPECT_EQ(seen(), std::pair(true, true));
    game.tap("uiBtToggleSysMenu");
    game.settle();
    // Hiding the overlay must take the radar along, although the map is still in view.
    game.tap("uiBtOverlay");
    EXPECT_EQ(seen(), std::pair(false, false));
}

TEST_F(OverlayTest, TheRadarAsksForAGoodUntilItIsUsed) {
    tap("uiBtMap");
    EXPECT_EQ(text(waitForElement("uiTxtGoodTyp")), "Choose a good");
    tap("uiBtSwitch");
    EXPECT_EQ(text("uiTxtGoodTyp"), Loca::translate("SID_INPUT_GOODS"));
    // Without a chosen good there is nothing to close, so the button stays away.
    EXPECT_FALSE(shown("uiImgRadar/uiBtClose"));
}

TEST_F(OverlayTest, TheMiniMapFliesToAColony) {
    tap("uiBtMap");
    XDisplayObject& pin = waitForElement("uiMap/uiBtColony");
    tap(pin);
    run(3000);
    // The pin carries its colony's id, which tells where the camera should have gone.
    EXPECT_NEAR(camera().target().x, Colony::find(pin.data().toInt())->pos().x, 0.1);
    // The point tested lies 15 below the centre of the pin: with the centre at y 200, the frame of
    // the view must contain y 215.
    EXPECT_TRUE(drawnBox(element("uiImgView")).contains({drawnBox(pin).centre().x, drawnBox(pin).centre().y + 15}));
}

} // namespace
} // namespace quellan::test
