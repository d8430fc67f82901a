/*
 * Fills one row of a ranking, where a missing number counts as 0 and the points are hidden unless
 * they are above 0.
 */
#include "screens/location/PlayerTransportsContainer.h"

#include "system/locale/Loca.h"

namespace quellan {

void PlayerTransportsContainer::showEntry(const Value& entry) {
    const double score = entry["score"].toNumber(0);
    setText("uiTxtRank", Loca::number(entry["rank"].toNumber(0)));
    setText("uiTxtAmount", Loca::amount(entry["amount"].toNumber(0)));
    setText("uiTxtTerraPoints", Loca::number(score));
    setVisible("uiTxtTerraPoints", score > 0);
}

} // namespace quellan
