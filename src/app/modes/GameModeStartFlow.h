#pragma once

#include "system/gamemode/GameMode.h"

namespace quellan {

/// Leads to the loading screen and the login. It ends when the loading screen appears, which runs without a mode.
class GameModeStartFlow final : public GameMode {
public:
    void onEnter() override;
};

} // namespace quellan
