/*
 * Lists the player's servers after the login and enters the selected one. A server played before
 * leads straight to a login and the game, a new one to the choice of a colony. The disabled
 * "uiBtOk" is the mark of a running login: loggingIn() reads it, and both the buttons and the
 * Enter key are held back by it. Without any server played before, the screen gives way to
 * NewServer.
 */
#include "screens/user/ServerList.h"

#include <vector>

#include "game/profile/ProfileManager.h"
#include "platform/window/Keys.h"
#include "screens/Help.h"
#include "screens/PopUp.h"
#include "screens/ShortInfo.h"
#include "screens/user/Login.h"
#include "screens/user/MetaList.h"
#include "screens/user/NewServer.h"
#include "screens/user/SelectColony.h"
#include "screens/user/ServerContainer.h"
#include "screens/user/StartFlow.h"
#include "system/UI/XButton.h"
#include "system/input/InputManager.h"
#include "system/input/KeyEvent.h"
#include "system/locale/Loca.h"
#include "system/network/NetRequest.h"
#include "system/network/ServerManager.h"
#include "system/utils/Globals.h"

namespace quellan {

namespace {

constexpr int META_RANKS_ASKED = 7;

} // namespace

void ServerList::setUp() {
    ServerScreen::setUp();
    trackPageView();
    load("ServerList.xml");
    onClick("uiBtOk", &ServerList::enterSelectedServer);
    onClick("uiBtRefresh", &ServerList::refresh);
    onClick("uiBtNew", [] { StartFlow::show(make<NewServer>()); });
    onClick("uiBtMetaList", [] { StartFlow::showOnRoot(make<MetaList>()); });
    onClick("uiBtClose", &ServerList::logOut);
}

void ServerList::onLoadComplete() {
    ServerScreen::onLoadComplete();
    // Must be set before refresh(), whose answer is put into this list.
    mList = findList("uiList");
    registerXEventListener(InputManager::instance(), KeyEvent::KEY_DOWN, &ServerList::onKeyDown);
    setPlainText("uiTxtName", ProfileManager::instance().displayName());
    requestMetaRanking(0, META_RANKS_ASKED, &ServerList::showMetaRank);
    refresh();
}

/// A running login brings a session of the chosen server, so no other may be chosen meanwhile.
void ServerList::onButtonClick(XButton& button) {
    if (!loggingIn() || button.name() == "uiBtHelp") {
        ServerScreen::onButtonClick(button);
    }
}

void ServerList::showMetaRank(NetRequest& request) {
    const Value& ranking = request.data();
    // Kept in the globals as well, where it outlasts this screen.
    Globals::instance().setValue("metaPos", ranking["pos"]);
    setText("uiTxtMetaRank", translate("SID_X_OF_Y", {ranking["pos"].toInt(), ranking["all"].toInt()}));
    setText("uiTxtMetaScore", Loca::number(ranking["ownScore"]["xp"].toNumber(0)));
}

void ServerList::showServers(const Value& servers) {
    // The refresh button leads here again, so the old rows have to go first.
    mList->clearList(true);
    std::vector<Value> newServers;
    for (const Value& server : servers.items()) {
        if (ServerContainer::isNew(server)) {
            newServers.push_back(server);
        } else {
            ServerContainer* row = mList->addContainer(make<ServerContainer>(this, server));
            // Picks the first row, which is already counted in the length here. ServerContainer
            // refuses the selection while its server is offline, so the list can start with
            // nothing selected.
            row->setSelected(mList->length() == 1);
        }
    }
    if (mList->length() == 0) {
        // The answer may arrive after the screen has closed, and must not open another one then.
        if (!isClosed()) {
            StartFlow::show(make<NewServer>());
        }
        return;
    }
    // The separator stands between the two groups, so it is left out when there are no new
    // servers.
    if (!newServers.empty()) {
        mList->addContainer(make<XContainer>(this, templateLayout("tSeperator")));
    }
    for (const Value& server : newServers) {
        mList->addContainer(make<ServerContainer>(this, server));
    }
}

void ServerList::onKeyDown(KeyEvent& event) {
    // While a dialog or the help lies on top, Enter must not start a login beneath it.
    if (event.keyCode() == platform::keys::ENTER && !isScreenOpen<PopUp>() && !isScreenOpen<Help>()) {
        enterSelectedServer();
    }
}

void ServerList::enterSelectedServer() {
    // Asked here too, since the Enter key does not come through onButtonClick().
    if (loggingIn() || isClosed()) {
        return;
    }
    const auto* row = ChoiceRow::firstSelected<ServerContainer>(*mList);
    if (!row) {
        ShortInfo::info("SID_SI_SELECT_SERVER_FIRST");
        return;
    }
    // Comes before both ways on: SelectColony asks for its colonies without naming a server, and
    // relies on the one stored here.
    selectServer(row->serverData());
    if (row->newServer()) {
        StartFlow::show(make<SelectColony>());
        return;
    }
    ProfileManager& profile = ProfileManager::instance();
    // The button stays locked as long as the request runs, which is what loggingIn() goes by.
    findButton("uiBtOk")->lockFor(*profile.loginVesk(profile.token(), true, {this, &ServerList::onLoginAnswer}));
}

// On a failure the screen stays open with the error, so that the player can try again or choose
// another server.
void ServerList::onLoginAnswer(NetRequest& request) {
    if (request.succeeded()) {
        close();
        gameModes().loadGame();
    } else {
        onStartFailed(request);
    }
}

void ServerList::logOut() {
    ProfileManager::instance().logout();
    // The token for requests is held apart from the profile's and has to be cleared on its own.
    ServerManager::instance().setToken({});
    StartFlow::show(make<Login>());
}

} // namespace quellan
