/*
 * Checks the player profile, the bonuses and the resource bundles against a fake clock and a fake
 * server. Records enter through applyData or as answers to requests, and the server delivers those
 * when settle() is called, so a test settles before it reads the outcome. Events come back as
 * short texts in the log; take() hands them over in order and empties it, so that each comparison
 * covers just what happened since the last one.
 */
#include <fmt/core.h>
#include <gtest/gtest.h>

#include <cmath>
#include <vector>

#include "game/profile/BonusManager.h"
#include "game/profile/ProfileManager.h"
#include "harness/EventLog.h"
#include "harness/FakeClock.h"
#include "harness/FakeServer.h"
#include "harness/game/RecordedNotices.h"
#include "system/network/ServerManager.h"

namespace quellan::test {
namespace {

using enum PlayerResourceType;

// Parsed anew on each call, so a test can apply one copy and compare against another. The
// attribute with typeId 1 is read back as the transporter limit, and the resource ids 1 and 2 as
// MONEY and MTX.
Value playerRecord() {
    return Value::parse(R"({"id":7,"noobProtectionFactor":0.5,"homeColony":3,"plusAccount":60,"locations":[3,4],
        "equipped":{"slots":[{"item":12},{"item":0}]},"resources":[{"id":1,"value":100},{"id":2,"value":5}],
        "attributes":[{"typeId":1,"value":4}],"clientSettings":{"SHOW_WELCOME":false,"SEASON_EVENT":true}})")
        .value();
}

// The listeners are attached before a test applies its first record, so the events of that record
// are logged too. Resource events are left out here: a test that wants them calls
// watchResources().
struct ProfileTest : testing::Test {
    ProfileTest() {
        log.watch(player, ProfileManager::UPDATE_EVENT, "update");
        log.watch(player, ProfileManager::HOME_COLONY_CHANGE, "home");
        log.watch(player, ProfileManager::ITEM_CHANGE_EVENT, "items");
        log.watch(player, ProfileManager::SETTING_CHANGED_EVENT, "setting");
    }

    // Writes each event as name, new amount and change. The change is NaN when no earlier amount
    // was known, which keeps a first load apart from a change of 0.
    void watchResources() {
        player.registerXEventListener(player, ProfileManager::RESOURCE_UPDATE_EVENT, [this](ResourceEvent& event) {
            log.note(fmt::format("{} {} {}", enumName(event.resourceType), event.resourceAmount,
                                 numberToText(event.resourceDelta)));
        });
    }

    FakeClock clock;
    FakeServer server;
    EventLog log;
    RecordedNotices notices;
    // Declared after the clock and the server, so that both fakes stand before instance() is
    // called.
    ProfileManager& player = ProfileManager::instance();
};

// On the first record both amounts have no predecessor, hence the NaN. Of the two settings only
// SHOW_WELCOME, which is false, is announced, and the home colony of the record raises no event of
// its own.
TEST_F(ProfileTest, AppliesARecordAndReportsOnlyWhatChanged) {
    watchResources();
    player.applyData(playerRecord());
    EXPECT_EQ(log.take(), (Texts{"MONEY 100 NaN", "MTX 5 NaN", R"(setting "SHOW_WELCOME")", "update"}));
    EXPECT_EQ(player.id(), 7);
    EXPECT_EQ(player.slots(), (std::vector{12, 0}));
    EXPECT_EQ(player.locations(), (std::vector{3, 4}));
    EXPECT_EQ(BonusManager::instance().transporterLimit(), 4);

    // The same record again yields a bare update. MONEY then goes from 100 to 250 with a change of
    // 150, while MTX is told with a change of 0. Setting home colony 3 is silent because it is the
    // current one; 4 raises the event.
    player.applyData(playerRecord());
    player.addResource(MONEY, 150);
    player.tell();
    player.setHomeColonyId(3);
    player.setHomeColonyId(4);
    EXPECT_EQ(log.take(), (Texts{"update", "MONEY 250 150", "MTX 5 0", "home"}));

    // 60 less 1.5 seconds leaves 58.5, which is reported as 58.
    clock.frame(1500);
    EXPECT_EQ(player.plusAccoutDuration(), 58);
}

TEST_F(ProfileTest, NonsenseWipesNothing) {
    player.applyData(playerRecord());
    // Three answers without a usable record: null, no data at all, and a list in place of an
    // object.
    for (const char* body : {R"({"data":null})", "{}", R"({"data":[1]})"}) {
        server.respond("player", {.body = body});
        player.updateData();
        server.settle();
    }
    player.applyData(Value::object());
    // An entry without a value, one with text as its value, a huge id and a bare number are all
    // passed over. The stored list is indexed by resource id, which is why it starts with null and
    // why the huge id must not stretch it.
    player.applyResources(Value::parse(R"([{"id":1},{"id":1,"value":"x"},{"id":2000000000,"value":1},7])").value());
    EXPECT_EQ(player.homeColonyId(), 3);
    EXPECT_EQ(player.money(), 100);
    EXPECT_EQ(player.data()["resources"].toJson(), "[null,100,5]");

    // A partial record changes the fields it names and leaves the others, here the id.
    player.applyData({{"homeColony", 4}});
    EXPECT_EQ(player.id(), playerRecord()["id"].toInt());
}

TEST_F(ProfileTest, LogoutForgetsTheGameButTheRecordKeepsItsAmounts) {
    player.applyData(playerRecord());
    player.setToken("t");
    server.answer("scores/list", {{"pos", 12}});
    player.updateRanking();
    server.settle();
    EXPECT_EQ(player.rankingPos(), 12);

    player.logout();
    EXPECT_EQ(player.token(), "");
    EXPECT_EQ(player.rankingPos(), 1);
    EXPECT_FALSE(player.money() || player.homeColonyId() || player.plusAccout() || player.isNoob());

    // The manager is fetched again through instance() after dispose(). The 100 shows that logging
    // out zeroed the amounts in use but not those in the record.
    player.dispose();
    EXPECT_EQ(ProfileManager::instance().money(), 100);
}

TEST_F(ProfileTest, LogsInToAndRegistersWithTheGameServer) {
    // The user carries two ids: 9 becomes the account id, while playerId 7 matches the id in the
    // player record.
    const Value user = {{"token", "game"}, {"name", "Ada"}, {"playerId", 7}, {"id", 9}, {"isRegistered", true}};
    server.answer("user/login", {{"user", user}, {"player", playerRecord()}});
    server.answer("user/register", {{"user", user}, {"player", playerRecord()}});

    player.loginVesk("account", true);
    server.settle();
    EXPECT_EQ(server.lastParams("user/login").toJson(), R"({"token":"account","useAccount":true})");
    // Joined into one text, the two tokens show that the profile and the server manager both took
    // over the token from the answer.
    EXPECT_EQ(player.token() + ServerManager::instance().token(), "gamegame");
    EXPECT_EQ(player.accountId(), 9);
    EXPECT_TRUE(player.isLoggedIn() && player.registered() && player.isNoob());
    EXPECT_FALSE(player.hasLoginUserName());

    player.registerVesk("guest", "account");
    server.settle();
    EXPECT_EQ(server.lastParams("user/register").toJson(), R"({"currentToken":"guest","accountToken":"account"})");
    EXPECT_TRUE(player.hasLoginUserName());
}

// The callback notes the password at the moment the login ends. An unreachable server leaves "pw"
// in place, so the second attempt can start with it; after UNAUTHORIZED it is already empty when
// the callback runs.
TEST_F(ProfileTest, DropsThePasswordOnlyWhenTheServerRefuses) {
    const auto done = RequestCallback::unowned([this] { log.note("password " + player.password()); });
    player.setPassword("pw");
    server.makeUnreachable("user/login");
    player.loginVesk("t", true, done);
    server.settle();
    server.fail("user/login", Errors::UNAUTHORIZED);
    player.loginVesk("t", true, done);
    server.settle();
    EXPECT_EQ(log.take(), (Texts{"password pw", "password "}));
}

// No record is applied first, so the slots come from the equip answer alone. The refused removal
// adds a toast but no event, and the slots stay as they were.
TEST_F(ProfileTest, MovesPlugins) {
    server.answer("player/item/equip", {{"id", 7}, {"equipped", playerRecord()["equipped"]}});
    server.fail("player/item/unequip", Errors::WRONG_PARAMS);
    player.useItem(4, 1);
    player.removeItem();
    server.settle();
    EXPECT_EQ(server.lastParams("player/item/equip").toJson(), R"({"fromSlot":4,"targetSlot":1})");
    EXPECT_EQ(log.take(), (Texts{"update", "items"}));
    EXPECT_EQ(notices.toasts, (Texts{"SID_SI_PLAYER_ITEM_USED", "Error: 1."}));
    EXPECT_EQ(player.slots(), (std::vector{12, 0}));
}

// Two spans of 1.6 seconds make 3.2, reported as 3; cutting each to whole seconds would give 2.
// start() is called once, so the second stop() has to count from the first.
TEST_F(ProfileTest, PlayTimeLosesNoFractions) {
    player.start();
    for (int i = 0; i < 2; ++i) {
        clock.frame(1600);
        player.stop();
    }
    EXPECT_EQ(player.lifetimePlayTime(), 3U);
}

TEST(Bonuses, KeepOneModifierForEachCause) {
    BonusManager& bonuses = BonusManager::instance();
    EventLog log;
    log.watch(bonuses, BonusManager::ATTRIB_EVENT, "changed");
    EXPECT_TRUE(std::isnan(bonuses.getAttribute(AttributeType::MONEY_LIMIT)));
    EXPECT_EQ(bonuses.moneyLimit(), 0);

    // The attribute 4 is announced once, since the second record repeats its value of 500. The
    // third record replaces the modifier of the cause "guild" and leaves that of "item".
    for (const char* record : {
             R"({"attributes":[{"typeId":4,"value":500}],"attMods":[{"typeId":1,"mod":{"add":1},"cause":"guild"}],
                 "priceMods":[{"typeId":8,"factor":-0.1,"cause":"item"}]})",
             R"({"attributes":[{"typeId":4,"value":500}],"attMods":[{"typeId":1,"mod":{"add":2},"cause":"item"}]})",
             R"({"attMods":[{"typeId":1,"mod":{"add":4,"factor":0.5},"cause":"guild"}]})"}) {
        bonuses.applyData(Value::parse(record).value());
    }
    EXPECT_EQ(log.take(), Texts{"changed 4"});
    // The guild's 4 and the item's 2 make 6; had the guild's earlier 1 been kept, it would be 7.
    // The price modifier outlives two records that do not mention prices.
    EXPECT_EQ(bonuses.getAttributeBonus(AttributeType::TRANSPORTER_LIMIT), 6);
    EXPECT_EQ(bonuses.getAttrib(AttributeType::TRANSPORTER_LIMIT).totalMod(), 0.5);
    ASSERT_NE(bonuses.getPriceMod(8), nullptr);
    EXPECT_EQ(bonuses.getPriceMod(8)->factor, -0.1);
}

TEST(ResourceBundles, CompareAndSpellOut) {
    // Keys are resource ids. Against a stock of 50, the 80 of MONEY lack 30 and the single POINTS
    // is lacking whole, while the zero entry appears neither there nor in the text. An equal stock
    // is enough to fit.
    const ResourceBundle costs(Value{{"1", 80}, {"2", 0}, {"4", 1}});
    EXPECT_EQ(ResourceBundle::MISSING(ResourceBundle(Value{{"1", 50}}), costs).getResources(),
              (ResourceBundle::Amounts{{MONEY, 30}, {POINTS, 1}}));
    EXPECT_TRUE(costs.fits(costs));
    EXPECT_FALSE(ResourceBundle().fits(costs));
    EXPECT_EQ(costs.toString(), "80 credits and 1 terra point");
}

} // namespace
} // namespace quellan::test
