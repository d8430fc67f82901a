#include "system/network/RequestKind.h"

#include <algorithm>
#include <iterator>

namespace quellan {
namespace {

using C = Copies;

enum Effect { READS, SETS, ACT };

struct Row {
    std::string_view path;
    Effect effect;
    unsigned copies;
    unsigned untold = 0;
};

constexpr Row ROWS[] = {
    {"building/create", ACT, C::HABITAT},
    {"building/destroy", ACT, C::HABITAT},
    {"building/player", READS, C::HABITAT},
    {"building/production/change", SETS, C::HABITAT},
    {"building/production/collect", ACT, C::HABITAT},
    {"building/production/finish", ACT, C::HABITAT},
    {"building/upgrade", ACT, C::HABITAT},
    {"building/upgrade/cancel", ACT, C::HABITAT},
    {"building/upgrade/quicken", ACT, C::HABITAT},
    {"clientlog/log", ACT, 0},
    {"config/data", READS, C::ROUND},
    {"config/state", READS, C::ROUND},
    {"friends/confirm", ACT, C::FRIENDS},
    {"friends/list", READS, C::FRIENDS},
    {"friends/reflink", READS, C::FRIENDS},
    {"friends/request", ACT, C::FRIENDS},
    {"friends/unfriend", ACT, C::FRIENDS},
    {"guild/apply", ACT, C::GUILD},
    {"guild/confirm", ACT, C::GUILD, C::GUILD},
    {"guild/create", ACT, C::GUILD},
    {"guild/demote", ACT, C::GUILD},
    {"guild/donate", ACT, C::GUILD},
    {"guild/edit", SETS, C::GUILD},
    {"guild/find", READS, C::GUILD},
    {"guild/infos", READS, C::GUILD},
    {"guild/invite", ACT, C::GUILD},
    {"guild/invite/accept", ACT, C::GUILD},
    {"guild/leave", ACT, C::GUILD},
    {"guild/promote", ACT, C::GUILD},
    {"location", READS, C::LOCATIONS},
    {"location/build", ACT, C::LOCATIONS},
    {"location/invest", ACT, C::LOCATIONS},
    {"location/investments", READS, C::LOCATIONS},
    {"location/players", READS, C::LOCATIONS},
    {"location/short", READS, C::LOCATIONS},
    {"location/transports", READS, C::LOCATIONS},
    {"lottery/freeticket", ACT, 0},
    {"lottery/play", ACT, C::PLAYER | C::STOCK | C::FLEET, C::PLAYER | C::FLEET},
    {"lottery/prizes", READS, 0},
    {"message/player", READS, C::NEWS},
    {"message/write", ACT, 0},
    {"player", READS, C::RECORD},
    {"player/avatar", SETS, C::PLAYER},
    {"player/buy/container", ACT, C::LICENCES},
    {"player/buy/location", ACT, C::PLAYER},
    {"player/buy/transporter", ACT, C::FLEET},
    {"player/byname", READS, C::PLAYER},
    {"player/clientsettings", SETS, C::PLAYER},
    {"player/containers", READS, C::LICENCES},
    {"player/details", READS, C::PLAYER | C::GUILD},
    {"player/home", SETS, C::PLAYER},
    {"player/item/destroy", ACT, C::PLUGINS},
    {"player/item/equip", ACT, C::RECORD | C::FLEET, C::PLUGINS | C::FLEET},
    {"player/item/unequip", ACT, C::RECORD | C::FLEET, C::PLUGINS | C::FLEET},
    {"player/profits", READS, C::PLAYER},
    {"player/research", ACT, C::RESEARCH},
    {"player/sell/container", ACT, C::LICENCES},
    {"player/sell/transporter", ACT, C::FLEET | C::STOCK, C::STOCK},
    {"player/short", READS, C::PLAYER},
    {"player/techs", READS, C::RESEARCH},
    {"player/techsById", READS, C::RESEARCH},
    {"player/tutorial", READS, C::TUTORIALS},
    {"player/tutorial/mark", ACT, C::TUTORIALS},
    {"route/send", SETS, C::FLEET | C::LICENCES, C::LICENCES},
    {"scores/colonies", READS, 0},
    {"scores/guilds", READS, 0},
    {"scores/list", READS, 0},
    {"servers", READS, 0},
    {"shop/buy", ACT, C::PLAYER | C::STOCK, C::PLAYER},
    {"shop/items", READS, C::PLAYER | C::STOCK},
    {"support/request", ACT, 0},
    {"transporter/boost", ACT, C::FLEET},
    {"transporter/details", READS, C::FLEET},
    {"transporter/info", READS, C::FLEET},
    {"transporter/item", ACT, C::FLEET | C::STOCK, C::STOCK},
    {"transporter/item/unequip", ACT, C::FLEET | C::STOCK, C::STOCK},
    {"transporter/player/details", READS, C::FLEET},
    {"transporter/player/info", READS, C::FLEET},
    {"transporter/rename", SETS, C::FLEET},
    {"transporter/repair", ACT, C::FLEET},
    {"user/check", READS, 0},
    {"user/create", ACT, 0},
    {"user/facebook/login", READS, 0},
    {"user/facebook/register", SETS, 0},
    {"user/gamecenter/login", READS, 0},
    {"user/gamecenter/register", SETS, 0},
    {"user/login", READS, 0},
    {"user/register", SETS, 0},
    {"user/start/anon", ACT, 0},
    {"user/start/user", SETS, 0},
    {"user/verify/token", READS, 0},
};

} // namespace

RequestKind RequestKind::of(std::string_view path) {
    const Row* row = std::ranges::find(ROWS, path, &Row::path);
    return row == std::end(ROWS) ? RequestKind{.untold = C::ALL}
                                 : RequestKind{row->effect == READS, row->effect == SETS, row->copies, row->untold};
}

} // namespace quellan
