/*
 * Works out a location's experience within its current level and words it for display.
 */
#include "screens/location/Growth.h"

#include <fmt/core.h>

#include "game/world/entities/Location.h"
#include "screens/location/EconomyDisplay.h"
#include "support/GameRules.h"
#include "system/config/ConfigManager.h"
#include "system/locale/Loca.h"

namespace quellan {

Growth::Growth(const Location& location, std::string_view kind)
    : xpPerLevel(ConfigManager::settings()[kind]["xpPerLevel"].toNumber(0)),
      start(xpToReach(location.level(), xpPerLevel)),
      end(xpToReach(location.level() + 1, xpPerLevel)),
      xp(location.xp()),
      xpAdded(location.xpAdded()) {}

std::string Growth::text() const {
    // A loss is not shown once progress is at zero: with xp and start both 1,000, end 1,500 and a
    // change of -20, the text ends in "(+0)".
    const int change = xpAdded < 0 && progress() <= 0 ? 0 : xpAdded;
    return fmt::format("{}/{} ({})", Loca::number(xp - start), Loca::number(end - start), signedNumber(change));
}

} // namespace quellan
