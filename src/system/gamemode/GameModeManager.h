#pragma once

#include <vector>

#include "system/basic/Singleton.h"
#include "system/gamemode/GameMode.h"

namespace quellan {

/// Sent after every switch, when the new mode has been entered. Either mode may be null.
struct GameModeChangeEvent : XEvent {
    static constexpr EventType CHANGE_EVENT = "GameModeChangeEvent";

    GameModeChangeEvent(GameMode* entered, GameMode* left) : XEvent(CHANGE_EVENT), newMode(entered), oldMode(left) {}

    GameMode* newMode;
    GameMode* oldMode;
};

/// Holds the current game mode and updates it every frame.
class GameModeManager : public XEventDispatcher, public IClockObject, public Singleton<GameModeManager> {
public:
    GameMode* gameMode() const { return mGameMode; }

    /// Leaves the current mode and enters the given one, which may be the same or none. A switch that is asked for
    /// during another takes place when that one is through.
    void setGameMode(Ref<GameMode> mode);

    void update() override;

protected:
    void setUp() override;

private:
    void switchTo(const Ref<GameMode>& mode);

    Ref<GameMode> mGameMode;
    /// The switch under way, then those that wait for it.
    std::vector<Ref<GameMode>> mSwitches;
};

} // namespace quellan
