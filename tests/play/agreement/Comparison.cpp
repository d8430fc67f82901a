#include "play/agreement/Comparison.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "game/chat/ChatManager.h"
#include "game/data/TransporterView.h"
#include "game/guild/GuildManager.h"
#include "game/habitat/HabitatManager.h"
#include "game/manager/ContainerManager.h"
#include "game/manager/FriendManager.h"
#include "game/manager/StateManager.h"
#include "game/manager/TransporterManager.h"
#include "game/newsfeed/NewsFeedManager.h"
#include "game/plugins/InventoryManager.h"
#include "game/profile/ProfileManager.h"
#include "game/research/ResearchManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/world/data/TrackManager.h"
#include "game/world/entities/Transporter.h"
#include "standin/game/Realm.h"

namespace quellan::test {
namespace {

/// Both sides count down by themselves, and round.
constexpr double SECONDS_OFF = 2;

/// Pairs what the client shows with what the server has, and keeps the pairs that differ.
class Audit {
public:
    // The player's record is fetched once here, so the sections that use it all compare against
    // the same moment. The link is kept by reference and must outlive the audit.
    explicit Audit(StandinLink& server) : mServer(server), mPlayer(server.callAs(server.playerId(), "player")) {}

    // Hands its list over by moving it, so an audit is good for one call.
    std::vector<std::string> differences() {
        comparePlayer();
        compareFleet();
        compareBuildings();
        compareResearch();
        compareGuild();
        compareFriendsAndTutorials();
        compareRoundAndNews();
        compareChats();
        return std::move(mDifferences);
    }

private:
    Value ask(const std::string& path, const Value& params = Value::object()) {
        return mServer.callAs(mServer.playerId(), path, params);
    }

    // Takes anything that converts to a Value, and writes both sides as JSON so that whole lists
    // can be read in the message.
    void compare(const std::string& what, const Value& shown, const Value& held) {
        if (!(shown == held)) {
            mDifferences.push_back(
                fmt::format("{}: the client has {}, the server {}", what, shown.toJson(), held.toJson()));
        }
    }

    void compareSeconds(const std::string& what, double shown, double held) {
        // Times that have run out count as 0: -5 against 1 is only 1 apart and passes, while 10
        // against 13 is 3 apart and is reported.
        if (std::abs(std::max(0.0, shown) - std::max(0.0, held)) > SECONDS_OFF) {
            compare(what, shown, held);
        }
    }

    /// Of something that recurs: once it is due, the client asks when it needs to know.
    void compareNextTime(const std::string& what, double shown, double held) {
        // A time of 2 or less counts as due. The server may already be counting towards the next
        // one, so nothing is compared then.
        if (shown > SECONDS_OFF) {
            compareSeconds(what, shown, held);
        }
    }

    void comparePlayer() {
        const ProfileManager& profile = ProfileManager::instance();
        // The server's entries lead, and the client is asked about each of them.
        for (const Value& entry : mPlayer["resources"].items()) {
            const PlayerResourceType type{entry["id"].toInt()};
            compare(fmt::format("resource {}", enumName(type)), profile.getResource(type), entry["value"]);
        }
        compare("home colony", profile.homeColonyId(), mPlayer["homeColony"]);
        compare("player's plugins", Value::arrayOf(profile.slots()), itemsIn(mPlayer["equipped"]));
        compareSeconds("plus account", profile.plusAccoutDuration(), mPlayer["plusAccount"].toNumber());

        const Value inventory = itemsIn(mPlayer["inventory"]);
        // Checks the client's lookups against a plain search. For slots 5, 0, 5 item 5 must be
        // found first in slot 0 and counted twice. Item 0 must be found in slot 1 but is not
        // counted.
        for (int slot = 0; slot < static_cast<int>(inventory.size()); ++slot) {
            const int item = inventory[slot].toInt();
            const std::vector<int> slots = slotsWith(inventory, item);
            compare(fmt::format("first slot with item {}", item), InventoryManager::instance().findSlot(item),
                    slots.front());
            if (item != 0) {
                compare(fmt::format("number of item {}", item), InventoryManager::instance().getItemAmount(item),
                        slots.size());
            }
        }
        for (const Value& entry : mPlayer["containers"].items()) {
            const GoodType good{entry["goodType"].toInt()};
            const ContainerManager& licences = ContainerManager::instance();
            // Both numbers go into one comparison, so a difference in either shows the two
            // together.
            compare(fmt::format("free and used licences for {}", enumName(good)),
                    Value::array({licences.getFreeContainer(good), licences.getUsedContainer(good)}),
                    Value::array({entry["free"], entry["used"]}));
        }
        const TrackManager& tracks = TrackManager::instance();
        // Only which locations are connected matters, not the order in which each side lists them.
        compare("connections", sorted(tracks.getUserLocations()), sorted(mPlayer["locations"].toInts()));
    }

    // Compares in both directions: first every transporter of the server against the client's
    // view, then the client's for any that the server does not have. The missing side is reported
    // as an empty Value.
    void compareFleet() {
        TransporterView& fleet = *TransporterManager::instance().view();
        std::set<int> held;
        const Value records = ask("transporter/player/info", {{"playerId", mServer.playerId()}});
        for (const Value& record : records.items()) {
            held.insert(record["id"].toInt());
            if (const Transporter* shown = fleet.getTransporter(record["id"].toInt())) {
                compareTransporter(*shown, record);
            } else {
                compare("fleet", Value(), record);
            }
        }
        for (const Transporter* shown : fleet.transporters()) {
            if (!held.contains(shown->id())) {
                compare(fmt::format("transporter {}", shown->id()), shown->name(), Value());
            }
        }
    }

    void compareTransporter(const Transporter& shown, const Value& held) {
        const std::string name = fmt::format("transporter {}'s ", shown.id());
        const std::string customName = held["name"].toText();
        // Without a custom name the client still has a name to show, which the server's record
        // does not hold, so it counts as empty here.
        compare(name + "name", shown.hasCustomName() ? shown.name() : "", customName);
        compare(name + "type", shown.type(), held["typeId"]);
        compare(name + "boost", shown.boost(), held["boost"]);
        // The client's figure is a hundred times the server's, so 0.985 there and 0.00985 here
        // both become 985. Rounding removes what floating point adds.
        compare(name + "condition", std::round(shown.condition() * 1000),
                std::round(held["state"].toNumber() * 100'000));
        // Compared in whole numbers, as are the prices of buildings below.
        compare(name + "repair costs", toInt(shown.repairCosts()), held["repair"].toInt());
        compare(name + "plugin", shown.slots().front(), held["inventory"]["slots"][0]["item"]);
        compare(name + "place", Value::array({shown.origin(), shown.destination()}),
                Value::array({held["from"], held["to"]}));

        // The server's stops pass through the client's own reader, and both routes through the
        // same writer, so they differ only if the routes do.
        const std::vector<ScheduleEntry> stops = ScheduleEntry::readList(held["loopRoute"]["stops"]);
        compare(name + "route", ScheduleEntry::writeWorkingStops(shown.stops()),
                ScheduleEntry::writeWorkingStops(stops));
        // Builds the client's licences in the shape of the server's goods, with a type and a
        // number in each entry.
        Value licences = Value::array();
        for (const auto& [good, number] : shown.usedContainers()) {
            licences.push({{"goodType", good}, {"number", number}});
        }
        compare(name + "licences", licences, held["goods"]);
    }

    void compareBuildings() {
        const HabitatView& habitat = HabitatManager::instance().ownView();
        for (const Value& record : mPlayer["buildings"].items()) {
            const BuildingType type{record["confType"].toInt()};
            const std::string name = fmt::format("{}'s ", enumName(type));
            const HabitatBuilding* shown = habitat.getBuilding(type);
            // Without a building on the client there is nothing to read the other figures from, so
            // the whole record is reported once.
            if (!shown) {
                compare(name + "record", Value(), record);
                continue;
            }
            compare(name + "level", shown->level(), record["level"]);
            compare(name + "price", shown->price(), record["price"].toInt());
            compareSeconds(name + "construction", shown->remainingContructionTime(), record["upTime"].toNumber());
            // A building that neither stands nor is being built has no site worth comparing.
            if (shown->level() > 0 || shown->underConstruction()) {
                compare(name + "site", shown->hotspotId(), record["hotspot"]);
            }
            // Only records that carry productions have an interval and a running time to compare.
            if (record["productions"].isSet()) {
                compare(name + "interval", shown->productionIntervall(), record["productions"]["current"]["time"]);
                compareSeconds(name + "production", shown->remainingProductionTime(), record["prodTime"].toNumber());
            }
        }
    }

    void compareResearch() {
        const ResearchView& shown = *ResearchManager::instance().ownView();
        const Value held = ask("player/techs");
        compare("last tech", shown.lastTechId(), held["lastTechId"]);
        // Research points come again and again, so a time that is already due is left out.
        compareNextTime("next research point", shown.nextRP(), held["nextRP"].toNumber());
        for (const Value& entry : held["techs"].items()) {
            const int id = entry["techId"].toInt();
            compare(fmt::format("points in tech {}", id), shown.getTech(id)->invested(), entry["points"]);
        }
    }

    void compareGuild() {
        const GuildManager& shown = GuildManager::instance();
        // A negative id on the client means the same as the server's 0, that there is no guild: -1
        // becomes 0.
        compare("guild", std::max(0, shown.guildId()), mPlayer["guildId"]);
        // The two sides may agree that there is no guild, and then no guild can be asked for.
        if (mPlayer["guildId"].toInt() == 0) {
            return;
        }
        const Value held = ask("guild/find", {{"id", mPlayer["guildId"]}});
        compare("guild rank", static_cast<int>(shown.rank()), mPlayer["guildRank"]);
        compare("guild's name", shown.name(), held["name"]);
        compare("guild's description", shown.desc(), held["desc"]);
        compare("guild's motto", shown.motto(), held["motto"]);
        compare("guild's level", shown.level(), held["level"]);
        // Reduces a list of donors to whether this player is among them, so donations by others
        // play no part.
        const auto hasPaid = [&](const std::vector<int>& donors) {
            return std::ranges::count(donors, mServer.playerId()) > 0;
        };
        compare("own donation", hasPaid(shown.donations()), hasPaid(held["donations"].toInts()));
        // Keeps the id and rank of each member and leaves out the rest of the record. The server's
        // list goes through the client's reader first, so one function serves both sides.
        const auto ranks = [](const std::vector<GuildMember>& members) {
            Value list = Value::object();
            for (const GuildMember& member : members) {
                list.set(std::to_string(member.id), static_cast<int>(member.rank));
            }
            return list;
        };
        compare("guild's members", ranks({shown.members().begin(), shown.members().end()}),
                ranks(GuildMember::readList(held["members"])));
    }

    void compareFriendsAndTutorials() {
        // A map, so that both sides are listed by ascending id whatever order the server answers
        // in.
        std::map<int, FriendStatus> friends;
        const Value relations = ask("friends/list");
        for (const Value& entry : relations["friends"].items()) {
            friends[entry["playerId"].toInt()] = FriendStatus{entry["status"].toInt()};
        }
        const auto listed = [](const std::map<int, FriendStatus>& states) {
            Value list = Value::object();
            for (const auto& [id, status] : states) {
                // A removed friend counts like one who was never there, so it makes no difference
                // whether a side keeps the entry or drops it.
                if (status != FriendStatus::REMOVED) {
                    list.set(std::to_string(id), enumName(status));
                }
            }
            return list;
        };
        compare("friends", listed(FriendManager::instance().getFriends()), listed(friends));

        const Value counts = ask("player/tutorial");
        // Goes by the tutorials the server has counted, each of which the client must have counted
        // as often.
        for (const Value& entry : counts.items()) {
            const Tutorial id{entry["tutorial"].toInt()};
            compare(fmt::format("tutorial {}", enumName(id)), TutorialManager::instance().getTutorialCount(id),
                    entry["count"]);
        }
    }

    void compareRoundAndNews() {
        const StateManager& shown = StateManager::instance();
        const Value held = ask("config/state");
        compare("era", shown.phase(), held["era"]);
        compare("endgame and end", Value::array({shown.endgame(), shown.ended()}),
                Value::array({held["endgame"].truthy(), held["hasEnded"].truthy()}));
        compareNextTime("location tick", shown.nextLocationTick(), held["nextLocationTick"].toNumber());

        std::vector<int> shownNews;
        for (const Ref<News>& news : NewsFeedManager::instance().news()) {
            shownNews.push_back(news->id());
        }
        std::vector<int> heldNews;
        // Asks far back, 3,600,000 seconds or 1000 hours, and for up to 200 items, so that the
        // answer covers what the client has gathered.
        const Value inbox = ask("message/player", {{"seconds", 3'600'000}, {"count", 200}});
        for (const Value& news : inbox.items()) {
            heldNews.push_back(news["id"].toInt());
        }
        // Compares ids in the order each side lists them, so a missing, doubled or misplaced item
        // shows.
        compare("news", Value::arrayOf(shownNews), Value::arrayOf(heldNews));
    }

    void compareChats() {
        // The client's channels lead here. Their lines are compared by text alone, against the
        // history the realm keeps under the same name.
        for (const auto& [name, channel] : ChatManager::instance().channels()) {
            Value shown = Value::array();
            for (const Ref<ChatMessage>& message : channel->history()) {
                shown.push(message->message());
            }
            Value held = Value::array();
            for (const standin::ChatLine& line : mServer.realm().chats[name].history) {
                held.push(line.text);
            }
            compare("chat " + name, shown, held);
        }
    }

    // Uses the client's own reader, so that the server's slots take the same form as the lists the
    // managers hand out.
    static Value itemsIn(const Value& inventory) { return Value::arrayOf(InventoryManager::readSlots(inventory)); }

    // Slots come in ascending order, so the front is the first one. The list cannot be empty for
    // an item taken from the same inventory.
    static std::vector<int> slotsWith(const Value& inventory, int item) {
        std::vector<int> slots;
        for (int slot = 0; slot < static_cast<int>(inventory.size()); ++slot) {
            if (inventory[slot].toInt() == item) {
                slots.push_back(slot);
            }
        }
        return slots;
    }

    // Takes a copy, so sorting leaves the caller's list as it was.
    static Value sorted(std::vector<int> ids) {
        std::ranges::sort(ids);
        return Value::arrayOf(ids);
    }

    StandinLink& mServer;
    const Value mPlayer;
    std::vector<std::string> mDifferences;
};

} // namespace

// An empty list means that both sides agree. The client is read as it stands, so answers still
// under way may show up as differences.
std::vector<std::string> differencesFrom(StandinLink& server) {
    return Audit(server).differences();
}

} // namespace quellan::test
