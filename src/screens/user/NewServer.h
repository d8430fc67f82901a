#pragma once

#include <string_view>

#include "screens/user/ServerScreen.h"

namespace quellan {

/// The servers on which the player can begin a new game.
class NewServer : public ServerScreen {
public:
    std::string_view className() const override { return "screens.user::NewServer"; }

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void refresh() { requestServers({this, &NewServer::showServers}); }
    void showServers(const Value& servers);
    void join();

    Weak<XList> mList;
};

} // namespace quellan
