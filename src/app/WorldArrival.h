#pragma once

#include "system/basic/BaseObject.h"
#include "system/basic/Singleton.h"
#include "system/load/LoadWait.h"

namespace quellan {

class World;

/// Ends the wait for the map, whichever mode is current by then: it uncovers the world once all of it is there, or says
/// why there is none. It goes with the world.
class WorldArrival final : public BaseObject, public Singleton<WorldArrival> {
public:
    /// May be called any number of times.
    void await(World& world);

private:
    void uncoverWhenLoaded();
    void onFailed();

    LoadWait mWait;
};

} // namespace quellan
