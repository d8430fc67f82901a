/*
 * Looks entities up by id in the state's maps and draws the rules' random numbers. The pointers
 * and references it gives point into those maps, so they last until the entry is erased.
 */
#include "standin/game/Realm.h"

#include <cstdint>
#include <map>
#include <vector>

namespace quellan::standin {
namespace {

template <class T>
T& find(std::map<int, T>& entities, int id, const char* complaint) {
    const auto found = entities.find(id);
    require(found != entities.end(), Error::ENTITY_NOT_FOUND, complaint);
    return found->second;
}

} // namespace

Player& Realm::player(int id) {
    return find(players, id, "there is no such player");
}

Transporter& Realm::transporter(int id) {
    return find(transporters, id, "there is no such transporter");
}

Location& Realm::location(int id) {
    return find(locations, id, "there is no such location");
}

Guild& Realm::guild(int id) {
    return find(guilds, id, "there is no such guild");
}

std::vector<Transporter*> Realm::fleetOf(const Player& owner) {
    std::vector<Transporter*> fleet;
    for (auto& [id, candidate] : transporters) {
        if (candidate.playerId == owner.id) {
            fleet.push_back(&candidate);
        }
    }
    return fleet;
}

// Guild id 0 stands for no guild: it gives an empty list, not all the players without one.
std::vector<Player*> Realm::membersOf(int guildId) {
    std::vector<Player*> members;
    for (auto& [id, candidate] : players) {
        if (guildId != 0 && candidate.guildId == guildId) {
            members.push_back(&candidate);
        }
    }
    return members;
}

// Scales the state to the limit by multiplying and dropping the low 32 bits: a state of
// 2147483648, half the range, gives 5 for a limit of 10.
int Realm::random(int limit) {
    // A linear congruential generator, of which only the good, high bits are used.
    randomState = randomState * 1664525 + 1013904223;
    return static_cast<int>(static_cast<std::uint64_t>(randomState) * limit >> 32);
}

} // namespace quellan::standin
