/*
 * Builds the settlement step by step on fixed terrain: colonies, then factories, shortcuts,
 * outposts, passes between regions, and last the types. Each step reads the sites, tracks and
 * distance fields that the earlier ones left, so their order matters. New sites come from shuffled
 * candidate spots that pass hasRoom and get a track from findCourse, which keeps the cheapest of a
 * fixed set of curves. All chance comes from one generator seeded by the plan, so an added or
 * moved draw changes everything after it.
 */
#include "bake/map/Surveyor.h"

#include <fmt/core.h>

#include <algorithm>
#include <array>
#include <iterator>
#include <limits>
#include <map>
#include <numbers>
#include <stdexcept>
#include <utility>
#include <vector>

namespace quellan::bake::map {

namespace {

/// The ground that can be built on and driven over.
constexpr double LOWEST = 0.25;
constexpr double HIGHEST = 2.6;
// Only tracks are held to this; hasRoom limits the difference in height around a site instead.
constexpr double STEEPEST = 0.4;

constexpr double REGION_RADIUS = 95;
constexpr double PASS_RADIUS = 9;
constexpr double FURTHEST_NEIGHBOUR = 175;
/// From the centre of a factory to the edge of the next site. The first ones stand close, to be in view at the start.
constexpr double FACTORY_GAP = 8.8;
constexpr double COLONY_GAP = 4.5;
constexpr double TRACK_GAP = 2.2;

constexpr double LONGEST_LINK = 23;
constexpr double LONGEST_SPOKE = 15;
/// The client shows a track only while the ground around its middle is shown, which a longer one would outreach.
constexpr double LONGEST_PASS = 42;
// Counts the links that joinRegions lays, for each pair of regions.
constexpr int PASSES_PER_BORDER = 2;
/// Sites that are no more links apart need no shortcut.
constexpr int SHORT_WAY = 3;

/// How far the control points may leave the straight line, in lengths of it.
constexpr std::array BENDS{-0.36, -0.2, -0.09, 0.09, 0.2, 0.36};

} // namespace

Settlement Surveyor::settle(const Plan& plan, const Field& heights) {
    Surveyor surveyor(plan, heights);
    const int regions = static_cast<int>(plan.colonies.size());
    // All colonies go in before any factory, so that a region's number is also the index of its
    // colony's site, and the factories start at the index plan.colonies.size().
    for (int region = 0; region < regions; ++region) {
        surveyor.mSettlement.add(Site{.id = region + 1, .region = region, .spot = plan.colonies[region]});
    }
    for (int region = 0; region < regions; ++region) {
        surveyor.placeFactories(region);
    }
    surveyor.addShortcuts();
    // Without outpost types none may be built, as assignTypes would have nothing to draw for them.
    // The inner loop stops short of region, so each pair of colonies comes up once.
    for (int region = 0; region < regions && !plan.outposts.empty(); ++region) {
        for (int other = 0; other < region; ++other) {
            if (distance(plan.colonies[region], plan.colonies[other]) < FURTHEST_NEIGHBOUR) {
                surveyor.placeOutpost(region, other);
            }
        }
    }
    // Comes after the outposts, which are linked only to their own region so far and serve as
    // stepping stones across the border.
    surveyor.joinRegions();
    for (int region = 0; region < regions; ++region) {
        surveyor.assignTypes(region);
    }
    // A member of a local object is not moved on return by itself, so without this the whole
    // settlement would be copied.
    return std::move(surveyor.mSettlement);
}

void Surveyor::placeFactories(int region) {
    // A reference, because tryToBuild raises the count while this method runs.
    const int& count = mFactoryCounts[region];

    // The first two stand to the north, where the camera starts by looking, and form a triangle with the colony.
    for (const double side : {-1, 1}) {
        const double angle = std::numbers::pi / 2 + side * (0.42 + 0.12 * mRandom.randomNumber());
        // Less the colony's radius of 6, the 10.6 leaves 4.6, just over COLONY_GAP. These two do
        // not pass through hasRoom.
        tryToBuild(mPlan.colonies[region] + Spot::polar(angle, 10.6 + mRandom.randomNumber()), region, LONGEST_LINK);
    }
    const int last = static_cast<int>(mSettlement.sites.size()) - 1;
    // The count is tested first: only if both were built are the last two sites this pair.
    if (count < 2 || !tryToLink(last - 1, last)) {
        throw std::runtime_error(fmt::format("colony {} has no open ground to its north", region + 1));
    }

    for (const Spot& spot : candidateSpots({mPlan.colonies[region], REGION_RADIUS})) {
        if (count < mPlan.factoriesPerColony() && hasRoom(spot, region)) {
            tryToBuild(spot, region, LONGEST_LINK);
        }
    }
    if (count < mPlan.factoriesPerColony()) {
        throw std::runtime_error(fmt::format("colony {} has room for only {} factories", region + 1, count));
    }
}

// Takes the first spot near the midpoint that has room and gets a track. If there is none, the
// border simply goes without an outpost.
void Surveyor::placeOutpost(int region, int neighbour) {
    for (const Spot& spot : candidateSpots({(mPlan.colonies[region] + mPlan.colonies[neighbour]) * 0.5, PASS_RADIUS})) {
        const int owner = mPlan.nearestColony(spot);
        if (hasRoom(spot, owner) && tryToBuild(spot, owner, LONGEST_PASS)) {
            return;
        }
    }
}

std::vector<Spot> Surveyor::candidateSpots(const Circle& area) {
    // Roughly from the centre outwards; a strict order would pack the sites into visible rings.
    const int reach = static_cast<int>(area.radius);
    std::vector<std::pair<double, Spot>> ranked;
    for (int z = -reach; z <= reach; ++z) {
        for (int x = -reach; x <= reach; ++x) {
            const Spot offset{1.0 * x, 1.0 * z};
            // With draws of 0.8 and 0.1, a spot 10 away ranks 14 and falls behind one 12 away,
            // which ranks 12.6.
            ranked.emplace_back(offset.length() * (1 + 0.5 * mRandom.randomNumber()), area.centre + offset);
        }
    }
    // Sorted by rank alone, as Spot has no order of its own. Being stable, the sort leaves equal
    // ranks in the same order with every standard library.
    std::ranges::stable_sort(ranked, {}, &std::pair<double, Spot>::first);
    std::vector<Spot> spots;
    spots.reserve(ranked.size());
    for (const auto& [rank, spot] : ranked) {
        spots.push_back(spot);
    }
    return spots;
}

bool Surveyor::hasRoom(Spot spot, int region) const {
    const Site& colony = mSettlement.sites[region];
    const double fromColony = distance(spot, colony.spot) - colony.radius();
    // The colony is in fromSite too, so the full gap would bar all spots close to it. At 6 from
    // its edge only 5.9 is asked for, which the colony itself allows.
    const double gap = std::min(FACTORY_GAP, fromColony - 0.1);
    if (fromColony < COLONY_GAP || mSettlement.fromSite.sample(spot) < std::max(gap, 0.0) ||
        mSettlement.fromTrack.sample(spot) < 2 * TRACK_GAP || spot.length() > Plan::REACH - 5) {
        return false;
    }
    // Makes up for the smaller gap near the colony by measuring to the factories directly. Centres
    // must be 9.8 apart here, against 10.8 elsewhere, where the gap runs to the edge of a ground
    // of radius 2.
    for (size_t i = mPlan.colonies.size(); fromColony < FACTORY_GAP && i < mSettlement.sites.size(); ++i) {
        if (distance(spot, mSettlement.sites[i].spot) < FACTORY_GAP + 1) {
            return false;
        }
    }
    constexpr int PROBES = 8;
    for (int probe = 0; probe < PROBES; ++probe) {
        // The ring lies one unit outside the factory's own ground, so its surroundings must also
        // be dry, fairly level and within the region.
        const Spot edge = spot + Spot::polar(2 * std::numbers::pi * probe / PROBES, 3);
        const double height = mHeights.sample(edge);
        if (height < LOWEST || height > HIGHEST || std::abs(height - mHeights.sample(spot)) > 0.55 ||
            mPlan.nearestColony(edge) != region) {
            return false;
        }
    }
    return true;
}

bool Surveyor::tryToBuild(Spot spot, int region, double longestLink) {
    // Numbers start at 1, so the first factory of region 0 gets 101. The id must differ from
    // region + 1, by which isColony knows a colony.
    const Site site{.id = (region + 1) * IDS_PER_REGION + mFactoryCounts[region] + 1, .region = region, .spot = spot};
    const std::vector<Site>& sites = mSettlement.sites;
    std::multimap<double, int> near;
    for (int i = 0; i < std::ssize(sites); ++i) {
        const double away = distance(site.spot, sites[i].spot);
        if (sites[i].region == site.region && away < (sites[i].isColony() ? LONGEST_SPOKE : longestLink)) {
            // Leading towards the colony counts for something, or the ways there would meander.
            near.emplace(away + distance(sites[i].spot, sites[site.region].spot) / 2, i);
        }
    }
    for (const auto& [rank, other] : near) {
        if (const std::optional<Course> course = findCourse(sites[other], site)) {
            ++mFactoryCounts[region];
            mSettlement.add(site);
            mSettlement.sites.back().rotation = 15 * mRandom.nextMax(24);
            // The site has to be in the list by now: sites refers to that same list, so its last
            // index is the new site.
            mSettlement.add(Link{other, static_cast<int>(sites.size()) - 1, *course});
            return true;
        }
    }
    return false;
}

void Surveyor::assignTypes(int region) {
    // By the number of links from the colony; the two that were built first come first.
    std::vector<int> order = reachable(region, std::numeric_limits<int>::max());
    // The search starts with the colony itself and runs on over the passes into other regions, so
    // both are dropped here.
    std::erase_if(order, [&](int i) { return i == region || mSettlement.sites[i].region != region; });
    auto next = order.begin();
    // A copy, since drawn types are erased from it. Rings of {3, 3} and {5} give the two nearest
    // sites 3 and the next one 5. There are enough sites, because placeFactories throws otherwise.
    for (std::vector<int> ring : mPlan.factoryRings) {
        while (!ring.empty()) {
            const auto drawn = ring.begin() + mRandom.nextMax(static_cast<int>(ring.size()));
            mSettlement.sites[*next++].type = *drawn;
            ring.erase(drawn);
        }
    }
    // What remains is as many sites as the region has outposts, so the list of their types is not
    // empty here.
    for (; next != order.end(); ++next) {
        mSettlement.sites[*next].type = mPlan.outposts[mRandom.nextMax(static_cast<int>(mPlan.outposts.size()))];
    }
}

void Surveyor::addShortcuts() {
    for (const auto& [from, to] : pairsWithin(LONGEST_LINK, true)) {
        // Searched anew for each pair, because a shortcut just laid can make the next one
        // needless.
        if (std::ranges::count(reachable(from, SHORT_WAY), to) == 0) {
            tryToLink(from, to);
        }
    }
}

void Surveyor::joinRegions() {
    std::map<std::pair<int, int>, int> passes;
    for (const auto& [from, to] : pairsWithin(LONGEST_PASS, false)) {
        // The smaller region comes first in the key, so both directions share one count, which
        // starts at 0.
        int& count = passes[std::minmax(mSettlement.sites[from].region, mSettlement.sites[to].region)];
        if (count < PASSES_PER_BORDER && std::ranges::count(reachable(from, SHORT_WAY + 1), to) == 0) {
            count += tryToLink(from, to) ? 1 : 0;
        }
    }
    // Reaching every colony is enough, since tryToBuild links each factory to its region as it is
    // added.
    const std::vector<int> joined = reachable(0, std::numeric_limits<int>::max());
    for (int region = 0; region < std::ssize(mPlan.colonies); ++region) {
        if (std::ranges::count(joined, region) == 0) {
            throw std::runtime_error(fmt::format("no track leads from colony 1 to colony {}", region + 1));
        }
    }
}

std::vector<std::pair<int, int>> Surveyor::pairsWithin(double maxDistance, bool sameRegion) const {
    const std::vector<Site>& sites = mSettlement.sites;
    std::vector<std::pair<int, int>> pairs;
    // Starts behind the colonies, so they get no links beyond those that tryToBuild gives them.
    for (int a = static_cast<int>(mPlan.colonies.size()); a < std::ssize(sites); ++a) {
        for (int b = a + 1; b < std::ssize(sites); ++b) {
            if ((sites[a].region == sites[b].region) == sameRegion &&
                distance(sites[a].spot, sites[b].spot) < maxDistance) {
                pairs.emplace_back(a, b);
            }
        }
    }
    std::ranges::stable_sort(pairs, {},
                             [&](auto pair) { return distance(sites[pair.first].spot, sites[pair.second].spot); });
    return pairs;
}

bool Surveyor::tryToLink(int from, int to) {
    const std::optional<Course> course = findCourse(mSettlement.sites[from], mSettlement.sites[to]);
    if (course) {
        mSettlement.add(Link{from, to, *course});
    }
    return course.has_value();
}

std::vector<int> Surveyor::reachable(int from, int maxLinks) const {
    std::vector<int> found{from};
    std::vector<int> links(mSettlement.sites.size(), -1);
    links[from] = 0;
    // Found is both the queue and the result, in order of distance, so the first site at maxLinks
    // ends the search. On a chain 0-1-2-3, two links from 0 give 0, 1 and 2.
    for (size_t i = 0; i < found.size() && links[found[i]] < maxLinks; ++i) {
        for (const int next : mSettlement.neighbours[found[i]]) {
            if (links[next] < 0) {
                links[next] = links[found[i]] + 1;
                found.push_back(next);
            }
        }
    }
    return found;
}

std::optional<Course> Surveyor::findCourse(const Site& from, const Site& to) {
    const Spot way = to.spot - from.spot;
    std::optional<Course> best;
    double least = INFINITY;
    for (const double first : BENDS) {
        for (const double second : BENDS) {
            // Bends of the same sign make an arc, opposite ones an S. On a way 20 long, 0.36 moves
            // a control point 7.2 aside.
            const Course course{from.spot, from.spot + way * (1.0 / 3) + way.sideways() * first,
                                from.spot + way * (2.0 / 3) + way.sideways() * second, to.spot};
            // A little whim, or all tracks over open ground would have one shape.
            const double rating = effort(course, from, to) * (1 + 0.05 * mRandom.randomNumber());
            // Infinity is not less than infinity, so best stays empty when no course can run.
            if (rating < least) {
                least = rating;
                best = course;
            }
        }
    }
    return best;
}

double Surveyor::effort(const Course& course, const Site& from, const Site& to) const {
    double sum = 0;
    Spot previous = from.spot;
    const int steps = course.steps();
    for (int step = 1; step <= steps; ++step) {
        const Spot here = course.point(1.0 * step / steps);
        const double height = mHeights.sample(here);
        const double slope = mHeights.slope(here);
        if (height < LOWEST || height > HIGHEST || slope > STEEPEST || here.length() > Plan::REACH) {
            return INFINITY;
        }
        // Tracks meet at the sites, so the room that they leave each other grows with the distance from the ends.
        const double fromEnd =
            std::min(distance(here, from.spot) - from.radius(), distance(here, to.spot) - to.radius());
        // At 1 from the edge of the nearer end, other tracks must be 1.7 away and sites 0.7. The
        // full 2.2 applies from 2 and 2.5 on. Taking off 0.3 lets the end's own site pass.
        if (fromEnd > 0 && (mSettlement.fromTrack.sample(here) < std::min(TRACK_GAP, 1.2 + fromEnd / 2) ||
                            mSettlement.fromSite.sample(here) < std::min(TRACK_GAP, fromEnd - 0.3))) {
            return INFINITY;
        }
        // Length weighted by the ground: at slope 0.2 and height 1, each unit counts as 1.6, so a
        // longer way round over low, level land can win.
        sum += distance(here, previous) * (1 + 2 * slope + 0.2 * height);
        previous = here;
    }
    return sum;
}

} // namespace quellan::bake::map
