#pragma once

#include <cstddef>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "standin/state/Earnings.h"
#include "standin/wire/Codes.h"

namespace quellan::standin {

/// A building of a habitat. One that is not built has level 0 and hotspot 0.
struct Building {
    int type = 0;
    int level = 0;
    int hotspot = 0;
    bool underConstruction = false;
    double constructionEnd = 0;
    /// The chosen length of a production run, from 1.
    int interval = 1;
    bool producing = false;
    double productionEnd = 0;

    QUELLAN_STORED(type, level, hotspot, underConstruction, constructionEnd, interval, producing, productionEnd)
};

struct Player {
    static constexpr std::size_t PLUGIN_SLOTS = 2;

    int id = 0;
    int accountId = 0;
    std::string name;
    /// Played by the server.
    bool isNeighbour = false;
    Value avatar = Value::array();
    bool isMale = false;
    Value clientSettings = Value::object();
    double joinedAt = 0;
    double lastSeenAt = 0;
    int bestRank = 0;

    std::map<Resource, double> resources;
    Earnings earnings;
    double plusEnd = 0;
    double nextFreeTicketAt = 0;
    /// Item ids, 0 in an empty slot.
    std::vector<int> inventory;
    std::vector<int> equipped = std::vector<int>(PLUGIN_SLOTS);
    /// How often each offer was bought, and each tutorial solved.
    std::map<int, int> purchases;
    std::map<int, int> tutorials;

    int homeColony = 0;
    /// The connected locations.
    std::set<int> network;
    /// By good, those in use included.
    std::map<int, int> licences;
    std::map<int, Building> buildings;
    /// The points put into each tech.
    std::map<int, int> techs;
    /// -1 until the first research, so that the tree opens on its middle.
    int lastTechId = -1;
    double nextResearchPointAt = 0;

    int guildId = 0;
    Rank guildRank = Rank::NONE;
    /// How many productions the player collected for other members.
    int collected = 0;
    /// `REQUESTED` stands only with the one who asked.
    std::map<int, Friendship> friends;

    double amount(Resource resource) const { return resources.contains(resource) ? resources.at(resource) : 0; }

    QUELLAN_STORED(id, accountId, name, isNeighbour, avatar, isMale, clientSettings, joinedAt, lastSeenAt, bestRank,
                   resources, earnings, plusEnd, nextFreeTicketAt, inventory, equipped, purchases, tutorials,
                   homeColony, network, licences, buildings, techs, lastTechId, nextResearchPointAt, guildId, guildRank,
                   collected, friends)
};

} // namespace quellan::standin
