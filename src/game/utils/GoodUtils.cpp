/*
 * Keeps one table of goods for the whole program and answers questions about a good from it.
 * `initData` fills the table from the server's records, and the getters for group, level, era,
 * price and colour all read it through `goodOf`. Names and icons are looked up on demand and kept
 * in caches of their own, which `initData` leaves alone. The era checks also ask `StateManager`
 * for the current phase.
 */
#include "game/utils/GoodUtils.h"

#include <algorithm>
#include <unordered_map>
#include <vector>

#include "game/manager/StateManager.h"
#include "support/Bounds.h"
#include "support/GameRules.h"
#include "system/basic/Singleton.h"
#include "system/config/ConfigManager.h"
#include "system/locale/Loca.h"
#include "system/locale/LocalisationManager.h"
#include "system/utils/Utils.h"

namespace quellan::GoodUtils {
namespace {

struct Good {
    GoodGroupType group{};
    double level = 0;
    int era = 0;
};

struct GoodTable : BaseObject, Singleton<GoodTable> {
    std::unordered_map<GoodType, Good> goods;
    /// By language.
    std::unordered_map<std::string, std::unordered_map<GoodType, std::string>> names;
    std::unordered_map<GoodType, std::string> icons;
};

// Uses `find` rather than `operator[]`, which would insert the missing good and so make `isKnown`
// true for it. The result is a copy, so it outlives a later `initData`.
Good goodOf(GoodType type) {
    const auto& goods = GoodTable::instance().goods;
    const auto found = goods.find(type);
    return found == goods.end() ? Good{} : found->second;
}

} // namespace

void initData(const Value& table) {
    auto& goods = GoodTable::instance().goods;
    // Goods that the new records lack must not survive from the last table. If an id comes twice,
    // the later record wins.
    goods.clear();
    for (const Value& record : table.values()) {
        goods[GoodType{record["id"].toInt()}] = {GoodGroupType{record["groupType"].toInt()},
                                                 record["level"].toNumber(0), readEra(record["era"])};
    }
}

bool isKnown(GoodType good) {
    return GoodTable::instance().goods.contains(good) || !enumName(good).empty();
}

const std::string& getName(GoodType good) {
    // `operator[]` adds an empty entry on the first request, and that marks the name as not yet
    // looked up. A change of language picks another inner map, so names are then translated
    // afresh. References to map elements survive a rehash, so the returned one stays good as the
    // cache grows.
    std::string& name = GoodTable::instance().names[LocalisationManager::instance().language()][good];
    if (name.empty() && !enumName(good).empty()) {
        name = Loca::translate(std::string("SID_GOOD_").append(enumName(good)));
    }
    return name;
}

const std::string& getIcon(GoodType good) {
    std::string& icon = GoodTable::instance().icons[good];
    if (icon.empty()) {
        // A good without an enum name gets the fixed icon, untranslated. Otherwise the key is
        // built in lower case: a name X_Y gives "good_x_y".
        icon = enumName(good).empty() ? "good_mystery" : Loca::translate("good_" + toLowerCase(enumName(good)));
    }
    return icon;
}

GoodGroupType getGoodGroup(GoodType good) {
    return goodOf(good).group;
}

std::uint32_t getGroupColor(GoodGroupType group) {
    switch (group) {
        case GoodGroupType::SOLID:
            return COLOR_SOLID;
        case GoodGroupType::LIQUID:
            return COLOR_LIQUID;
        case GoodGroupType::GAS:
            return COLOR_GAS;
        // Takes ALL as well as values outside the enum, so the result is white for both.
        default:
            return COLOR_ALL;
    }
}

std::uint32_t getGoodColor(GoodType good) {
    return getGroupColor(getGoodGroup(good));
}

std::string getGroupIcon(GoodGroupType group) {
    switch (group) {
        case GoodGroupType::SOLID:
            return "bt_element_solid";
        case GoodGroupType::LIQUID:
            return "bt_element_liquid";
        case GoodGroupType::GAS:
            return "bt_element_gas";
        case GoodGroupType::ALL:
            return "bt_element_allround";
    }
    // Reached only by a value that matches no case, which a number from the server can be.
    return {};
}

std::string getGoodGroupIcon(GoodType good) {
    const GoodGroupType group = getGoodGroup(good);
    // A good whose group is ALL shows no group icon, although `getGroupIcon` has one for that
    // group.
    return group == GoodGroupType::ALL ? std::string() : getGroupIcon(group);
}

std::string getGroupName(GoodGroupType group) {
    return enumName(group).empty() ? std::string() : std::string("SID_").append(enumName(group));
}

std::string getGoodGroupName(GoodType good) {
    return Loca::translate(getGroupName(getGoodGroup(good)));
}

double getGoodLevel(GoodType good) {
    return goodOf(good).level;
}

int getGoodPhase(GoodType good) {
    return goodOf(good).era;
}

int countGoodsUpTo(int era) {
    constexpr int GOODS_OF_FIRST_ERA = 12;
    constexpr int GOODS_OF_LATER_ERAS = 6;
    // Era 0 gives 12 and era 1 gives 12 + 6 * 1 = 18. Eras past `LAST_ERA` add nothing more, and a
    // negative era gives 0.
    return era < 0 ? 0 : GOODS_OF_FIRST_ERA + GOODS_OF_LATER_ERAS * std::min(era, LAST_ERA);
}

std::vector<GoodType> goodsSoFar() {
    std::vector<GoodType> goods;
    // This relies on ids that run without gaps in the order of the eras. A negative phase gives an
    // empty list.
    for (int id = 1; id <= countGoodsUpTo(StateManager::instance().phase()); ++id) {
        goods.push_back(GoodType{id});
    }
    return goods;
}

bool isGoodPhaseOk(GoodType good) {
    return getGoodPhase(good) <= StateManager::instance().phase();
}

double getGoodPrice(GoodType good) {
    return Utils::polynom(getGoodLevel(good), ConfigManager::settings()["misc"]["goodPricesFactors"]);
}

} // namespace quellan::GoodUtils
