#include "game/plugins/Item.h"

#include "support/Bounds.h"
#include "support/Numbered.h"
#include "support/Value.h"
#include "system/locale/Loca.h"
#include "system/utils/Utils.h"

namespace quellan {

Item::Item(const Value& entry)
    : mId(entry["item"]["id"].toInt()),
      mRarity(ItemRarity{entry["item"]["rarity"].toInt()}),
      mLevel(readLevel(entry["item"]["level"])),
      mNameNumber(entry["item"]["name"].toInt()),
      mIconNumber(entry["item"]["icon"].toInt()),
      mChance(entry["chance"].toInt()),
      mMinEra(readEra(entry["item"]["minEra"])),
      mMaxEra(readEra(entry["item"]["maxEra"])),
      mSellPrice(entry["item"]["price"].toInt()) {}

std::string Item::name() const {
    return Loca::translate("SID_PLUGIN" + Utils::ndigits(mNameNumber, 4));
}

std::string Item::icon() const {
    return "plugin" + Utils::ndigits(mIconNumber, 4);
}

std::string Item::bg() const {
    return numbered("item_bg", enumValue(mRarity));
}

std::string Item::bonusText() const {
    return Loca::translate("SID_NA");
}

} // namespace quellan
