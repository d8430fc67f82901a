// What every button sends that spends, destroys or changes rights, and what it asks first.

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <string>
#include <vector>

#include "game/guild/GuildManager.h"
#include "game/habitat/HabitatManager.h"
#include "game/manager/FriendManager.h"
#include "game/plugins/InventoryManager.h"
#include "game/world/data/TrackManager.h"
#include "harness/app/Sites.h"
#include "harness/app/TradeTest.h"
#include "screens/guild/GuildCentral.h"
#include "screens/guild/GuildCreate.h"
#include "screens/guild/GuildInfo.h"
#include "screens/guild/GuildLogo.h"
#include "screens/player/PlayerInfo.h"
#include "screens/transporter/licenses/LicenseContainer.h"
#include "screens/transporter/route/MiniSchedule.h"
#include "standin/game/Realm.h"
#include "system/UI/XImage.h"
#include "system/UI/XList.h"
#include "system/locale/Loca.h"

namespace quellan::test {
namespace {

using enum GoodType;

// Drives real buttons and compares the requests that reach the server. A test lists its actions,
// and check() goes through them one by one: open the way, push, answer the question if there is
// one, compare, close the screens.
class Buttons : public TradeTest {
protected:
    struct Action {
        /// Opens the way to the button, and gives that.
        std::function<Target()> button;
        // The request expected. It also tells check() which path the server has to refuse, and
        // which requests to look at.
        std::string path;
        // Compared as a whole, so a field too many fails just as a missing one does.
        Value params;
        /// The text of the pop-up that comes first, if one does.
        std::string question{};
        // The button in the pop-up that agrees. Selling a transporter uses another one, as its
        // pop-up offers a choice.
        const char* yes = "uiBtOk";
    };

    // The base class comes first, since the player's id is read from the server. Money, tritium
    // and registration are then given, so that a lack of them does not get in the way of the
    // buttons.
    void SetUp() override {
        TradeTest::SetUp();
        me = server.playerId();
        server.setResource(PlayerResourceType::MTX, 1000);
        setMoney(100'000);
        ProfileManager::instance().setRegistered(true);
    }

    /// The server refuses each action, so that none depends on those before it.
    void check(const std::vector<Action>& actions) {
        // Gives the requests since the last clearHistory() whose path occurs anywhere in this list
        // of actions, in the order sent. Background traffic is left out, but a button that sends
        // the request of another listed action is caught.
        const auto sent = [&] {
            Value requests = Value::array();
            for (const FakeServer::Request& request : server.requests()) {
                if (std::ranges::count(actions, request.path, &Action::path) > 0) {
                    requests.push(Value{{request.path, request.params}});
                }
            }
            return requests;
        };
        for (const Action& action : actions) {
            SCOPED_TRACE(action.path + " " + action.params.toJson());
            server.fail(action.path, Errors::NOT_ALLOWED);
            server.clearHistory();
            // The history is cleared before this, so the taps on the way count too: they must not
            // send a listed request themselves.
            const Target button = action.button();
            push(button);
            // Without an expected question the push must send at once. If a pop-up came up all the
            // same, nothing would have been sent, and the comparison at the end would fail.
            if (!action.question.empty()) {
                ASSERT_TRUE(showsText(action.question)) << action.question;
                // Turns the question down first, through the close button of the very screen that
                // holds the yes button. Then the same button is pushed again without going the way
                // anew, so it has to outlast the pop-up.
                push(element(action.yes).ancestor<XScreen>()->find("uiBtClose"));
                EXPECT_EQ(sent(), Value::array()) << "the question was closed";
                push(button);
                push(action.yes);
            }
            // Exactly one request: a second one, say from a button that fires twice, makes the
            // arrays differ.
            EXPECT_EQ(sent(), Value::array({Value{{action.path, action.params}}}));
            // Lifts the refusal, so that later steps of the test can use this path for real.
            server.forget(action.path);
            closeScreens();
        }
    }

    /// Taps one after the other, and gives the last one untapped.
    Target via(const std::vector<Target>& buttons) {
        // The list needs at least one entry, as all but the last are pushed. Names are given
        // before the earlier taps have opened their screens, so a name has to be looked up when it
        // is pushed, not when the list is made.
        std::for_each(buttons.begin(), buttons.end() - 1, [this](const Target& button) { push(button); });
        return buttons.back();
    }

    // For buttons on screens that are quicker to open directly than by taps. The arguments go to
    // the screen, and the button's name is given back for check() to push.
    template <class Screen, class... Args>
    Target on(const char* button, Args... args) {
        open<Screen>(args...);
        return button;
    }

    /// Fetches the player's record after the test has changed it on the server.
    void refresh() {
        // Both updates are only asked for here; comeToRest() lets the answers arrive before the
        // test goes on.
        ProfileManager::instance().updateData();
        TransporterManager::instance().updateAll();
        comeToRest(*this);
    }

    // Gives the id of the first item in the client's table that has this type and rarity. There
    // has to be one, since the result is used without a check.
    static int itemOf(ItemType type, ItemRarity rarity) {
        return std::ranges::find_if(InventoryManager::instance().getAllItems(),
                                    [&](const auto& entry) {
                                        return entry.second->itemType() == type && entry.second->rarity() == rarity;
                                    })
            ->first;
    }

    // The parameters for buying or selling licences, which are sent as a list even for a single
    // good.
    static Value licences(GoodType good, int number) {
        return {{"list", Value::array({Value{{"goodType", good}, {"number", number}}})}};
    }
    // The question before tritium is spent. premium("LOTTERY", 25) gives the text
    // SID_MTX_LOTTERY_MESSAGE with 25 filled in, so a wrong price fails like a missing question.
    static std::string premium(const std::string& kind, int tritium) {
        return Loca::translate("SID_MTX_" + kind + "_MESSAGE", {tritium});
    }

    int me = 0;
};

TEST_F(Buttons, OfATransporter) {
    // The second of the fleet, and no slot 0, so that a default cannot pass for the right value.
    addTransporters({1});
    Transporter& hauler = firstTransporter().next();
    const int id = hauler.id();
    const int common = itemOf(ItemType::TRANSPORTER, ItemRarity::NORMAL);
    const int rare = itemOf(ItemType::TRANSPORTER, ItemRarity::HIGHTECH);
    // The two plugins lie in slots 2 and 3. The panel shows the rare one first: uiSlot0 is slot 3
    // here and uiSlot1 is slot 2, so a position on the screen cannot pass for a slot number.
    server.realm().player(me).inventory = {0, 0, common, rare};
    server.realm().transporter(id).plugin = common;
    // Half worn, so that there is something to repair and a price to ask about.
    server.setCondition(id, 0.5);
    // The realm was changed behind the client's back, and the texts below are worked out from the
    // client's own data.
    refresh();

    // Gives a function and taps nothing yet, as check() must clear the history first. The list is
    // copied into it because the caller's temporary is gone by then.
    const auto panel = [&](const std::vector<Target>& buttons) {
        return [&, buttons] {
            hauler.openSelector();
            comeToRest(*this);
            return via(buttons);
        };
    };
    // The trailing call runs the panel's steps right here, since this lambda is itself the way
    // that check() calls.
    const auto rename = [&] {
        push(panel({"uiBtName"})());
        type("uiText", "Rosinante");
        return "uiBtOk";
    };
    // The other answer to the sale: uiBtB leads on to the choice of a successor, where uiBtA just
    // sells.
    const auto replace = [&] {
        push(panel({"uiBtSell", "uiBtB"})());
        return "uiBtBuyThisTransporter";
    };
    // The old transporter brings a quarter of its price.
    const std::string sale =
        Loca::translate("SID_SELL_TRANSPORTER_MESSAGE", {hauler.name(), TransporterTypes::getCosts(1) / 4});
    const std::string repairs = Loca::translate("SID_REPAIR_ALL_MESSAGE", {toInt(hauler.repairCosts())});
    const std::string recycling =
        Loca::translate("SID_DELETE_PLUGIN_MESSAGE", {InventoryManager::instance().getItem(rare)->name()});
    // Some requests are reached in two ways with different manners: repairing from the map asks
    // first while the panel repairs at once, and destroying the rare plugin asks while the common
    // one goes without a question.
    check({
        {[] { return "uiBtRepairAll"; }, "transporter/repair", {{"id", id}}, repairs},
        {panel({"uiBtMaintenance"}), "transporter/repair", {{"id", id}}},
        {panel({"uiBtBoost"}), "transporter/boost", {{"id", id}}},
        {rename, "transporter/rename", {{"id", id}, {"name", "Rosinante"}}},
        {panel({"uiBtSell"}), "player/sell/transporter", {{"id", id}}, sale, "uiBtA"},
        {replace, "player/sell/transporter", {{"id", id}}},
        {panel({"uiBtPlugin", "uiSlot1/uiBtItem", "uiBtUsePlugin"}),
         "transporter/item",
         {{"id", id}, {"fromSlot", 2}, {"targetSlot", 0}}},
        {panel({"uiBtPlugin", "uiBtRemove"}), "transporter/item/unequip", {{"id", id}, {"fromSlot", 0}}},
        {panel({"uiBtPlugin", "uiSlot1/uiBtItem", "uiBtDeletePlugin"}), "player/item/destroy", {{"fromSlot", 2}}},
        {panel({"uiBtPlugin", "uiSlot0/uiBtItem", "uiBtDeletePlugin"}),
         "player/item/destroy",
         {{"fromSlot", 3}},
         recycling},
    });

    // What a replacement costs after the sale. If the price were 1000, the old one would bring 250
    // and 750 would be needed, so the loop would try 749 and then 750.
    const int difference = TransporterTypes::getCosts(1) - TransporterTypes::getCosts(1) / 4;
    // The case that lacks money comes first. The server no longer refuses the sale by now, so the
    // second pass may really sell the hauler, and nothing may use it after that.
    for (const int lacking : {1, 0}) {
        setMoney(difference - lacking);
        server.clearHistory();
        push(Target(replace()));
        // One short, the client must refuse by itself with the toast and send nothing; with the
        // exact sum the sale goes out and the toast stays away.
        EXPECT_EQ(server.count("player/sell/transporter"), lacking ? 0 : 1);
        EXPECT_EQ(toast() == Loca::translate("SID_SI_NOT_ENOUGH_MONEY_TO_REPLACE"), lacking > 0);
        closeScreens();
    }
}

TEST_F(Buttons, OnTheMap) {
    constexpr int OTHER_COLONY = 2;
    Colony& other = *Colony::find(OTHER_COLONY);
    Factory& bakery = homeFactory(FOOD);
    Factory& mine = homeFactory(SALTS);
    Factory& site = homeBuildingSite();
    // Tells just the client that these two are connected, so that their panels offer what a
    // connected place has. The mine is left out, as it has to offer uiBtConnect.
    TrackManager::instance().addUserLocation(OTHER_COLONY);
    TrackManager::instance().addUserLocation(bakery.id());

    // The place is kept by reference and the buttons by copy, since the list is a temporary of the
    // caller.
    const auto panel = [&](Location& location, const std::vector<Target>& buttons) {
        return [&, buttons] {
            push(onMarker(location, "uiBtSelect"));
            return via(buttons);
        };
    };
    // Builds a schedule by hand on the map: load the good at its factory, unload it at home. What
    // the editor then offers depends on the good, so the caller names the last button.
    const auto editor = [&](GoodType good, const char* button) {
        return [&, good, button] {
            push("uiBtListSchedule");
            push(onMarker(homeFactory(good), "uiBtScheduleGood1"));
            push(onMarker(*Colony::find(HOME), "uiBtScheduleUnloadGood"));
            return button;
        };
    };
    const auto trade = [&](const char* step) {
        return [&, step] {
            // The list may still be open from the action before, so its button is tapped only if
            // the list is not there.
            if (!shown("uiLicenseContainer")) {
                push("uiBtContainerList");
            }
            for (LicenseContainer* row : element<XList>("uiRightBlockContent/uiList").rows<LicenseContainer>()) {
                if (text(row->find("uiTxtName")) == GoodUtils::getName(FOOD)) {
                    push(row->find("uiBtContainer"));
                }
            }
            // The step is tapped twice, so that the expected number is 2 and not a default of 1.
            return via({step, step, "uiBtOk"});
        };
    };
    const auto route = [](const Value& first, const Value& second) -> Value {
        return {{"transporterId", firstTransporter().id()}, {"stops", Value::array({first, second})}};
    };
    // The side on which a stop does nothing is sent as null, not left out.
    const Value load = {{"locationId", bakery.id()}, {"load", FOOD}, {"unload", nullptr}};
    const Value unload = {{"locationId", HOME}, {"load", nullptr}, {"unload", FOOD}};
    // The map editor sends the same stops as the small schedule, with three fields more. The stop
    // comes by value, so the plain ones stay as they are for the other action.
    const auto edited = [](Value stop) -> Value {
        return stop.set("loadType", stop["load"].toInt()).set("unloadType", stop["unload"].toInt()).set("valid", true);
    };
    // Buying a transporter appears twice to tell the places apart: from the general button it goes
    // to the home colony, from another colony's panel to that one. The two editor rows differ in
    // licences: food can be sent off, while salts lack five and lead to the purchase.
    check({
        {[&] {
             return via({"uiImgBuyButton/uiBtBuy", "uiBtBuyThisTransporter"});
         },
         "player/buy/transporter",
         {{"confType", 1}, {"locationId", HOME}}},
        {panel(other, {"uiBtBuyTransporter", "uiBtBuyThisTransporter"}),
         "player/buy/transporter",
         {{"confType", 1}, {"locationId", OTHER_COLONY}}},
        {panel(other, {"uiBtHome"}), "player/home", {{"colonyId", OTHER_COLONY}}},
        {panel(mine, {"uiBtConnect"}), "player/buy/location", {{"locationId", mine.id()}}, Loca::currency(3720)},
        {panel(bakery, {"uiBtInvest", "uiBtFactoryInvest"}), "location/invest", {{"locationId", bakery.id()}}},
        {panel(site, {"uiBtInvest", "uiBtPay"}), "location/build", {{"locationId", site.id()}, {"amount", 2000}}},
        {[&] { return on<MiniSchedule>("uiBtMiniScheduleOk", HOME, FOOD, false); }, "route/send", route(load, unload)},
        {editor(FOOD, "uiBtAcceptSchedule"), "route/send", route(edited(load), edited(unload))},
        {editor(SALTS, "uiBtBuyMissingContainer"), "player/buy/container", licences(SALTS, 5)},
        {trade("uiBtPlus"), "player/buy/container", licences(FOOD, 2)},
        {trade("uiBtMinus"), "player/sell/container", licences(FOOD, 2)},
    });
}

TEST_F(Buttons, OfTheHabitatAndTheResearch) {
    using enum BuildingType;
    constexpr int POWER_SITE = 4;
    constexpr int YARD_SITE = 7;
    constexpr int EMPTY_SITE = 8;
    // Without inPanel the button floats over the site itself and is what gets tested. With it,
    // that button is tapped first and the way goes on in the panel it opens.
    const auto at = [&](int site, const char* button, const std::vector<Target>& inPanel = {}) {
        return [=, this]() -> Target {
            // Searched below the site and not on the whole screen, as several sites carry buttons
            // of the same name.
            XDisplayObject* onSite = turnToSite(*this, site).find(button);
            if (inPanel.empty()) {
                return onSite;
            }
            tap(onSite);
            comeToRest(*this);
            return via(inPanel);
        };
    };
    HabitatView& habitat = HabitatManager::instance().ownView();
    // Acts as the player on the server without the client, lets the given seconds pass there, and
    // then has the client fetch the result.
    const auto onServer = [&](const char* path, const Value& params, double seconds) {
        server.callAs(me, path, params);
        server.skip(seconds);
        habitat.updateData();
        comeToRest(*this);
    };
    const Value yard = {{"buildingType", CONSTRUCTIONYARD}};
    // Requests about production name the player as well, unlike those for building.
    const Value power = {{"playerId", me}, {"buildingType", POWERHOUSE}};
    push("uiBtOpenHabitat");
    // Works on a copy, so that yard stays without a hotspot for the later requests, which do not
    // send one.
    onServer("building/create", Value(yard).set("hotspot", YARD_SITE), 60);
    // Index 2 is the third choice, the one behind uiBtInt3.
    const int interval = habitat.getBuilding(POWERHOUSE)->productionList()[2].id;
    check({
        {at(EMPTY_SITE, "uiBtInfo", {"buildingPack8/uiBtMoneyBuy"}),
         "building/create",
         {{"buildingType", REFINERY}, {"hotspot", EMPTY_SITE}}},
        {at(YARD_SITE, "uiBtInfo", {"uiBtBuild"}), "building/upgrade", yard},
        {at(YARD_SITE, "uiBtInfo", {"uiBtDestroy"}), "building/destroy", yard,
         Loca::translate("SID_DESTROY_BUILDING_MESSAGE")},
        {at(POWER_SITE, "uiBtMTXCollect"), "building/production/finish", power, premium("INSTANT_COLLECT", 5)},
        {at(POWER_SITE, "uiBtInfo", {"uiBtProductionChange", "uiBtInt3"}),
         "building/production/change",
         {{"buildingType", POWERHOUSE}, {"id", interval}}},
    });

    // Long enough for the powerhouse to finish its production, so it now offers the free
    // uiBtCollect where it offered uiBtMTXCollect before.
    server.skip(3700);
    // No time passes after this order, so the yard is still under construction and offers to
    // finish or cancel.
    onServer("building/upgrade", yard, 0);
    // Finishing at once can be reached over the site and in its panel; both ways must ask the same
    // price of 2 tritium.
    check({
        {at(YARD_SITE, "uiBtFinishInstant"), "building/upgrade/quicken", yard, premium("INSTANT_BUILD", 2)},
        {at(YARD_SITE, "uiBtInfo", {"uiBtBuildInstant"}), "building/upgrade/quicken", yard,
         premium("INSTANT_BUILD", 2)},
        {at(YARD_SITE, "uiBtCancelUpgrade"), "building/upgrade/cancel", yard,
         Loca::translate("SID_CANCEL_BUILDING_UPGRADE_MESSAGE")},
        {at(POWER_SITE, "uiBtCollect"), "building/production/collect", power},
        {at(POWER_SITE, "uiBtCollectButton"), "building/production/collect", power},
    });

    push("uiBtResearchMode");
    check({
        {[&] { return moveToTech(*this, 11).find("uiBtResearch"); }, "player/research", {{"techId", 11}}},
        {[&] { return moveToTech(*this, 10).find("uiBtBuy"); },
         "player/buy/transporter",
         {{"confType", 1}, {"locationId", HOME}}},
    });
}

TEST_F(Buttons, OfTheShopTheLotteryAndThePlayersPlugins) {
    // Has to stand before the first check(), which clears the history.
    EXPECT_EQ(server.count("lottery/freeticket"), 1) << "asked for on arrival";
    const auto& items = InventoryManager::instance().getAllItems();
    const int plugin =
        std::ranges::find(items, ItemType::PLAYER, [](auto& entry) { return entry.second->itemType(); })->first;
    // The plugin lies in slot 3 and is also worn in slot 1, with the slots before them empty. A
    // request that sends 0 by default, or mixes up the two numbers, therefore fails.
    server.realm().player(me).inventory = {0, 0, 0, plugin};
    server.realm().player(me).equipped = {0, plugin};
    refresh();
    const auto taps = [this](const std::vector<Target>& buttons) { return [=, this] { return via(buttons); }; };
    // The package for tritium asks first and names its price of 40, while the one for money is
    // bought at the first tap.
    check({
        {taps({"uiBtPlayerPlugin2", "uiInventory/uiBtItem", "uiBtUsePlugin"}),
         "player/item/equip",
         {{"fromSlot", 3}, {"targetSlot", 1}}},
        {taps({"uiBtPlayerPlugin2", "uiBtRemove"}), "player/item/unequip", {{"fromSlot", 1}}},
        {taps({"uiBtShop", "package10000/uiBtMtxBuy"}),
         "shop/buy",
         {{"itemId", 10000}},
         premium("INGAME_SHOP_STARTER_PACK_SMALL", 40)},
        {taps({"uiBtShop", "package10004/uiBtMoneyBuy"}), "shop/buy", {{"itemId", 10004}}},
    });

    // The boxes are drawn at random, and the picture tells which one is tapped. The price follows the tickets.
    for (const int tickets : {0, 1}) {
        // Opens the window with the opposite number and changes it afterwards: for tickets = 0 it
        // opens with 1 and then drops to 0. Text and price must follow while the window is open.
        server.setResource(PlayerResourceType::LOTTERY_TICKETS, 1 - tickets);
        push("uiBtLostAndFound");
        server.setResource(PlayerResourceType::LOTTERY_TICKETS, tickets);
        frames(2);
        EXPECT_EQ(text("uiTxtFreeTickets"), Loca::translate("SID_FREE_TICKET_AMOUNT", {tickets}));
        XImage& box = element<XImage>("uiBtContainer");
        // The box number is what follows the first three characters of the picture's name. Without
        // a ticket the request must allow tritium, and the question names the price of 25.
        check({{[&] { return &box; },
                "lottery/play",
                {{"value", std::stoi(box.image().substr(3))}, {"allowTritium", tickets == 0}},
                tickets == 0 ? premium("LOTTERY", 25) : ""}});
    }
}

TEST_F(Buttons, OfFriendsAndGuilds) {
    // Each stands in another relation to the player: Adele leads a foreign guild and invites,
    // Boris asks for friendship, and Cleopatra is asked by the player.
    const int ada = server.addPlayer("Adele");
    const int bo = server.addPlayer("Boris");
    const int cleo = server.addPlayer("Cleopatra");
    const Value emblem = {{"layers", Value::array({0, 1, 2})}, {"colors", Value::array({1, 2, 3})}};
    // Founds a guild on the server and gives its id. The description "Far" turns up again in what
    // guild/edit is expected to send.
    const auto found = [&](int founder, const char* name) {
        return server.callAs(founder, "guild/create", {{"name", name}, {"desc", "Far"}, {"emblem", emblem}})["id"];
    };
    const auto profileOf = [&](int player, const char* button) {
        return [=, this] { return on<PlayerInfo>(button, player); };
    };
    // The feed may be open already, so its button is tapped only if the filters are not shown. The
    // filter then picks friends or guilds, so that uiBtAccept belongs to the right kind of
    // message.
    const auto news = [&](const char* filter) {
        return [=, this] {
            if (!shown("uiLeftBlockContent/uiBtPlayer")) {
                push("uiBtRssButton");
            }
            return via({filter, "uiBtAccept"});
        };
    };
    const Value theirs = found(ada, "Night Shift");
    server.callAs(ada, "guild/invite", {{"playerId", me}});
    server.callAs(bo, "friends/request", {{"playerId", me}});
    // Sent by the client itself, unlike the two calls before. Her profile then offers
    // uiBtRemoveFriend although she has not accepted yet.
    FriendManager::instance().invitePlayer(cleo);
    refresh();
    check({
        {profileOf(ada, "uiBtAddFriend"), "friends/request", {{"playerId", ada}}},
        {profileOf(cleo, "uiBtRemoveFriend"), "friends/unfriend", {{"playerId", cleo}}},
        {news("uiLeftBlockContent/uiBtPlayer"), "friends/confirm", {{"playerId", bo}}},
        {news("uiLeftBlockContent/uiBtGuild"), "guild/invite/accept", {{"guildId", theirs}}},
        {[&] { return on<GuildInfo>("uiBtApply", theirs.toInt()); }, "guild/apply", {{"guildId", theirs}, {"id", me}}},
    });

    // The screen is opened and filled in before check(), so the way there is just the button's
    // name.
    open<GuildCreate>();
    type("uiNameInput", "Day Shift");
    // The expected emblem is read from the logo on the screen, so the request must match what the
    // player sees. It is copied into the action before the button is pushed.
    const GuildLogo& drawn = element<GuildLogo>("uiContent/uiGuildLogo");
    check({{[] { return "uiBtCreate"; },
            "guild/create",
            {{"name", "Day Shift"},
             {"desc", "-"},
             {"motto", ""},
             {"emblem", {{"layers", Value::arrayOf(drawn.emblem())}, {"colors", Value::arrayOf(drawn.colors())}}}}}});

    // Boris is a member, Cleopatra the deputy, and Dora applies.
    const Value ours = found(me, "Day Shift");
    // The server refused the guild made on the screen, so the player could found this one on the
    // server under the same name. Invitation and acceptance are sent as the two sides would send
    // them.
    for (const int mate : {bo, cleo}) {
        server.callAs(me, "guild/invite", {{"playerId", mate}});
        server.callAs(mate, "guild/invite/accept", {{"guildId", ours}});
    }
    server.callAs(me, "guild/promote", {{"playerId", cleo}});
    server.skip(5);
    const int dora = server.addPlayer("Dorothy");
    server.callAs(dora, "guild/apply", {{"guildId", ours}, {"id", dora}});
    refresh();
    push("uiLeftBlockContent/uiBtPlayer");

    // Opens the guild's main screen afresh for every action, as check() closes the screens after
    // each.
    const auto central = [&](const char* button) { return [=, this] { return on<GuildCentral>(button); }; };
    const auto motto = [&] {
        type(on<GuildCentral>("uiTxtMOTDText"), "Haul on");
        return "uiBtSave";
    };
    const auto edit = [&] {
        push(on<GuildCentral>("uiBtModify"));
        type("uiDescInput", "Near");
        return "uiBtCreate";
    };
    // Editing sends the whole record, even if a single field was changed. As the server refuses
    // each edit, the new motto is not kept, and the next action is expected to send the new
    // description without it.
    const auto record = [&](const char* desc, const char* words) -> Value {
        return {{"name", "Day Shift"}, {"desc", desc}, {"motto", words}, {"emblem", emblem}};
    };
    // The same button means different things by rank. Promoting Boris, a plain member, asks
    // nothing, while promoting the deputy Cleopatra hands over the guild and asks. Demoting her
    // asks nothing, but demoting Boris throws him out and asks.
    check({
        {news("uiLeftBlockContent/uiBtGuild"), "guild/confirm", {{"playerId", dora}}},
        {profileOf(dora, "uiBtInvite"), "guild/invite", {{"playerId", dora}}},
        {profileOf(bo, "uiBtPromote"), "guild/promote", {{"playerId", bo}}},
        {profileOf(cleo, "uiBtPromote"),
         "guild/promote",
         {{"playerId", cleo}},
         Loca::translate("SID_PROMOTE_TO_MASTER", {"Cleopatra"})},
        {profileOf(cleo, "uiBtDemote"), "guild/demote", {{"playerId", cleo}}},
        {profileOf(bo, "uiBtDemote"),
         "guild/demote",
         {{"playerId", bo}},
         Loca::translate("SID_KICK_FROM_GUILD", {"Boris"})},
        {central("uiBtPay"), "guild/donate", Value::object()},
        {central("uiBtLeave"), "guild/leave", Value::object(), Loca::translate("SID_LEAVE_GUILD_MESSAGE")},
        {motto, "guild/edit", record("Far", "Haul on")},
        {edit, "guild/edit", record("Near", "")},
    });
}

} // namespace
} // namespace quellan::test
