/*
 * Maps alignment words to enumerators and back by their position in one table.
 */
#include "system/UI/enums/XAlign.h"

#include <algorithm>
#include <array>
#include <cstddef>

namespace quellan {
namespace {

// Must keep the order and count of XAlign, since both functions cast between index and enumerator:
// "left" at 1 is XAlign::Left.
constexpr std::array<std::string_view, 9> WORDS{"",       "left",  "right",    "top",       "bottom",
                                                "center", "block", "vertical", "horizontal"};

} // namespace

XAlign alignByName(std::string_view word) {
    const auto found = std::find(WORDS.begin(), WORDS.end(), word);
    return found == WORDS.end() ? XAlign::None : static_cast<XAlign>(found - WORDS.begin());
}

std::string_view alignName(XAlign align) {
    return WORDS[static_cast<std::size_t>(align)];
}

} // namespace quellan
