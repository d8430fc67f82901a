/*
 * Converts between attributes and their spellings through one table, whose positions equal the
 * enumerators' values because both are expanded from the same list.
 */
#include "system/UI/enums/Attrib.h"

#include <algorithm>
#include <array>
#include <cstddef>

namespace quellan {
namespace {

#define QUELLAN_ATTRIB_KEY(id, key) std::string_view{key},
constexpr std::array KEYS{QUELLAN_ATTRIBS(QUELLAN_ATTRIB_KEY)};
#undef QUELLAN_ATTRIB_KEY

} // namespace

std::string_view attribName(Attrib attrib) {
    return KEYS[static_cast<std::size_t>(attrib)];
}

std::optional<Attrib> attribByName(std::string_view key) {
    const auto found = std::find(KEYS.begin(), KEYS.end(), key);
    if (found == KEYS.end()) {
        return std::nullopt;
    }
    // The index is the value: "template" stands second, so it gives 1, which is Template.
    return static_cast<Attrib>(found - KEYS.begin());
}

} // namespace quellan
