#pragma once

#include <string>
#include <string_view>

#include "screens/player/PlayerContainer.h"
#include "system/UI/PooledRow.h"

namespace quellan {

/// A player who has paid into a building site.
class PlayerBuildContainer : public PooledRow<PlayerBuildContainer, PlayerContainer> {
public:
    explicit PlayerBuildContainer(XLibrary* context) : PooledRow(context, "tBuildPlayerContainer") {}

    /// Any fixed order will do: the list is no ranking.
    std::string getSortValue(std::string_view) const override { return std::to_string(playerId()); }
};

} // namespace quellan
