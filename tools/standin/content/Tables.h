#pragma once

#include <map>
#include <string_view>

#include "standin/wire/Codes.h"
#include "support/Value.h"

namespace quellan::standin {

/// a0 + a1 x + a2 x² + a3 x³ over a list of factors.
double polynomial(const Value& factors, double x);

/// The game's content: the files of assets/tables and the settings. Asking for an unknown id refuses the request.
class Tables {
public:
    using Table = std::map<int, Value>;

    struct Item {
        ItemType type = ItemType::NONE;
        /// Its weight in the lottery.
        int chance = 0;
        Value record;
    };

    /// Reads the files that are linked into the program.
    Tables();

    /// Every table under its name.
    const Value& all() const { return mAll; }
    const Value& settings() const { return mSettings; }
    double setting(std::string_view section, std::string_view key) const { return mSettings[section][key].toNumber(); }
    /// A setting that is a polynomial, at `x`.
    double curve(std::string_view section, std::string_view key, double x) const;

    const Value& good(int id) const { return find(mGoods, id); }
    const Value& factory(int kind) const { return find(mFactories, kind); }
    const Value& transporter(int type) const { return find(mTransporters, type); }
    const Value& tech(int id) const { return find(mTechs, id); }
    const Value& building(int type) const { return find(mBuildings, type); }
    const Value& offer(int id) const { return find(mOffers, id); }
    const Item& item(int id) const;

    const Table& factories() const { return mFactories; }
    const Table& techs() const { return mTechs; }
    const Table& buildings() const { return mBuildings; }
    const Table& offers() const { return mOffers; }
    const std::map<int, Item>& items() const { return mItems; }

private:
    static const Value& find(const Table& table, int id);

    Value mAll;
    Value mSettings;
    Table mGoods;
    Table mFactories;
    Table mTransporters;
    Table mTechs;
    Table mBuildings;
    Table mOffers;
    std::map<int, Item> mItems;
};

} // namespace quellan::standin
