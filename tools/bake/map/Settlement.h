#pragma once

#include <vector>

#include "bake/map/Field.h"

namespace quellan::bake::map {

/// The place of a colony or a factory.
struct Site {
    int id = 0;
    /// The location type; 0 is a colony.
    int type = 0;
    /// The index of its colony, in the plan and among the sites alike.
    int region = 0;
    Spot spot;
    double rotation = 0;

    bool isColony() const { return id == region + 1; }
    /// Of the level ground that it stands on.
    double radius() const { return isColony() ? 6 : 2; }
};

/// The cubic curve of a track.
struct Course {
    Spot p0, p1, p2, p3;

    Spot point(double t) const {
        const double s = 1 - t;
        return p0 * (s * s * s) + p1 * (3 * s * s * t) + p2 * (3 * s * t * t) + p3 * (t * t * t);
    }
    /// So many steps of t are each well under a unit long.
    int steps() const { return static_cast<int>(2 * distance(p0, p3)) + 1; }
};

struct Link {
    /// Indexes of sites.
    int from = 0;
    int to = 0;
    Course course;
};

/// Everything that is built on the land.
struct Settlement {
    /// The distance fields are exact up to this, and hold it everywhere else.
    static constexpr float FAR = 14;

    void add(const Site& site);
    void add(const Link& link);
    /// Levels the ground under the sites.
    void grade(Field& heights) const;

    /// The colonies come first.
    std::vector<Site> sites;
    std::vector<Link> links;
    /// For each site, the sites one link away.
    std::vector<std::vector<int>> neighbours;
    /// From the edge of the nearest site's ground, and from the middle of the nearest track.
    Field fromSite{FAR};
    Field fromTrack{FAR};
};

} // namespace quellan::bake::map
