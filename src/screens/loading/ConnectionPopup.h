#pragma once

#include <string_view>

#include "screens/VeskScreen.h"

namespace quellan {

/// Tells the player that a request is still waiting for its server. It closes when the answer comes; closing it earlier
/// leaves the request running.
class ConnectionPopup : public VeskScreen {
public:
    explicit ConnectionPopup(NetRequest* request);

    std::string_view className() const override { return "screens::ConnectionPopup"; }

protected:
    void setUp() override;
    void onDispose() override;

private:
    Weak<NetRequest> mRequest;
};

} // namespace quellan
