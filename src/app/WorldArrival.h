#pragma once

#include "system/basic/BaseObject.h"
#include "system/basic/Singleton.h"
#include "system/load/LoadWait.h"

namespace quellan {

/// Ends the wait for the map, whichever mode is current by then: it uncovers the world once all of it is there, or says
/// why there is none. It goes with the world.
class WorldArrival final : public BaseObject, public Singleton<WorldArrival> {
protected:
    void setUp() override;

private:
    void uncoverWhenLoaded();
    void onFailed();

    LoadWait mWait;
};

} // namespace quellan
