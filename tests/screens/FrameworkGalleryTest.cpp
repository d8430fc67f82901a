/*
 * Captures the general screens of the client, from help and pop-ups to the overlay and the
 * endgame, once for each language the suite is instantiated with. A screen is handed to show() as
 * a function that builds it, with an optional step that taps or waits inside it. The order
 * matters: modest server data comes first, then becomeVeteran() fills the client's managers, and a
 * changed screen density comes last. Neither change is undone in the test, so a screen added
 * further down inherits both.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "game/guild/GuildManager.h"
#include "game/manager/StateManager.h"
#include "game/plugins/InventoryManager.h"
#include "game/profile/BonusManager.h"
#include "game/profile/ProfileManager.h"
#include "game/world/entities/Factory.h"
#include "harness/app/Gallery.h"
#include "screens/EnterText.h"
#include "screens/Help.h"
#include "screens/PopUp.h"
#include "screens/Root.h"
#include "screens/loading/ConnectionPopup.h"
#include "screens/overlay/Endgame.h"
#include "screens/overlay/Gameoverlay.h"
#include "screens/overlay/RightBlock.h"
#include "screens/radar/RadarMap.h"
#include "screens/tools/GoodSelector.h"
#include "system/hardware/Device.h"

namespace quellan::test {
namespace {

// Several captures below use the overlay, and it is reached through one shared instance. The
// former one is therefore disposed of before instance() is asked again and attached to the root;
// on the first call existing() may give null and nothing is disposed of.
Ref<XDisplayObject> newOverlay() {
    if (Gameoverlay* former = Gameoverlay::existing()) {
        former->dispose();
    }
    return Root::instance().findSafe("uiGameoverlay").addChild(&Gameoverlay::instance());
}

/// Every part of the overlay shows, with the longest contents.
void becomeVeteran() {
    const auto& items = InventoryManager::instance().getAllItems();
    // The projection compares the type of the mapped item, while the key of the entry found goes
    // into the first slot. The second slot gets item 0.
    const auto plugin = std::ranges::find(items, ItemType::PLAYER, [](auto& it) { return it.second->itemType(); });
    const Value slots{{"slots", Value::array({Value{{"item", plugin->first}}, Value{{"item", 0}}})}};
    ProfileManager& profile = ProfileManager::instance();
    profile.applyData({{"id", profile.id()},
                       {"homeColony", 1},
                       {"locations", Value::array({1, 101})},
                       {"equipped", slots},
                       {"inventory", slots},
                       {"plusAccount", 8'600'000},
                       {"noobProtectionFactor", 0.6}});
    profile.setRegistered(true);
    profile.setUserName("Wolfgang Amadeus");
    profile.setResource(PlayerResourceType::MONEY, 888'888'888);
    profile.setResource(PlayerResourceType::POINTS, 888'888'888);
    profile.setResource(PlayerResourceType::MTX, 88'888);
    profile.setResource(PlayerResourceType::RESEARCH, 8888);
    profile.setResource(PlayerResourceType::LOTTERY_TICKETS, 12);
    // Both limits lie above the amounts set before: 888,888,888 against 999,999,999 for money and
    // 8,888 against 20,000 for research.
    BonusManager::instance().setAttrib(AttributeType::MONEY_LIMIT, 999'999'999);
    BonusManager::instance().setAttrib(AttributeType::RESEARCH_LIMIT, 20000);
    GuildManager::instance().applyData(
        {{"id", 1},
         {"name", "Northern Water Haulers and Friends"},
         {"motto", "Water to the northern colonies first, then steel for the new domes"}});
    const Value factors{{"goodPriceFactor", 1.5}, {"researchPointsFactor", 2}, {"pointsFactor", 3}};
    StateManager::instance().applyData({{"era", 7},
                                        {"endgame", true},
                                        {"nextEra", 200'000},
                                        {"balancing", factors},
                                        {"nextLocationTick", 999},
                                        {"nextScoreTick", 999}});
}

// GoogleTest applies this to every TEST_P of the Gallery suite linked into the program, so tests
// in other source files need no instantiation of their own.
INSTANTIATE_TEST_SUITE_P(In, Gallery, Gallery::languages());

TEST_P(Gallery, Framework) {
    // 5000 lies between the two amounts given to createMtxPopUp() below: 1200 is covered, while
    // 9999 exceeds it by 4999.
    server.setResource(PlayerResourceType::MTX, 5000);
    settle();
    show("help", [] { return make<Help>("SID_HELP", "SID_HELP_GOODSELECTOR"); });
    show("popup-plus", PopUp::createPlusAccountPopUp);
    show(
        "popup-premium", [] { return PopUp::createMtxPopUp(MTX::INGAME_SHOP_PLUS_ACCOUNT_SMALL, 1200); },
        [&] { waitForElement("uiChk"); });
    show("popup-short", [] { return PopUp::createMtxPopUp(MTX::LOTTERY, 9999); });
    show("popup-ab", [] {
        return PopUp::createABPopUp("SID_CREATE_GUILD_TITLE", "SID_CREATE_GUILD_MESSAGE", "SID_CREATE_GUILD_BTN",
                                    "SID_SEARCH_GUILD_BTN", {}, "bt_round_white_guildccreate");
    });
    show("enter-text", [] {
        return make<EnterText>("SID_RENAME_TRANSPORTER_TITLE", "SID_RENAME_TRANSPORTER_MESSAGE", "Dust Runner");
    });
    show("connection-popup", [] { return make<ConnectionPopup>(nullptr); });
    show("overlay", newOverlay);
    show("radar", newOverlay, [&] {
        tap("uiBtMap");
        Gameoverlay::instance().rightBlock()->radarMap()->setGoodType(Factory::find(101)->output().at(0));
    });

    // Writes to the client's managers only; the server is not told.
    becomeVeteran();
    show("overlay-veteran", newOverlay, [] {
        // Set in the step rather than before show(), so that the message meets the newly built
        // overlay.
        Gameoverlay::setSystemMessage(
            inLanguage("The server rests tomorrow from 9 to 10. Your transporters drive on.",
                       "Der Server pausiert morgen von 9 bis 10 Uhr. Deine Transporter fahren weiter."));
    });
    show("good-selector", [] { return make<GoodSelector>(); });
    show("endgame", [] { return make<Endgame>(); });
    show(
        "endgame-guilds", [] { return make<Endgame>(); }, [&] { tap("uiBtGuildRankingTab"); });
    show(
        "endgame-colonies", [] { return make<Endgame>(); }, [&] { tap("uiBtColonyRankingTab"); });

    // The density has to be in place before Device::init() runs again, and newOverlay() then
    // builds the overlay under the new setting.
    client.window().device().screenDpi = 440;
    Device::init();
    show("overlay-phone", newOverlay, [&] { tap("uiBtMap"); });
}

} // namespace
} // namespace quellan::test
