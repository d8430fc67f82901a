#pragma once

#include <string_view>

namespace quellan {

/// What the client keeps copies of. Sets of them are sums.
struct Copies {
    /// The player's record, but for what has a name of its own here, and for the balances, which events tell.
    static constexpr unsigned PLAYER = 1 << 0;
    static constexpr unsigned LICENCES = 1 << 1;
    static constexpr unsigned PLUGINS = 1 << 2;
    /// What is bought and moved by number and place.
    static constexpr unsigned STOCK = LICENCES | PLUGINS;
    static constexpr unsigned FLEET = 1 << 3;
    static constexpr unsigned LOCATIONS = 1 << 4;
    static constexpr unsigned HABITAT = 1 << 5;
    static constexpr unsigned RESEARCH = 1 << 6;
    static constexpr unsigned GUILD = 1 << 7;
    static constexpr unsigned FRIENDS = 1 << 8;
    static constexpr unsigned TUTORIALS = 1 << 9;
    static constexpr unsigned NEWS = 1 << 10;
    static constexpr unsigned ROUND = 1 << 11;
    static constexpr unsigned ALL = (1 << 12) - 1;
    /// What a whole player record tells.
    static constexpr unsigned RECORD = PLAYER | STOCK | HABITAT | GUILD;
};

/// What a request does on the server, which decides what becomes of a late or lost answer (docs/networking.md).
struct RequestKind {
    /// By the path after "/api/".
    static RequestKind of(std::string_view path);

    /// It only asks.
    bool reads = false;
    /// It gives something the value that it holds, so a second time changes nothing. All else is an act.
    bool sets = false;
    /// What a question is about, and what anything else changes or tells in its answer.
    unsigned copies = Copies::ALL;
    /// What it changes without telling, so that it is fetched anew.
    unsigned untold = 0;
};

} // namespace quellan
