/*
 * Gives dispatchers a plain integer state and defines the event that describes a change of it.
 */
#pragma once

#include "system/events/XEventDispatcher.h"

namespace quellan {

struct GameStateChangeEvent : XEvent {
    static constexpr EventType CHANGE_EVENT = "gameStateChanged";

    GameStateChangeEvent(int to, int from) : XEvent(CHANGE_EVENT), newState(to), oldState(from) {}

    int newState;
    int oldState;
};

/// A dispatcher with a numbered state.
class GameState : public XEventDispatcher {
public:
    int state() const { return mState; }
    // Only stores the number. No GameStateChangeEvent is sent from here.
    void setState(int state) { mState = state; }

private:
    int mState = 0;
};

} // namespace quellan
