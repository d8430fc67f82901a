#include "game/profile/Attribute.h"

#include <algorithm>
#include <utility>

namespace quellan {

void Attribute::addMod(double add, double factor, std::string cause) {
    const auto held = std::ranges::find(mMods, cause, &AttributeMod::cause);
    (held == mMods.end() ? mMods.emplace_back() : *held) = {add, factor, std::move(cause)};
}

double Attribute::totalBonus() const {
    return sumOf(&AttributeMod::add);
}

double Attribute::totalMod() const {
    return sumOf(&AttributeMod::factor);
}

double Attribute::sumOf(double AttributeMod::*part) const {
    double sum = 0;
    for (const AttributeMod& mod : mMods) {
        sum += mod.*part;
    }
    return sum;
}

} // namespace quellan
