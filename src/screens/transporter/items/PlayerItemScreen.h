#pragma once

#include <string_view>

#include "screens/transporter/items/ItemScreen.h"

namespace quellan {

/// One of the player's own plugin slots.
class PlayerItemScreen : public ItemScreen {
public:
    explicit PlayerItemScreen(IItemReceiver* receiver, int targetSlot = 0)
        : ItemScreen(receiver, ItemType::PLAYER, targetSlot) {}
    std::string_view className() const override { return "screens.transporter::PlayerItemScreen"; }

protected:
    void setUp() override;
};

} // namespace quellan
