/*
 * Keeps fonts by family name and falls back on the built-in one, registering it when a lookup
 * misses.
 */
#include "system/app/display/StageFonts.h"

#include <string_view>

#include "support/Embedded.h"

namespace quellan {

void StageFonts::registerFont(std::string_view family, std::string_view file) {
    // A family that is already present keeps its first font, so repeated misses can register the
    // built-in one again.
    mFonts.try_emplace(std::string(family), file);
}

void StageFonts::registerBuiltInFont() {
    registerFont(BUILT_IN_FAMILY, embeddedFile("Play-Regular.ttf").value_or(""));
}

platform::Font& StageFonts::font(std::string_view family) {
    if (const auto found = mFonts.find(family); found != mFonts.end()) {
        return found->second;
    }
    registerBuiltInFont();
    return mFonts.find(BUILT_IN_FAMILY)->second;
}

} // namespace quellan
