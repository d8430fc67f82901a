#pragma once

#include <string>
#include <vector>

#include "support/Value.h"

namespace quellan {

/// One thing that a building does for its owner, ready to be shown.
struct BuildingBonus {
    std::string label;
    double value = 0;
    std::string formatedValue;

    std::string string() const { return label + ": " + formatedValue; }
};

/// What a building of this configuration gives at a level: its production, or else its price bonus, or else its
/// effects.
std::vector<BuildingBonus> buildingBoni(const Value& config, int level);

} // namespace quellan
