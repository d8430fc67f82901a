#pragma once

#include <string>
#include <vector>

#include "game/data/TransporterUpgrade.h"
#include "game/plugins/Item.h"

namespace quellan {

/// A plugin for a transporter's slot.
class TransporterItem : public Item {
public:
    explicit TransporterItem(const Value& entry);

    const std::vector<TransporterUpgrade>& upgrades() const { return mUpgrades; }
    /// That of the first upgrade of the attribute that has one; neutral without any.
    Modifier modifierOf(TransporterAttributeType attribute) const;
    double capacityAdd() const { return modifierOf(TransporterAttributeType::CAPACITY).add; }
    double capacityFactor() const { return modifierOf(TransporterAttributeType::CAPACITY).factor; }

    ItemType itemType() const override { return ItemType::TRANSPORTER; }
    std::string bonusText() const override;

private:
    std::vector<TransporterUpgrade> mUpgrades;
};

} // namespace quellan
