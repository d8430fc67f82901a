/*
 * Keeps a list's sort order as a running count in the player's settings and reads the tag from it.
 */
#include "screens/transporter/SortCycle.h"

#include "game/profile/ProfileManager.h"
#include "support/Text.h"
#include "system/locale/Loca.h"

namespace quellan {

std::string_view SortCycle::tag() const {
    // The count is never reset, so the remainder picks the tag: with three tags, 7 gives the
    // second. `tags` must not be empty.
    return tags[ProfileManager::instance().getSetting(setting).toUint() % tags.size()];
}

std::string SortCycle::label() const {
    return Loca::translate("SID_TRANSPORTER_SORT") + Loca::translate(std::string(namePrefix) + toUpperCase(tag()));
}

void SortCycle::advance() const {
    ProfileManager& player = ProfileManager::instance();
    player.setSetting(setting, player.getSetting(setting).toUint() + 1);
    player.saveSettings();
}

} // namespace quellan
