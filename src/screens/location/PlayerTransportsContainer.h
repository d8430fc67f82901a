#pragma once

#include "screens/player/PlayerContainer.h"
#include "system/UI/PooledRow.h"

namespace quellan {

/// A player in the ranking of those who transport a good at a location.
class PlayerTransportsContainer : public PooledRow<PlayerTransportsContainer, PlayerContainer> {
public:
    explicit PlayerTransportsContainer(XLibrary* context) : PooledRow(context, "tDeliverPlayerContainer") {}

protected:
    void showEntry(const Value& entry) override;
};

} // namespace quellan
