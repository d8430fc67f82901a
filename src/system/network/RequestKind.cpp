#include "system/network/RequestKind.h"

#include <algorithm>

namespace quellan {
namespace {

struct Row {
    std::string_view path;
    RequestKind kind;
};

using C = Copies;
using enum RequestKind::Effect;

/// What a whole player record tells.
constexpr unsigned RECORD = C::PLAYER | C::STOCK | C::HABITAT | C::GUILD;

/// Sorted by path.
constexpr Row TABLE[] = {
    {"building/create", {Acts, C::HABITAT}},
    {"building/destroy", {Acts, C::HABITAT}},
    {"building/player", {Reads, C::HABITAT}},
    {"building/production/change", {Sets, C::HABITAT}},
    {"building/production/collect", {Acts, C::HABITAT}},
    {"building/production/finish", {Acts, C::HABITAT}},
    {"building/upgrade", {Acts, C::HABITAT}},
    {"building/upgrade/cancel", {Acts, C::HABITAT}},
    {"building/upgrade/quicken", {Acts, C::HABITAT}},
    {"clientlog/log", {Acts, 0}},
    {"config/data", {Reads, 0}},
    {"config/state", {Reads, C::ROUND}},
    {"friends/confirm", {Acts, C::FRIENDS}},
    {"friends/list", {Reads, C::FRIENDS}},
    {"friends/reflink", {Reads, 0}},
    {"friends/request", {Acts, C::FRIENDS}},
    {"friends/unfriend", {Acts, C::FRIENDS}},
    {"guild/apply", {Acts, C::GUILD}},
    {"guild/confirm", {Acts, C::GUILD, C::GUILD}},
    {"guild/create", {Acts, C::GUILD | C::PLAYER}},
    {"guild/demote", {Acts, C::GUILD | C::PLAYER}},
    {"guild/donate", {Acts, C::GUILD}},
    {"guild/edit", {Sets, C::GUILD}},
    {"guild/find", {Reads, C::GUILD}},
    {"guild/infos", {Reads, C::GUILD}},
    {"guild/invite", {Acts, C::GUILD}},
    {"guild/invite/accept", {Acts, C::GUILD | C::PLAYER}},
    {"guild/leave", {Acts, C::GUILD | C::PLAYER}},
    {"guild/promote", {Acts, C::GUILD | C::PLAYER}},
    {"location", {Reads, C::LOCATIONS}},
    {"location/build", {Acts, C::LOCATIONS}},
    {"location/invest", {Acts, C::LOCATIONS}},
    {"location/investments", {Reads, C::LOCATIONS}},
    {"location/players", {Reads, 0}},
    {"location/short", {Reads, C::LOCATIONS}},
    {"location/transports", {Reads, 0}},
    {"lottery/freeticket", {Acts, 0}},
    {"lottery/play", {Acts, C::PLAYER | C::STOCK | C::FLEET, C::PLAYER | C::FLEET}},
    {"lottery/prizes", {Reads, 0}},
    {"message/player", {Reads, C::NEWS}},
    {"message/write", {Acts, 0}},
    {"player", {Reads, RECORD}},
    {"player/avatar", {Sets, C::PLAYER}},
    {"player/buy/container", {Acts, C::LICENCES}},
    {"player/buy/location", {Acts, C::PLAYER}},
    {"player/buy/transporter", {Acts, C::FLEET}},
    {"player/byname", {Reads, 0}},
    {"player/clientsettings", {Sets, C::PLAYER}},
    {"player/containers", {Reads, C::LICENCES}},
    {"player/details", {Reads, C::PLAYER | C::GUILD}},
    {"player/home", {Sets, C::PLAYER}},
    {"player/item/destroy", {Acts, C::PLUGINS}},
    {"player/item/equip", {Acts, RECORD | C::FLEET, C::PLUGINS | C::FLEET}},
    {"player/item/unequip", {Acts, RECORD | C::FLEET, C::PLUGINS | C::FLEET}},
    {"player/profits", {Reads, 0}},
    {"player/research", {Acts, C::RESEARCH}},
    {"player/sell/container", {Acts, C::LICENCES}},
    {"player/sell/transporter", {Acts, C::FLEET | C::STOCK, C::STOCK}},
    {"player/short", {Reads, 0}},
    {"player/techs", {Reads, C::RESEARCH}},
    {"player/techsById", {Reads, C::RESEARCH}},
    {"player/tutorial", {Reads, C::TUTORIALS}},
    {"player/tutorial/mark", {Acts, C::TUTORIALS}},
    {"route/send", {Sets, C::FLEET | C::LICENCES, C::LICENCES}},
    {"scores/colonies", {Reads, 0}},
    {"scores/guilds", {Reads, 0}},
    {"scores/list", {Reads, 0}},
    {"servers", {Reads, 0}},
    {"shop/buy", {Acts, C::PLAYER | C::STOCK, C::PLAYER}},
    {"shop/items", {Reads, C::PLAYER}},
    {"support/request", {Acts, 0}},
    {"transporter/boost", {Acts, C::FLEET}},
    {"transporter/details", {Reads, C::FLEET}},
    {"transporter/info", {Reads, C::FLEET}},
    {"transporter/item", {Acts, C::FLEET | C::STOCK, C::STOCK}},
    {"transporter/item/unequip", {Acts, C::FLEET | C::STOCK, C::STOCK}},
    {"transporter/player/details", {Reads, C::FLEET}},
    {"transporter/player/info", {Reads, C::FLEET}},
    {"transporter/rename", {Sets, C::FLEET}},
    {"transporter/repair", {Acts, C::FLEET}},
    {"user/check", {Reads, 0}},
    {"user/create", {Acts, 0}},
    {"user/facebook/login", {Reads, 0}},
    {"user/facebook/register", {Sets, 0}},
    {"user/gamecenter/login", {Reads, 0}},
    {"user/gamecenter/register", {Sets, 0}},
    {"user/login", {Reads, 0}},
    {"user/register", {Sets, 0}},
    {"user/start/anon", {Acts, 0}},
    {"user/start/user", {Sets, 0}},
    {"user/verify/token", {Reads, 0}},
};
static_assert(std::ranges::is_sorted(TABLE, {}, &Row::path));

} // namespace

RequestKind RequestKind::of(std::string_view path) {
    const auto* row = std::ranges::lower_bound(TABLE, path, {}, &Row::path);
    return row != std::end(TABLE) && row->path == path ? row->kind : RequestKind();
}

} // namespace quellan
