#pragma once

#include <string_view>

#include "screens/user/ServerScreen.h"

namespace quellan {

class KeyEvent;

/// After the login: the servers on which the player plays, then those that are new to them.
class ServerList : public ServerScreen {
public:
    std::string_view className() const override { return "screens.user::ServerList"; }

    void onButtonClick(XButton& button) override;

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void refresh() { requestServers({this, &ServerList::showServers}); }
    void showServers(const Value& servers);
    void showMetaRank(NetRequest& request);

    void onKeyDown(KeyEvent& event);
    bool loggingIn() const { return !findSafe("uiBtOk").enabled(); }
    void enterSelectedServer();
    void onLoginAnswer(NetRequest& request);
    void logOut();

    Weak<XList> mList;
};

} // namespace quellan
