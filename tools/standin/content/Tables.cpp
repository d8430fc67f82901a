/*
 * Parses the JSON files linked into the program once, at construction, and answers lookups from
 * memory afterwards. The constructor keeps the tables whole in mAll and then builds the maps by id
 * out of them, so mAll has to be filled first. A file that does not parse throws a FormatError out
 * of the constructor, while an unknown id refuses just the request that asked for it.
 */
#include "standin/content/Tables.h"

#include <fmt/core.h>

#include <optional>
#include <string>
#include <string_view>

#include "standin/wire/Refusal.h"
#include "support/Bytes.h"
#include "support/Embedded.h"

namespace quellan::standin {
namespace {

constexpr std::string_view TABLE_NAMES[] = {"config",    "features", "goods", "factories", "transporters", "techs",
                                            "buildings", "items",    "shop",  "guilds",    "tutorial"};

Value readEmbedded(const std::string& name) {
    std::string error;
    std::optional<Value> content = Value::parse(embeddedFile(name).value_or(""), &error);
    if (!content) {
        throw FormatError(fmt::format("assets/{}: {}", name, error));
    }
    return *content;
}

Tables::Table indexBy(const Value& records, std::string_view key) {
    Tables::Table table;
    for (const Value& record : records.items()) {
        // Of two records with the same key, the later one stays.
        table[record[key].toInt()] = record;
    }
    return table;
}

} // namespace

double polynomial(const Value& factors, double x) {
    double sum = 0;
    double power = 1;
    for (const Value& factor : factors.items()) {
        // For the factors 2, 3, 1 at x = 4 the sum runs 2, 14, 30. An empty list gives 0.
        sum += factor.toNumber() * power;
        power *= x;
    }
    return sum;
}

Tables::Tables() : mSettings(readEmbedded("settings.json")) {
    for (const std::string_view name : TABLE_NAMES) {
        mAll.set(name, readEmbedded(fmt::format("tables/{}.json", name)));
    }
    mGoods = indexBy(mAll["goods"], "id");
    mFactories = indexBy(mAll["factories"], "id");
    mTransporters = indexBy(mAll["transporters"], "id");
    mTechs = indexBy(mAll["techs"], "id");
    mBuildings = indexBy(mAll["buildings"], "id");
    // Keyed by the item on offer, so offer() takes an item's id.
    mOffers = indexBy(mAll["shop"], "item");
    for (const Value& group : mAll["items"].items()) {
        // The type stands at the group and the chance at the entry, so both are copied next to the
        // record.
        for (const Value& entry : group["items"].items()) {
            mItems[entry["item"]["id"].toInt()] = {ItemType{group["itemType"].toInt()}, entry["chance"].toInt(),
                                                   entry["item"]};
        }
    }
}

double Tables::curve(std::string_view section, std::string_view key, double x) const {
    return polynomial(mSettings[section][key], x);
}

const Tables::Item& Tables::item(int id) const {
    require(mItems.contains(id), Error::ITEM_NOT_AVAILABLE, "there is no such item");
    return mItems.at(id);
}

const Value& Tables::find(const Table& table, int id) {
    const auto found = table.find(id);
    require(found != table.end(), Error::ENTITY_NOT_FOUND, "the tables have no such entry");
    return found->second;
}

} // namespace quellan::standin
