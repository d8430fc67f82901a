#pragma once

#include <string>

#include "system/basic/Singleton.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

/// The three-way sound switch on the menu key. It mutes groups and leaves their volumes alone.
class SoundController final : public XEventDispatcher, public Singleton<SoundController> {
public:
    enum State { STATE_ALL, STATE_SOUND, STATE_NONE };

    static constexpr EventType SETTINGS_CHANGED = "settingsChanged";

    State getState() const { return mState; }
    /// Takes effect with `apply`.
    void setState(State state);
    void tell() { dispatchSimpleXEvent(SETTINGS_CHANGED); }
    /// Goes to the next state and applies it.
    void toggle();
    void apply() const;
    std::string getSoundText() const;

private:
    State mState = STATE_ALL;
};

} // namespace quellan
