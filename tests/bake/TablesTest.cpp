// Checks that the configuration's tables agree with each other, and with what the client takes for granted.

#include <gtest/gtest.h>

#include <algorithm>
#include <iterator>
#include <set>
#include <string>
#include <vector>

#include "bake/Folders.h"
#include "bake/frame/Source.h"
#include "support/Value.h"

namespace quellan::test {
namespace {

constexpr int ERAS = 8;

Value table(const std::string& name) {
    // The parser returns an optional, so a table that is not valid JSON makes value() throw and
    // the test fail.
    return Value::parse(bake::readWholeFile(projectFolder() / "assets/tables" / (name + ".json"))).value();
}

/// What the factories of that era and the earlier ones can make, starting from empty stores.
std::set<int> goodsMadeIn(int era, const Value& factories) {
    std::set<int> made;
    const auto isMade = [&](int good) { return made.contains(good); };
    // One pass is not enough when a factory is listed before its suppliers. If C needs b, B needs
    // a, and A needs nothing, the order C, B, A takes three passes. Each pass before the last
    // useful one brings at least one new factory into use, so as many passes as there are
    // factories suffice.
    for (size_t pass = 0; pass < factories.size(); ++pass) {
        for (const Value& factory : factories.items()) {
            // all_of holds for an empty list, so factories without input are what gets the chain
            // started.
            if (factory["era"].toInt() <= era && std::ranges::all_of(factory["input"].toInts(), isMade)) {
                std::ranges::copy(factory["output"].toInts(), std::inserter(made, made.end()));
            }
        }
    }
    return made;
}

TEST(TablesTest, EveryGoodCanBeMadeInItsEra) {
    const Value goods = table("goods");
    const Value factories = table("factories");
    ASSERT_EQ(goods.size(), 54U);
    for (const Value& good : goods.items()) {
        EXPECT_TRUE(goodsMadeIn(good["era"].toInt(), factories).contains(good["id"].toInt())) << good["id"].toInt();
    }
}

TEST(TablesTest, EveryEraHasATreeThatReachesAllItsTechs) {
    const Value techs = table("techs");
    // Gathers the ids that some tech leads to. The second loop strikes out the ones that exist, so
    // what remains are references to missing techs.
    std::set<int> followers;
    for (const Value& tech : techs.items()) {
        // The client takes a zero for a missing position.
        EXPECT_TRUE(tech["x"].truthy() && tech["y"].truthy()) << tech["id"].toInt();
        std::ranges::copy(tech["next"].toInts(), std::inserter(followers, followers.end()));
    }
    std::vector<int> erasOfRoots;
    for (const Value& tech : techs.items()) {
        // Nothing to erase means that no tech leads here, which makes it a root. An id listed
        // twice finds nothing the second time, so it counts as an extra root and upsets the number
        // below.
        if (followers.erase(tech["id"].toInt()) == 0) {
            erasOfRoots.push_back(tech["era"].toInt());
        }
    }
    EXPECT_EQ(followers, std::set<int>{}) << "these techs do not exist";
    EXPECT_EQ(erasOfRoots.size(), ERAS);
    // Eight roots with eight different eras leave exactly one root for each era.
    EXPECT_EQ(std::set(erasOfRoots.begin(), erasOfRoots.end()).size(), ERAS);
}

TEST(TablesTest, PackagesAndRewardsHoldOnlyItemsThatExist) {
    const Value catalogue = table("items");
    std::set<int> items;
    for (const Value& group : catalogue.items()) {
        for (const Value& entry : group["items"].items()) {
            items.insert(entry["item"]["id"].toInt());
        }
    }
    // Both tables list plain item ids under the same key, so one loop serves them.
    for (const Value& rows : {table("shop"), table("tutorial")}) {
        for (const Value& row : rows.items()) {
            for (const int item : row["items"].toInts()) {
                EXPECT_TRUE(items.contains(item)) << item;
            }
        }
    }
}

} // namespace
} // namespace quellan::test
