#pragma once

#include <vector>

#include "system/network/IRequestHandler.h"

namespace quellan {

/// A holder of plugin slots: a transporter, or the player. Both moves go through the server.
class IItemReceiver {
public:
    virtual ~IItemReceiver() = default;

    /// The item id in each slot; 0 or less where it is empty.
    virtual const std::vector<int>& slots() const = 0;
    /// Moves the item of a slot of the inventory into one of the holder's.
    virtual void useItem(int sourceSlot, int targetSlot = 0) = 0;
    /// Moves the item of the holder's slot back into the inventory.
    virtual void removeItem(int slot = 0, IRequestHandler* button = nullptr) = 0;
};

} // namespace quellan
