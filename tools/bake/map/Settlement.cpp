/*
 * Keeps the distance fields and the neighbour lists in step with the sites and links as they are
 * added, and levels the ground beneath the sites. Both ends of a link must have been added before
 * it, since it is entered in their neighbour lists.
 */
#include "bake/map/Settlement.h"

#include <algorithm>

#include "bake/toolbox/Color.h"

namespace quellan::bake::map {

void Settlement::add(const Site& site) {
    sites.push_back(site);
    neighbours.emplace_back();
    fromSite.edit({site.spot, site.radius() + FAR},
                  [&](double known, double away) { return std::min(known, away - site.radius()); });
}

void Settlement::add(const Link& link) {
    // Nothing keeps further than this from a track.
    constexpr double MARKED = 5;
    links.push_back(link);
    neighbours[link.from].push_back(link.to);
    neighbours[link.to].push_back(link.from);
    const int steps = link.course.steps();
    for (int step = 0; step <= steps; ++step) {
        fromTrack.markDistance({link.course.point(1.0 * step / steps), MARKED});
    }
}

void Settlement::grade(Field& heights) const {
    constexpr double RAMP = 3;
    for (const Site& site : sites) {
        // Taken before the edit, which changes the heights around this very spot.
        const double level = heights.sample(site.spot);
        heights.edit({site.spot, site.radius() + RAMP}, [&](double height, double away) {
            return mix(level, height, smoothStep(0, RAMP, away - site.radius()));
        });
    }
}

} // namespace quellan::bake::map
