#include <gtest/gtest.h>

#include <string_view>

#include "game/manager/VCardManager.h"
#include "game/manager/VCardPlayerData.h"
#include "game/plugins/InventoryManager.h"
#include "game/profile/ProfileManager.h"
#include "game/tutorial/TutorialManager.h"
#include "harness/Printers.h"
#include "harness/app/QuietGuide.h"
#include "harness/app/StandinLink.h"
#include "harness/app/Visit.h"
#include "platform/window/Keys.h"
#include "screens/player/Avatar.h"
#include "screens/player/EditAvatar.h"
#include "screens/user/Register.h"
#include "system/UI/XList.h"
#include "system/UI/XText.h"

namespace quellan::test {

namespace {

void awaitMap(Visit& visit) {
    visit.awaitMap();
    // Their reward dialogs would cover the screens.
    for (const Tutorial tutorial : {Tutorial::REGISTER, Tutorial::FREE_LOTTERY}) {
        TutorialManager::instance().setTutorialCount(tutorial, 1);
    }
}

ProfileManager& profile() {
    return ProfileManager::instance();
}

// Starts from the map and returns once the Register screen has closed, so callers can check the
// profile at once.
void registerAs(Visit& visit, std::string_view name, std::string_view password) {
    visit.tapWhenShown("uiBtAvatar");
    visit.waitForElement("uiBtColorPicker");
    visit.type("uiInputUserName", name);
    visit.type("uiInputEmail", "augusta@example.org");
    visit.type("uiInputPassword", password);
    EXPECT_TRUE(visit.element<XText>("uiInputPassword").showAsPassword());
    visit.tap("uiBtRegisterAvatar");
    visit.waitFor([] { return !XScreen::isScreenOpen<Register>(); }, "the registration");
}

void editAvatar(Visit& visit, StandinLink& server) {
    visit.tapWhenShown("uiBtAvatar");
    // This avatar belongs to the EditAvatar screen, so it must not be used after uiBtOk has closed
    // that.
    const Avatar& avatar = *XScreen::openScreen<EditAvatar>()->find<Avatar>("uiAvatar");
    visit.waitFor([&] { return avatar.hasCard(); }, "the own card");
    const Avatar::Colors before = avatar.getItemColors(AvatarItems::ARMOR);
    // The order counts: slot and item are chosen first, then the second colour, which the tap into
    // the picker changes.
    for (const char* button : {"uiBtSkinColor03", "uiBtPreviousSlot", "uiBtNextItem", "uiBtCol2"}) {
        visit.tap(button);
    }
    visit.tapAt(visit.element("uiBtColorPicker").boxToCanvas({110, 50}));
    // uiBtCol2 stands for index 1, so colour 1 must change while colour 0 keeps its value.
    EXPECT_NE(avatar.getItemColors(AvatarItems::ARMOR)[1], before[1]);
    EXPECT_EQ(avatar.getItemColors(AvatarItems::ARMOR)[0], before[0]);
    // Taken before the screen closes, to be compared with the server's record and with the overlay
    // on the map.
    const Value look = avatar.avatarData();
    EXPECT_EQ(look[0]["id"], 2);

    visit.tap("uiBtOk");
    visit.run(1000);
    EXPECT_FALSE(XScreen::isScreenOpen<EditAvatar>());
    EXPECT_EQ(
        server.callAs(server.playerId(), "player/short", {{"ids", Value::array({server.playerId()})}})[0]["avatar"],
        look);
    EXPECT_EQ(visit.element<Avatar>("uiGameoverlay/uiAvatar").avatarData(), look);
}

void buyStarterPackage(Visit& visit, StandinLink& server) {
    const double tritium = profile().mtx();
    visit.tapWhenShown("uiBtShop");
    visit.tapWhenShown("package10000/uiBtMtxBuy");
    // The first tap may only raise the question; nothing is bought before uiBtOk.
    EXPECT_EQ(server.count("shop/buy"), 0);
    // The counts below then cover the purchase alone.
    server.clearHistory();
    visit.tapWhenShown("uiBtOk");
    visit.run(500);
    EXPECT_EQ(profile().mtx(), tritium - 40);
    EXPECT_EQ(InventoryManager::instance().getItemAmount(900), 1);
    EXPECT_EQ(server.count("player/tutorial/mark"), 2);
    // A starter package can be bought once, so its row now shows the notice in place of the
    // button.
    const XDisplayObject& package = *visit.element("uiList").find("package10000");
    EXPECT_TRUE(package.find("uiTxtInvalid")->visible());
    EXPECT_FALSE(package.find("uiBtMtxBuy")->visible());
    visit.tapWhenShown("uiScreens/uiBtClose");
}

TEST(AccountPlay, AGuestStartsReturnsRegistersAndSpends) {
    StandinLink server;
    // Shared by the first two visits, which is how the second finds the guest again without a
    // login.
    const DeviceStorage device;
    int playerId = 0;
    {
        // The block ends this visit before the next one opens the same storage.
        Visit first(device);
        const QuietGuide quiet;
        first.startAsGuest(2);
        awaitMap(first);
        playerId = profile().id();
        EXPECT_EQ(profile().homeColonyId(), server.lastParams("user/start/anon")["locationId"].toInt());
    }
    {
        Visit second(device);
        const QuietGuide quiet;
        awaitMap(second);
        EXPECT_EQ(profile().id(), playerId);
        registerAs(second, "Augusta", "engine1843");
        EXPECT_TRUE(profile().registered());
        EXPECT_EQ(second.text("uiGameoverlay/uiTxtPlayerName"), "Augusta");
    }

    // Fresh storage knows no player, so the login screen has to come up.
    Visit elsewhere(DeviceStorage{});
    const QuietGuide quiet;
    elsewhere.waitForElement("uiBtPlay");
    elsewhere.type("uiName", "Augusta");
    elsewhere.type("uiPassword", "engine1843");
    elsewhere.tap("uiBtOk");
    elsewhere.waitForElement("uiTxtServerName");
    elsewhere.key(platform::keys::ENTER);
    awaitMap(elsewhere);
    EXPECT_EQ(profile().id(), playerId);

    editAvatar(elsewhere, server);
    buyStarterPackage(elsewhere, server);
    elsewhere.tapWhenShown("uiBtLostAndFound");
    elsewhere.tapWhenShown("uiBtBuyLostContainer");
    elsewhere.waitForElement("uiReward");
}

} // namespace

} // namespace quellan::test
