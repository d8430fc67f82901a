#pragma once

#include "system/gamemode/GameMode.h"

namespace quellan {

/// Logs the player out, drops everything that holds their game, and returns to the start flow. The configuration,
/// the assets and the root screen stay.
class GameModeExit final : public GameMode {
public:
    void onEnter() override;
};

} // namespace quellan
