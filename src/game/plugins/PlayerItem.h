#pragma once

#include <string>

#include "game/plugins/Item.h"
#include "support/Value.h"

namespace quellan {

/// A plugin for one of the player's own slots. It only describes its effects: the server applies them.
class PlayerItem : public Item {
public:
    explicit PlayerItem(const Value& entry)
        : Item(entry), mAttributeMods(entry["item"]["attMods"]), mPriceMods(entry["item"]["priceMods"]) {}

    ItemType itemType() const override { return ItemType::PLAYER; }
    std::string bonusText() const override;

private:
    Value mAttributeMods;
    Value mPriceMods;
};

} // namespace quellan
