#pragma once

#include "system/clock/IClockObject.h"
#include "system/gamestate/GameState.h"

namespace quellan {

/// What the client is doing as a whole: booting, loading, showing the map, and so on. A mode that has been left and
/// that nobody else holds is disposed after the frame.
class GameMode : public GameState, public IClockObject {
public:
    virtual void onEnter() {}
    virtual void onExit() {}
    void update() override {}
};

} // namespace quellan
