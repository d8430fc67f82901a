/*
 * Filters the prize list down to the tile's own type and writes each match into the next numbered
 * text field.
 */
#include "screens/mtx/LAFPreview.h"

#include "screens/mtx/LotteryPrize.h"
#include "support/Numbered.h"

namespace quellan {

void LAFPreview::setUp() {
    XContainer::setUp();
    int line = 0;
    for (const Value& prize : mPrizes.items()) {
        if (prize["prizeType"].toInt() == enumValue(mType)) {
            // The dereference relies on the type being one of the four resource types the
            // subclasses pass, for which describe() returns a prize.
            setText(numbered("uiTxtReward", line++), LotteryPrize::describe(mType, prize["item"])->value);
        }
    }
}

} // namespace quellan
