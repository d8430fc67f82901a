/*
 * Collects the handlers of all features in one table and sends each request to its own. The key is
 * the service together with the path, so the same path may exist on both servers. `answer` runs an
 * open handler at once, but turns the token into a player before it runs a player's handler.
 */
#include "standin/game/Routes.h"

#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "standin/game/Accounts.h"
#include "standin/game/Configuration.h"
#include "standin/game/Fleet.h"
#include "standin/game/Friends.h"
#include "standin/game/Guilds.h"
#include "standin/game/Habitat.h"
#include "standin/game/Inventory.h"
#include "standin/game/Investments.h"
#include "standin/game/Licences.h"
#include "standin/game/Locations.h"
#include "standin/game/Lottery.h"
#include "standin/game/Newsfeed.h"
#include "standin/game/Players.h"
#include "standin/game/Rankings.h"
#include "standin/game/Research.h"
#include "standin/game/Round.h"
#include "standin/game/Sessions.h"
#include "standin/game/Shop.h"
#include "standin/game/Tutorials.h"

namespace quellan::standin {

// A feature's paths are known only if its `addRoutes` is in this list. Adding the same service and
// path twice keeps the later handler.
Routes::Routes() {
    for (const auto addRoutes :
         {accounts::addRoutes, configuration::addRoutes, fleet::addRoutes, friends::addRoutes, guilds::addRoutes,
          habitat::addRoutes, inventory::addRoutes, investments::addRoutes, licences::addRoutes, locations::addRoutes,
          lottery::addRoutes, newsfeed::addRoutes, players::addRoutes, rankings::addRoutes, research::addRoutes,
          round::addRoutes, sessions::addRoutes, shop::addRoutes, tutorials::addRoutes}) {
        addRoutes(*this);
    }
}

void Routes::add(std::string path, PlayerHandler handler) {
    mHandlers[{Service::Game, std::move(path)}] = handler;
}

void Routes::addOpen(Service service, std::string path, OpenHandler handler) {
    mHandlers[{service, std::move(path)}] = handler;
}

std::vector<std::pair<Service, std::string>> Routes::paths() const {
    std::vector<std::pair<Service, std::string>> paths;
    paths.reserve(mHandlers.size());
    for (const auto& [path, handler] : mHandlers) {
        paths.push_back(path);
    }
    return paths;
}

Value Routes::answer(Realm& realm, Service service, const std::string& path, std::string_view token,
                     const Value& body) const {
    const auto found = mHandlers.find({service, path});
    require(found != mHandlers.end(), Error::SERVICE_NOT_FOUND, "there is no such path");
    if (const OpenHandler* handler = std::get_if<OpenHandler>(&found->second)) {
        return (*handler)(realm, Params(body), token);
    }
    // The pointer is used again after the handler, which therefore must not remove the player from
    // the realm.
    Player* player = sessions::findPlayer(realm, token);
    require(player, Error::UNAUTHORIZED, "the token is not valid");
    Value data = std::get<PlayerHandler>(found->second)(realm, *player, Params(body));
    // Set only after the handler has returned: a refused request does not count as a visit, and
    // the handler itself still sees the time of the previous one.
    player->lastSeenAt = realm.now;
    return data;
}

} // namespace quellan::standin
