#pragma once

#include <string>

#include "game/manager/ScoutManager.h"
#include "system/UI/XContainer.h"

namespace quellan {

/// One run that the scout suggests.
class ScoutRouteContainer : public XContainer {
public:
    static constexpr EventType SELECT = "ScoutRouteContainer::select";

    ScoutRouteContainer(XLibrary* context, const ScoutRoute& route);

    GoodType goodType() const { return mRoute.goodType; }
    int producerId() const { return mRoute.producer; }
    int receiverId() const { return mRoute.receiver; }

protected:
    void setUp() override;

private:
    /// `end` is "Producer" or "Receiver", as in the elements' names.
    void showEnd(const std::string& end, int locationId);

    ScoutRoute mRoute;
};

} // namespace quellan
