#pragma once

#include <optional>
#include <utility>
#include <vector>

#include "bake/map/Plan.h"
#include "bake/map/Settlement.h"
#include "system/math/Random.h"

namespace quellan::bake::map {

/// Settles a landscape: finds level, dry sites for the factories of every region, and lays tracks between them that
/// go round water, cliffs and each other. Every site can be reached from every other.
class Surveyor {
public:
    /// A factory's id is its colony's times this, plus its number in the region.
    static constexpr int IDS_PER_REGION = 100;

    /// Throws `std::runtime_error` when the land leaves a region too little room, or cuts it off.
    static Settlement settle(const Plan& plan, const Field& heights);

private:
    Surveyor(const Plan& plan, const Field& heights) : mPlan(plan), mHeights(heights), mRandom(plan.seed) {}

    void placeFactories(int region);
    std::vector<Spot> candidateSpots(const Circle& area);
    bool hasRoom(Spot spot, int region) const;
    /// Adds a factory if a track of at most that length can join it to its region.
    bool tryToBuild(Spot spot, int region, double longestLink);
    void placeOutpost(int region, int neighbour);
    void assignTypes(int region);

    void addShortcuts();
    void joinRegions();
    /// Pairs of sites, the closest first.
    std::vector<std::pair<int, int>> pairsWithin(double maxDistance, bool sameRegion) const;
    bool tryToLink(int from, int to);
    /// The sites that are at most so many links away.
    std::vector<int> reachable(int from, int maxLinks) const;

    std::optional<Course> findCourse(const Site& from, const Site& to);
    /// Infinite where no track can run.
    double effort(const Course& course, const Site& from, const Site& to) const;

    const Plan& mPlan;
    const Field& mHeights;
    Random mRandom;
    Settlement mSettlement;
    std::vector<int> mFactoryCounts = std::vector<int>(mPlan.colonies.size());
};

} // namespace quellan::bake::map
