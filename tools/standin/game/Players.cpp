/*
 * Sets up new players and answers requests about them. create builds a player step by step with
 * the help of the other modules, and record gathers the full state from the same modules for the
 * player's own client. cards and details give others a smaller selection. pushRecord sends the
 * full record unasked, and the remaining handlers check a request before they write to the player.
 */
#include "standin/game/Players.h"

#include <fmt/core.h>

#include <algorithm>
#include <array>
#include <cstddef>
#include <string>
#include <string_view>

#include "standin/game/Bonuses.h"
#include "standin/game/Fleet.h"
#include "standin/game/Habitat.h"
#include "standin/game/Inventory.h"
#include "standin/game/Licences.h"
#include "standin/game/Newsfeed.h"
#include "standin/game/Rankings.h"
#include "standin/game/Research.h"
#include "standin/game/Wallet.h"
#include "support/Log.h"
#include "support/Text.h"

namespace quellan::standin::players {
namespace {

constexpr double START_MONEY = 12000;
constexpr double START_RESEARCH_POINTS = 3;
constexpr int START_TRANSPORTER = 1;
constexpr int START_GOOD = 4;
constexpr int START_LICENCES = 5;
// Named twice in create, once for the inventory and once for the gift message, which have to speak
// of the same item.
constexpr int WELCOME_PLUGIN = 101;
constexpr std::size_t AVATAR_SLOTS = 5;
constexpr int HOURS_ON_CARD = 2;

Value ownRecord(Realm& realm, Player& player, const Params&) {
    return record(realm, player);
}

Value cards(Realm& realm, Player&, const Params& params) {
    Value list = Value::array();
    for (const int id : params.numbers("ids")) {
        // Ids that no player has are left out, so the answer can be shorter than the request.
        if (realm.players.contains(id)) {
            const Player& other = realm.player(id);
            // onlineTime is 0 for a player who is connected now; for others it is the time from
            // now back to when they were last seen, and so not above 0.
            list.push({{"id", id},
                       {"name", other.name},
                       {"guildId", other.guildId},
                       {"isMale", other.isMale},
                       {"avatar", other.avatar},
                       {"bestRank", other.bestRank},
                       {"profits", other.earnings.lastHours(realm.now, HOURS_ON_CARD)},
                       {"onlineTime", realm.channel.isOnline(id) ? 0 : realm.wholeFromNow(other.lastSeenAt)}});
        }
    }
    return list;
}

Value details(Realm& realm, Player&, const Params& params) {
    const Player& other = realm.player(params.number("id"));
    // The transporter field is the size of the fleet, not a record of one.
    return {{"id", other.id},
            {"name", other.name},
            {"homeColony", other.homeColony},
            {"guildId", other.guildId},
            {"guildRank", other.guildRank},
            {"equipped", inventory::slotRecords(other.equipped)},
            {"points", other.amount(Resource::POINTS)},
            {"rank", rankings::rankOf(realm, other)},
            {"transporter", realm.fleetOf(other).size()}};
}

Value idByName(Realm& realm, Player&, const Params& params) {
    const Player* other = findByName(realm, params.text("name"));
    // The search gives null for an unknown name, so this has to stand before the id is read.
    require(other, Error::ENTITY_NOT_FOUND, "there is no such player");
    return other->id;
}

Value profits(Realm& realm, Player& player, const Params&) {
    return {{"profits", player.earnings.lastHours(realm.now, Earnings::HOURS_KEPT)}};
}

Value saveAvatar(Realm&, Player& player, const Params& params) {
    Value slots = Value::array();
    for (const Params& slot : params.records("data")) {
        // Each slot is built anew from its id and colours, so that other fields of the request are
        // not stored.
        slots.push({{"id", slot.number("id")}, {"colors", Value::arrayOf(slot.numbers("colors"))}});
    }
    // Checked before the player is touched: a refused avatar leaves the old one and isMale as they
    // were.
    require(slots.size() <= AVATAR_SLOTS, Error::WRONG_PARAMS, "the avatar has too many slots");
    player.avatar = slots;
    player.isMale = params["isMale"].truthy();
    return true;
}

Value saveSettings(Realm&, Player& player, const Params& params) {
    require(params["settings"].isObject(), Error::WRONG_PARAMS, "settings has to be an object");
    // Kept as it came, without a look inside, and handed back in record.
    player.clientSettings = params["settings"];
    return true;
}

void requireColony(Realm& realm, int id) {
    // The id is looked up as a location first, and the map's site is then read by the id of what
    // was found.
    require(realm.map.site(realm.location(id).id).isColony(), Error::WRONG_PARAMS, "that is no colony");
}

Value moveHome(Realm& realm, Player& player, const Params& params) {
    const int colonyId = params.number("colonyId");
    requireColony(realm, colonyId);
    // Keeps the rule that create begins with: the home colony is part of the player's network. The
    // move changes nothing else, neither the network nor the transporters.
    require(player.network.contains(colonyId), Error::NO_CONNECTION, "the colony is not connected");
    player.homeColony = colonyId;
    return true;
}

Value takeClientLog(Realm&, const Params& params, std::string_view) {
    // Nothing is stored in the realm; the report goes to the server's log only.
    logInfo("Client report of type {}: {}", params.number("logType"), params["data"].toJson());
    return true;
}

/// What settlers wear until they choose for themselves. A client left to itself would roll any colours at all.
Value standardIssue(int playerId) {
    constexpr int SKINS = 5;
    constexpr int UNTINTED = 0xFFFFFF;
    constexpr int HULL = 0xE4E0D6;
    constexpr int LIGHTS = 0xDFC463;
    constexpr std::array SUITS{0x4A86A8, 0xC0784C, 0x5E9470, 0x7C74A8, 0xB05C54, 0x4C9894, 0x66748A};
    constexpr int MODELS = 5;
    constexpr int NONE = 0;
    const auto part = [](int id, int first, int second, int third) {
        return Value{{"id", id}, {"colors", Value::array({first, second, third})}};
    };
    // The look follows from the id alone, so the same id gives the same look, and seven ids in a
    // row wear seven different suits.
    const int suit = SUITS[playerId % SUITS.size()];
    // The divisors differ so that the parts change at different paces from one id to the next. Id
    // 23 gets skin 1 (23 / 2 = 11, 11 % 5), the third suit (23 % 7 = 2), model 4 in the middle (1
    // + 23 % 5) and model 0 at the end (23 / 4 = 5, 5 % 5). The middle part is 1 to 5 and so never
    // NONE. The five parts fill AVATAR_SLOTS exactly.
    return Value::array({part(playerId / 2 % SKINS, UNTINTED, UNTINTED, UNTINTED), part(NONE, HULL, suit, LIGHTS),
                         part(1 + playerId % MODELS, HULL, suit, LIGHTS), part(NONE, HULL, suit, LIGHTS),
                         part(playerId / 4 % MODELS, suit, HULL, LIGHTS)});
}

} // namespace

Player& create(Realm& realm, int colonyId) {
    // Comes first, so that a wrong colony leaves no half-made player in the realm.
    requireColony(realm, colonyId);
    const int id = realm.newId();
    // This makes the entry in the realm. It has to exist before the calls below, since send, for
    // one, looks the player up by id.
    Player& player = realm.players[id];
    player.id = id;
    player.name = defaultName(id);
    player.avatar = standardIssue(id);
    player.joinedAt = player.lastSeenAt = realm.now;
    player.homeColony = colonyId;
    // The home is connected from the start, and takes up one place of the limit that applies to
    // buying locations.
    player.network = {colonyId};
    player.resources = {{Resource::MONEY, START_MONEY},
                        {Resource::PREMIUM, realm.tables.setting("misc", "tritiumStart")},
                        {Resource::RESEARCH, START_RESEARCH_POINTS}};
    // Enough for five units of this one good.
    player.licences[START_GOOD] = START_LICENCES;
    habitat::found(realm, player);
    research::scheduleNextPoint(realm, player, realm.now);
    fleet::add(realm, player, START_TRANSPORTER, colonyId);
    inventory::add(realm, player, WELCOME_PLUGIN);
    // The message carries the item's id as its variable. It is also sent for a neighbour, as
    // isNeighbour is still unset here; addNeighbour clears it away afterwards.
    newsfeed::send(realm, id, {.kind = News::GIFT, .vars = Value::array({WELCOME_PLUGIN})});
    return player;
}

std::string defaultName(int id) {
    // Id 17 becomes Settler17; different ids give different names.
    return fmt::format("Settler{}", id);
}

Player* findByName(Realm& realm, std::string_view name) {
    for (auto& [id, player] : realm.players) {
        // Both sides are lowered before they are compared. Should several players match, the first
        // in the realm's order is taken. The pointer leads into realm.players, so changes made
        // through it are changes to the player.
        if (toLowerCase(player.name) == toLowerCase(name)) {
            return &player;
        }
    }
    return nullptr;
}

Value record(Realm& realm, Player& player) {
    // plusAccount is the time left and is held at 0 once the end has passed, since the difference
    // would turn negative.
    return {{"id", player.id},
            {"name", player.name},
            {"noobProtectionFactor", bonuses::newcomerFactor(realm, player)},
            {"homeColony", player.homeColony},
            {"guildId", player.guildId},
            {"guildRank", player.guildRank},
            {"attributes", bonuses::attributeRecords(realm, player)},
            {"attMods", bonuses::modifierRecords(realm, player)},
            {"priceMods", bonuses::priceRecords(realm, player)},
            {"equipped", inventory::slotRecords(player.equipped)},
            {"inventory", inventory::slotRecords(player.inventory)},
            {"resources", wallet::record(player)},
            {"buildings", habitat::records(realm, player)},
            {"containers", licences::records(realm, player)},
            {"locations", Value::arrayOf(player.network)},
            {"plusAccount", std::max(0, realm.wholeFromNow(player.plusEnd))},
            {"clientSettings", player.clientSettings}};
}

void pushRecord(Realm& realm, Player& player) {
    // The record draws on many modules, so it is not built for a player who is not there to get
    // it.
    if (realm.channel.isOnline(player.id)) {
        realm.channel.push(player.id, Event::PLAYER_UPDATE, record(realm, player));
    }
}

void addRoutes(Routes& routes) {
    routes.add("player", ownRecord);
    routes.add("player/short", cards);
    routes.add("player/details", details);
    routes.add("player/byname", idByName);
    routes.add("player/profits", profits);
    routes.add("player/avatar", saveAvatar);
    routes.add("player/clientsettings", saveSettings);
    routes.add("player/home", moveHome);
    // Open, because its handler takes no player.
    routes.addOpen(Service::Game, "clientlog/log", takeClientLog);
}

} // namespace quellan::standin::players
