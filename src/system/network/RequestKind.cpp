#include "system/network/RequestKind.h"

#include <algorithm>

namespace quellan {
namespace {

using C = Copies;

// clang-format off
constexpr std::string_view READS[] = {
    "building/player", "config/data", "config/state", "friends/list", "friends/reflink", "guild/find", "guild/infos",
    "location", "location/investments", "location/players", "location/short", "location/transports", "lottery/prizes",
    "message/player", "player", "player/byname", "player/containers", "player/details", "player/profits",
    "player/short", "player/techs", "player/techsById", "player/tutorial", "scores/colonies", "scores/guilds",
    "scores/list", "servers", "shop/items", "transporter/details", "transporter/info", "transporter/player/details",
    "transporter/player/info", "user/check", "user/facebook/login", "user/gamecenter/login", "user/login",
    "user/verify/token",
};
constexpr std::string_view SETS[] = {
    "building/production/change", "guild/edit", "player/avatar", "player/clientsettings", "player/home", "route/send",
    "transporter/rename", "user/facebook/register", "user/gamecenter/register", "user/register", "user/start/user",
};
// clang-format on

struct Subject {
    std::string_view path;
    unsigned copies;
    unsigned untold = 0;
};

/// By how the path begins. The longest beginning counts, so they are sorted.
constexpr Subject SUBJECTS[] = {
    {"building/", C::HABITAT},
    {"clientlog/", 0},
    {"config/", C::ROUND},
    {"friends/", C::FRIENDS},
    {"guild/", C::GUILD},
    {"guild/confirm", C::GUILD, C::GUILD},
    {"location", C::LOCATIONS},
    {"lottery/", 0},
    {"lottery/play", C::PLAYER | C::STOCK | C::FLEET, C::PLAYER | C::FLEET},
    {"message/", 0},
    {"message/player", C::NEWS},
    {"player", C::RECORD},
    {"player/", C::PLAYER},
    {"player/buy/container", C::LICENCES},
    {"player/buy/transporter", C::FLEET},
    {"player/containers", C::LICENCES},
    {"player/details", C::PLAYER | C::GUILD},
    {"player/item/", C::RECORD | C::FLEET, C::PLUGINS | C::FLEET},
    {"player/item/destroy", C::PLUGINS},
    {"player/research", C::RESEARCH},
    {"player/sell/container", C::LICENCES},
    {"player/sell/transporter", C::FLEET | C::STOCK, C::STOCK},
    {"player/techs", C::RESEARCH},
    {"player/tutorial", C::TUTORIALS},
    {"route/", C::FLEET | C::LICENCES, C::LICENCES},
    {"scores/", 0},
    {"servers", 0},
    {"shop/", C::PLAYER | C::STOCK, C::PLAYER},
    {"support/", 0},
    {"transporter/", C::FLEET},
    {"transporter/item", C::FLEET | C::STOCK, C::STOCK},
    {"user/", 0},
};
static_assert(std::ranges::is_sorted(SUBJECTS, {}, &Subject::path));

} // namespace

RequestKind RequestKind::of(std::string_view path) {
    RequestKind kind{.reads = std::ranges::count(READS, path) > 0, .sets = std::ranges::count(SETS, path) > 0};
    for (const Subject& subject : SUBJECTS) {
        if (path.starts_with(subject.path)) {
            kind.copies = subject.copies;
            kind.untold = subject.untold;
        }
    }
    return kind;
}

} // namespace quellan
