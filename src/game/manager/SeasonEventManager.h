#pragma once

#include "system/basic/Singleton.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

/// Decides once, by the device's local date, whether the world wears a seasonal look.
class SeasonEventManager : public XEventDispatcher, public Singleton<SeasonEventManager> {
public:
    enum Event { NONE = 0, WINTER = 1 };

    Event currentEvent() const { return mCurrentEvent; }

protected:
    void setUp() override;

private:
    Event mCurrentEvent = NONE;
};

} // namespace quellan
