#pragma once

#include "game/manager/ScoutManager.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// What hints and tutorials have picked out for the player. A value stays until something new is picked.
class TutorialTargets : public BaseObject, public Singleton<TutorialTargets> {
public:
    int researchTechId = 0;
    int investLocationId = 0;
    /// -1 while no transporter's load is low.
    int lowLoadTransporterId = -1;
    /// The route that a parked transporter is to be sent on.
    ScoutRoute route;
};

} // namespace quellan
