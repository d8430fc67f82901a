#include "screens/factory/PlayerInvestContainer.h"

#include "system/locale/Loca.h"

namespace quellan {

void PlayerInvestContainer::showEntry(const Value& entry) {
    setText("uiTxtAmount", Loca::currency(entry["amount"].toNumber(0)));
    setText("uiTxtTerraPoints", Loca::number(entry["tp"].toNumber(0)));
    setText("uiTxtTime", Loca::time(entry["waitTimeResult"].toNumber(0)));
    setText("uiTxtShare", Loca::percentage(100 * entry["share"].toNumber(0), 1));
}

} // namespace quellan
