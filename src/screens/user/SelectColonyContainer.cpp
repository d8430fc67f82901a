/*
 * Fills the row of a colony with its name and either its number of citizens or, in brackets, the
 * word for full, and restyles that state text when the row is recommended.
 */
#include "screens/user/SelectColonyContainer.h"

#include <fmt/core.h>

#include <string>

namespace quellan {

void SelectColonyContainer::setUp() {
    ChoiceRow::setUp();
    setText("uiTxtName", nameKey());
    setText("uiTxtState", full() ? translate("SID_IN_BRACKETS", {translate("SID_FULL")})
                                 : fmt::format("{}: {}", translate("SID_CITIZEN"), numPlayer()));
}

std::string SelectColonyContainer::nameKey() const {
    // Padded to two digits: 7 gives "SID_COLONY_07" and 12 gives "SID_COLONY_12". It is a text
    // key, which the map pin's tooltip uses too.
    return fmt::format("SID_COLONY_{:02}", mColony["colName"].toInt());
}

void SelectColonyContainer::setRecommended(bool recommended) {
    ChoiceRow::setRecommended(recommended);
    findSafe("uiTxtState").applyTemplate(recommended ? "tStateRecommended" : "tStateAlone");
}

} // namespace quellan
