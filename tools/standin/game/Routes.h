#pragma once

#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "standin/game/Realm.h"
#include "standin/wire/Params.h"

namespace quellan::standin {

/// Which function answers which path. It gives the answer's data, or throws a `Refusal`.
class Routes {
public:
    /// For a path that only a player may ask of the game server.
    using PlayerHandler = Value (*)(Realm&, Player&, const Params&);
    /// For a path that anyone may ask; `token` is the request's, unchecked.
    using OpenHandler = Value (*)(Realm&, const Params&, std::string_view token);

    /// Knows every path of every feature.
    Routes();

    void add(std::string path, PlayerHandler handler);
    void addOpen(Service service, std::string path, OpenHandler handler);

    std::vector<std::pair<Service, std::string>> paths() const;
    Value answer(Realm& realm, Service service, const std::string& path, std::string_view token,
                 const Value& body) const;

private:
    std::map<std::pair<Service, std::string>, std::variant<PlayerHandler, OpenHandler>> mHandlers;
};

} // namespace quellan::standin
