#pragma once

#include "system/basic/BaseObject.h"

namespace quellan {

/// What the `ScheduleManager` needs of the game modes and the screens.
class ScheduleEditor {
public:
    virtual ~ScheduleEditor() = default;

    /// Switches to the map mode, unless that is the mode.
    virtual void forceMapMode() {}
    /// Puts the schedule screen on the root screen: the given one, or without it a new one. Returns the screen.
    virtual BaseObject* showScreen(BaseObject* /*screen*/) { return nullptr; }
};

} // namespace quellan
