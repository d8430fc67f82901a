/*
 * Reads a map source line by line into a Plan, and answers simple questions about it. Each line
 * opens with a keyword that chooses which reader takes the values after it. Most keywords add to a
 * list, while seed and outposts replace what an earlier line gave. The numbers of colonies and
 * factories are checked only after the last line, because the keywords may come in any order.
 */
#include "bake/map/Plan.h"

#include <fmt/core.h>

#include <algorithm>
#include <string>

#include "bake/toolbox/Recipe.h"
#include "enums/LocationType.h"

namespace quellan::bake::map {

namespace {

constexpr int MAX_SEED = 1'000'000;
/// With its outposts, a region has to stay within its hundred ids.
constexpr int MAX_FACTORIES = 80;
constexpr double MAX_RADIUS = 200;
constexpr int LAST_FACTORY_TYPE = static_cast<int>(LocationType::FUEL_CELL_GAS_FACTORY);

Spot readSpot(RecipeLine& line) {
    // Braces evaluate from left to right, so x is read before z. Both can be in range and the spot
    // still too far out: 400 and 400 make a length of 566.
    const Spot spot{line.number(-Plan::REACH, Plan::REACH), line.number(-Plan::REACH, Plan::REACH)};
    if (spot.length() > Plan::REACH) {
        line.fail("the place lies too far from the centre");
    }
    return spot;
}

Circle readCircle(RecipeLine& line) {
    return {readSpot(line), line.number(1, MAX_RADIUS)};
}

std::vector<int> readTypes(RecipeLine& line) {
    std::vector<int> types;
    do {
        types.push_back(line.whole(1, LAST_FACTORY_TYPE));
    } while (!line.atEnd());
    return types;
}

} // namespace

double Strait::distanceTo(Spot spot) const {
    const Spot way = to - from;
    // A strait of no length counts as its starting point, which also avoids a division by zero.
    // From (0, 0) to (10, 0), the spot (13, 4) gets 1.3, is clamped to 1, and so lies 5 away.
    const double along = dot(way, way) > 0 ? dot(spot - from, way) / dot(way, way) : 0;
    return distance(spot, from + way * std::clamp(along, 0.0, 1.0));
}

Plan Plan::read(const Source& source) {
    Plan plan;
    for (const Source::Line& words : source.lines()) {
        RecipeLine line(source, words);
        const std::string keyword = line.word();
        if (keyword == "seed") {
            plan.seed = line.whole(0, MAX_SEED);
            plan.seedLine = words.number;
        } else if (keyword == "colony") {
            plan.colonies.push_back(readSpot(line));
        } else if (keyword == "factories") {
            plan.factoryRings.push_back(readTypes(line));
        } else if (keyword == "outposts") {
            plan.outposts = readTypes(line);
        } else if (keyword == "sea") {
            plan.seas.push_back(readCircle(line));
        } else if (keyword == "strait") {
            plan.straits.push_back({readSpot(line), readSpot(line), line.number(1, MAX_RADIUS)});
        } else if (keyword == "crater") {
            plan.craters.push_back(readCircle(line));
        } else {
            line.fail("unknown keyword " + keyword);
        }
        line.finish();
    }
    if (plan.colonies.size() < 2 || plan.factoriesPerColony() < 2 || plan.factoriesPerColony() > MAX_FACTORIES) {
        source.fail(1, fmt::format("a map needs at least two colonies, and 2 to {} factories for each", MAX_FACTORIES));
    }
    return plan;
}

int Plan::nearestColony(Spot spot) const {
    // On a tie the colony listed first wins.
    const auto nearest = std::ranges::min_element(colonies, {}, [&](Spot colony) { return distance(colony, spot); });
    return static_cast<int>(nearest - colonies.begin());
}

int Plan::factoriesPerColony() const {
    size_t count = 0;
    for (const std::vector<int>& ring : factoryRings) {
        count += ring.size();
    }
    return static_cast<int>(count);
}

} // namespace quellan::bake::map
