#pragma once

#include "enums/PlayerResourceType.h"
#include "system/events/XEvent.h"

namespace quellan {

/// Reports the change of one of the player's resources.
struct ResourceEvent : XEvent {
    ResourceEvent(EventType eventType, PlayerResourceType resource, double amount, double delta)
        : XEvent(eventType), resourceType(resource), resourceAmount(amount), resourceDelta(delta) {}

    ResourceEvent& setTo(PlayerResourceType resource, double amount, double delta) {
        resourceType = resource;
        resourceAmount = amount;
        resourceDelta = delta;
        return *this;
    }

    PlayerResourceType resourceType;
    double resourceAmount;
    /// New minus old. NaN for a resource's first amount, which is no gain.
    double resourceDelta;
};

} // namespace quellan
