#pragma once

#include <string>

#include "enums/ItemRarity.h"
#include "enums/ItemType.h"

namespace quellan {

class Value;

/// An entry of the item catalogue. It never changes once it is made.
class Item {
public:
    /// From a catalogue entry: `chance`, and the record `item`.
    explicit Item(const Value& entry);
    virtual ~Item() = default;

    int id() const { return mId; }
    ItemRarity rarity() const { return mRarity; }
    int level() const { return mLevel; }
    /// Above 0 when the lottery can give it.
    int chance() const { return mChance; }
    int minEra() const { return mMinEra; }
    int maxEra() const { return mMaxEra; }
    int sellPrice() const { return mSellPrice; }

    /// Translated.
    std::string name() const;
    std::string icon() const;
    /// The image behind the icon, which shows the rarity.
    std::string bg() const;

    virtual ItemType itemType() const { return ItemType::RESOURCE; }
    /// What the item does, translated, one effect to a line.
    virtual std::string bonusText() const;

private:
    int mId;
    ItemRarity mRarity;
    int mLevel;
    int mNameNumber;
    int mIconNumber;
    int mChance;
    int mMinEra;
    int mMaxEra;
    int mSellPrice;
};

} // namespace quellan
