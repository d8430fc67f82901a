#pragma once

#include <string>
#include <string_view>

namespace quellan {

class Location;

/// Where a location stands between the experience at which its level began and that of the next.
struct Growth {
    /// `kind` is the section of the settings: "factory" or "colony".
    Growth(const Location& location, std::string_view kind);

    /// Not clamped; 0 for a level without a span.
    double progress() const { return end > start ? (xp - start) / (end - start) : 0; }
    /// "120/400 (+15)". A loss is not shown at the bottom of a level, where there is nothing to lose.
    std::string text() const;

    // Reals, since experience can be any `int` and differences of it need more room.
    double xpPerLevel;
    double start;
    double end;
    double xp;
    int xpAdded;
};

} // namespace quellan
