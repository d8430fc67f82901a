/*
 * Runs the stores, growth and pay of every location. openEra puts factories on their sites and
 * gives each colony its demand; from then on receive raises a stock and books the amount for its
 * supplier. consume turns what arrived since the last tick into experience and then settles the
 * stocks, while payScores turns the booked primary goods into points. price and supply read the
 * settled amount, so a delivery by itself moves neither of them before the next consume.
 */
#include "standin/game/Economy.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <functional>
#include <iterator>
#include <map>
#include <set>
#include <utility>
#include <vector>

#include "standin/game/Bonuses.h"
#include "standin/game/Investments.h"
#include "standin/game/Newsfeed.h"
#include "standin/game/Round.h"
#include "standin/game/Wallet.h"
#include "support/GameRules.h"

namespace quellan::standin::economy {
namespace {

/// Every colony needs it, in every era; the tutorials rely on that.
constexpr int FOOD = 4;
constexpr std::size_t PRIMARY_GOODS = 4;
constexpr std::size_t COLONY_GOODS = 12;
constexpr int COLONY_LEVELS_PER_ERA = 6;
constexpr int START_LEVEL_SPREAD = 3;
constexpr int MAX_FACTORY_LEVEL = 50;
constexpr double PRIMARY_PRICE_FACTOR = 2;
constexpr double PRICE_DROP_WHEN_FULL = 0.5;
constexpr double SHARE_USED_PER_TICK = 0.05;
constexpr int XP_PER_SUPPLIED_GOOD = 25;
constexpr double UNITS_PER_SCORE = 100;
constexpr int MAX_START_FILL_PERCENT = 70;
/// Long enough ago for investing to be open.
constexpr double AGE_OF_SETTLED_FACTORIES = 30 * DAY;

int eraOf(const Value& record) {
    return record["era"].toInt();
}

const Site& siteOf(const Realm& realm, const Location& location) {
    return realm.map.site(location.id);
}

bool isPrimary(const Location& location, int good) {
    return std::ranges::count(location.primary, good) > 0;
}

int levelStart(const Realm& realm, int level) {
    return xpToReach(level, realm.tables.setting("colony", "xpPerLevel"));
}

/// The newest kind of the current era is left for the players to build.
bool standsByItself(const Realm& realm, int kind) {
    // The next kind in the table decides: if there is none, or its era is still to come, this kind
    // is the newest. With kinds of the eras 0, 1, 1 and 2 in era 1, the third is left out. This
    // needs eras that never fall as the kinds rise.
    const auto next = realm.tables.factories().upper_bound(kind);
    const bool isNewestOfEra = next == realm.tables.factories().end() || eraOf(next->second) > realm.era;
    return !isNewestOfEra && eraOf(realm.tables.factory(kind)) <= realm.era;
}

// A stock that exists already stays as it is, so a good that is still wanted in a new era keeps
// its amount. A new one gets equal amount and settled values, or the next tick would take the
// opening fill for a delivery.
void addStock(Realm& realm, Location& location, int good) {
    if (!location.stocks.contains(good)) {
        const double fill = realm.random(MAX_START_FILL_PERCENT) / 100.0;
        const double amount = std::floor(capacity(realm, location) * fill);
        location.stocks[good] = {amount, amount};
    }
}

/// What a kind of factory makes in the current era.
std::vector<int> productsOf(const Realm& realm, int kind) {
    const Value& record = realm.tables.factory(kind);
    std::vector<int> goods = record["output"].toInts();
    // Both the factory's era and the good's own must have come, hence the larger of the two: a
    // good of era 2 from a factory of era 1 appears in era 2.
    std::erase_if(goods, [&](int good) { return std::max(eraOf(record), eraOf(realm.tables.good(good))) > realm.era; });
    return goods;
}

/// Food, and then what the colony's own factories make once built, the newest era's first.
std::vector<int> goodsOfRegion(Realm& realm, const Location& colony) {
    // The set drops goods that several factories make, and its ascending order decides between
    // goods of the same era in the stable sort below.
    std::set<int> made;
    for (const auto& [id, site] : realm.map.sites()) {
        if (site.colonyId == colony.id && !site.isColony()) {
            std::ranges::copy(productsOf(realm, site.kind), std::inserter(made, made.end()));
        }
    }
    // Food is taken out here and put in front after sorting, so it is in the list exactly once,
    // whether or not a factory of the region makes it.
    made.erase(FOOD);
    std::vector<int> goods(made.begin(), made.end());
    std::ranges::stable_sort(goods, std::greater(), [&](int good) { return eraOf(realm.tables.good(good)); });
    goods.insert(goods.begin(), FOOD);
    return goods;
}

void chooseDemand(Realm& realm, Location& colony) {
    // Beside food, the first good of each group is primary, so that every type of transporter has work.
    std::vector<int> goods = goodsOfRegion(realm, colony);
    std::set<int> groups;
    colony.primary = {FOOD};
    for (const int good : goods) {
        // The insertion succeeds just for the first good of a group: after food, goods of the
        // groups 1, 1 and 2 make the first and the third primary. Food does not enter its own
        // group, so another good of that group can still be primary.
        if (good != FOOD && groups.insert(realm.tables.good(good)["groupType"].toInt()).second) {
            colony.primary.push_back(good);
        }
    }
    colony.primary.resize(std::min(colony.primary.size(), PRIMARY_GOODS));

    // Primary goods move to the front so that the cut to COLONY_GOODS cannot drop one. The others
    // keep their order, so the oldest goods are the ones to go.
    std::stable_partition(goods.begin(), goods.end(), [&](int good) { return isPrimary(colony, good); });
    goods.resize(std::min(goods.size(), COLONY_GOODS));
    std::erase_if(colony.stocks, [&](const auto& stock) { return std::ranges::count(goods, stock.first) == 0; });
    for (const int good : goods) {
        addStock(realm, colony, good);
    }
}

void raiseColony(Realm& realm, Location& colony) {
    // The least level is 1 in era 0 and 13 in era 2. A colony that has reached it by its own
    // growth keeps its level and experience.
    const int least = 1 + COLONY_LEVELS_PER_ERA * realm.era;
    if (colony.level < least) {
        colony.level = least + realm.random(START_LEVEL_SPREAD);
        const int start = levelStart(realm, colony.level);
        // Only the draw is halved, not the start: in a level 1000 wide, a draw of 600 puts the
        // colony 300 above the start.
        colony.xp = start + realm.random(levelStart(realm, colony.level + 1) - start) / 2;
    }
}

void announceLevel(Realm& realm, const Location& location) {
    const bool isColony = siteOf(realm, location).isColony();
    for (const auto& [id, player] : realm.players) {
        if (isColony ? player.homeColony == location.id : location.investments.contains(id)) {
            newsfeed::send(realm, id,
                           {.kind = isColony ? News::COLONY_LEVELUP : News::FACTORY_LEVELUP,
                            .vars = Value::array({location.id, location.level})});
        }
    }
}

void grow(Realm& realm, Location& location) {
    const int maxLevel = siteOf(realm, location).isColony() ? maxColonyLevel(realm) : MAX_FACTORY_LEVEL;
    const int next = levelStart(realm, location.level + 1);
    location.xp += location.xpAdded;
    // One call raises the level by one at most, and the surplus stays: 980 plus 50 with a
    // threshold of 1000 leaves 1030 on the new level.
    if (location.xp >= next && location.level < maxLevel) {
        ++location.level;
        // The news goes out before writeOff gets the location, because a factory's readers are
        // picked from its investments.
        announceLevel(realm, location);
        investments::writeOff(realm, location);
    } else {
        // This changes the value only at the highest level, where experience waits at the
        // threshold. When a new era raises a colony's limit, its next growth lifts it at once.
        location.xp = std::min(location.xp, next);
    }
}

} // namespace

void openEra(Realm& realm) {
    for (const auto& [id, site] : realm.map.sites()) {
        // The first era creates the entry here, and later ones find it again. Level 0 marks a site
        // without a factory, so running factories are not built anew.
        Location& location = realm.locations[id];
        location.id = id;
        if (!site.isColony() && location.level == 0 && standsByItself(realm, site.kind)) {
            build(realm, location, realm.now - AGE_OF_SETTLED_FACTORIES);
        }
    }
    for (const int id : realm.map.colonies()) {
        // The level must be right first, since chooseDemand fills new stocks by a share of the
        // capacity, which depends on the level.
        raiseColony(realm, realm.location(id));
        chooseDemand(realm, realm.location(id));
    }
}

void build(Realm& realm, Location& factory, double time) {
    // The level is set before the stocks are added, because addStock asks for the capacity at that
    // level.
    factory.level = 1;
    factory.builtAt = time;
    for (const int good : realm.tables.factory(siteOf(realm, factory).kind)["input"].toInts()) {
        addStock(realm, factory, good);
    }
}

std::vector<int> outputs(const Realm& realm, const Location& location) {
    const Site& site = siteOf(realm, location);
    return site.isColony() || location.level == 0 ? std::vector<int>() : productsOf(realm, site.kind);
}

double capacity(const Realm& realm, const Location& location) {
    if (!siteOf(realm, location).isColony()) {
        return realm.tables.curve("factory", "storageCapacityFactors", location.level);
    }
    // Each level above the first adds a tenth of the first level's capacity, so level 11 holds
    // twice as much. Dividing by 10.0 keeps the steps between; whole numbers would lose them.
    return realm.tables.setting("colony", "storageCapacityOnLevelOne") * (1 + (location.level - 1) / 10.0);
}

double supply(const Realm& realm, const Location& factory) {
    double lowest = 1;
    for (const auto& [good, stock] : factory.stocks) {
        // The scarcest input decides: stores filled to 0.8 and 0.3 give 0.3.
        lowest = std::min(lowest, stock.settled / capacity(realm, factory));
    }
    return lowest;
}

int maxColonyLevel(const Realm& realm) {
    return toInt(realm.tables.setting("misc", "colonyLevelPerEra")) * (realm.era + 1);
}

double price(Realm& realm, const Location& location, const Player& player, int good) {
    const double base = realm.tables.curve("misc", "goodPricesFactors", realm.tables.good(good)["level"].toNumber());
    // A good that is not stocked here pays the base price less the maximum drop, without bonus or
    // boom.
    if (!location.stocks.contains(good)) {
        return std::floor(base * (1 - realm.tables.setting("misc", "maximumPriceDrop")));
    }
    const double need = !siteOf(realm, location).isColony() ? realm.tables.setting("factory", "inputPriceFactor")
                        : isPrimary(location, good)         ? PRIMARY_PRICE_FACTOR
                                                            : 1;
    // A full store halves the price. With a base of 100, a primary good in a half-full colony
    // store pays 100 * 2 * 0.75 = 150 before bonus and boom.
    const double glut = PRICE_DROP_WHEN_FULL * location.stocks.at(good).settled / capacity(realm, location);
    return std::floor(base * need * (1 - glut) * (1 + bonuses::priceBonus(realm, player, good)) * round::boom(realm));
}

double scoreFor(const Realm& realm, int amount) {
    const double perScore = realm.tables.setting("colony", "basePointsForResources");
    return std::ceil(perScore * amount / UNITS_PER_SCORE * round::boom(realm));
}

void receive(Realm& realm, Location& location, const Player& supplier, int good, int amount) {
    if (location.stocks.contains(good)) {
        double& stock = location.stocks[good].amount;
        // The stock stops at the capacity, but the supplier is booked for the whole amount: 30
        // units on 90 of 100 give a stock of 100 and a count of 30.
        stock = std::min(stock + amount, std::floor(capacity(realm, location)));
        location.transports[good][supplier.id] += amount;
    }
}

void consume(Realm& realm) {
    for (auto& [id, location] : realm.locations) {
        location.lastLoads = std::exchange(location.loads, 0);
        location.xpAdded = location.lastLoads;
        for (auto& [good, stock] : location.stocks) {
            // An empty primary list makes every stock count, which is the case for factories, as
            // chooseDemand fills the list for colonies alone.
            const bool matters = location.primary.empty() || isPrimary(location, good);
            // This has to compare before the goods are used up. The gain is the same for each
            // supplied good, however much of it came.
            location.xpAdded += matters && stock.amount > stock.settled ? XP_PER_SUPPLIED_GOOD : 0;
            stock.amount = std::floor(stock.amount * (1 - SHARE_USED_PER_TICK));
            // From 100 settled and 130 in store, 123 remain after use; that becomes the settled
            // amount, and delta is 23.
            stock.delta = stock.amount - std::exchange(stock.settled, stock.amount);
        }
        if (location.xpAdded > 0) {
            grow(realm, location);
        }
    }
}

void payScores(Realm& realm) {
    for (auto& [id, location] : realm.locations) {
        std::map<int, double> scores;
        for (const int good : location.primary) {
            for (const auto& [playerId, amount] : location.transports[good]) {
                // Each good is rounded up by itself, so two goods worth 0.3 points each pay 2
                // points together.
                scores[playerId] += scoreFor(realm, amount);
            }
        }
        for (const auto& [playerId, points] : scores) {
            wallet::earn(realm, realm.player(playerId), Resource::POINTS, points);
            newsfeed::send(realm, playerId, {.kind = News::COLONY_POINTS, .vars = Value::array({id, points})});
        }
        // Counts of goods that are not primary go too, without pay.
        location.transports.clear();
    }
}

} // namespace quellan::standin::economy
