/*
 * Fills the tile from the configured base values of the transporter type that LotteryPrize derives
 * from the current phase. The stats are written in either case, but the flag given at construction
 * decides whether their block or the already-won block is visible, never both.
 */
#include "screens/mtx/LAFPreviewBonusTransporter.h"

#include "game/data/TransporterTypes.h"
#include "screens/mtx/LotteryPrize.h"
#include "system/locale/Loca.h"

namespace quellan {

void LAFPreviewBonusTransporter::setUp() {
    XContainer::setUp();
    using enum TransporterAttributeType;
    const int type = LotteryPrize::bonusTransporterType();
    const TransporterType& model = TransporterTypes::getConfigData(type);
    setImage("uiImgIcon", TransporterTypes::getTransporterIcon(type));
    setText("uiTxtTransporterName", TransporterTypes::getTypeName(type));
    setText("uiTxtSpeed", Loca::speed(model.base(SPEED) * TransporterTypes::speedFactor()));
    setText("uiTxtCapacity", Loca::number(roundHalfUp(model.base(CAPACITY))));
    // The base values of reliability and efficiency are multiplied by 100 before formatting, so
    // 0.85 is passed on as 85.
    setText("uiTxtReliability", Loca::percentage(model.base(RELIABILITY) * 100));
    setText("uiTxtEfficiency", Loca::percentage(model.base(EFFICIENCY) * 100));

    setVisible("uiStatBlock", !mAlreadyWon);
    setVisible("uiAlreadyWonBlock", mAlreadyWon);
    if (mAlreadyWon) {
        findSafe("uiImgPreviewExtra").applyTemplate("tGray");
        findSafe("uiImgPreviewBG").applyTemplate("tGray");
    }
}

} // namespace quellan
