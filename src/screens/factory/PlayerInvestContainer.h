#pragma once

#include "screens/player/PlayerContainer.h"
#include "system/UI/PooledRow.h"

namespace quellan {

/// An investor of a factory, with what they have put in and the wait that it has bought them.
class PlayerInvestContainer : public PooledRow<PlayerInvestContainer, PlayerContainer> {
public:
    explicit PlayerInvestContainer(XLibrary* context) : PooledRow(context, "tInvestPlayerContainer") {}

protected:
    /// The server's record, with its `share` of all investments added.
    void showEntry(const Value& entry) override;
};

} // namespace quellan
