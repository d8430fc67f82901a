/*
 * Offers the servers that are new and have not ended, and passes the chosen one on to the choice
 * of a colony. refresh() requests the servers, once after loading and then at each tap on its
 * button, and showServers() builds the list anew from the answer.
 */
#include "screens/user/NewServer.h"

#include "screens/user/Login.h"
#include "screens/user/SelectColony.h"
#include "screens/user/ServerContainer.h"
#include "screens/user/StartFlow.h"
#include "system/utils/Globals.h"

namespace quellan {

namespace {

/// The launch parameter "s" names a line of servers, which the list may give as a number.
bool isOfLaunchLine(const Value& server) {
    const Value wanted = Globals::instance().getValue("s");
    const Value& line = server["line"];
    return wanted.isSet() && (line.isNumber() ? line.toNumber() == wanted.toNumber() : line == wanted);
}

} // namespace

void NewServer::setUp() {
    ServerScreen::setUp();
    trackPageView();
    load("NewServer.xml");
    onClick("uiBtOk", &NewServer::join);
    onClick("uiBtRefresh", &NewServer::refresh);
    onClick("uiBtClose", [] { StartFlow::show(make<Login>()); });
}

void NewServer::onLoadComplete() {
    ServerScreen::onLoadComplete();
    // Set before refresh(), as showServers() fills the list through it.
    mList = findList("uiList");
    refresh();
}

void NewServer::showServers(const Value& servers) {
    mList->clearList(true);
    for (const Value& server : servers.items()) {
        if (ServerContainer::isNew(server) && !server["hasEnded"].truthy()) {
            // The length is 0 only for the first row that is added, so a list with rows has a
            // recommended one even when no server is of the launch line.
            const bool recommended = mList->length() == 0 || isOfLaunchLine(server);
            ServerContainer* row = mList->addContainer(make<ServerContainer>(this, server));
            row->setRecommended(recommended);
            row->setSelected(recommended);
        }
    }
    setVisible("uiTxtNoServer", mList->length() == 0);
    setEnabled("uiBtOk", mList->length() > 0);
}

void NewServer::join() {
    if (const auto* row = ChoiceRow::firstSelected<ServerContainer>(*mList)) {
        selectServer(row->serverData());
        StartFlow::show(make<SelectColony>());
    }
}

} // namespace quellan
