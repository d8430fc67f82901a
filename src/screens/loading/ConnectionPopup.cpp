/*
 * Ties a waiting notice to one request: the response event closes it, and so does its button,
 * without touching the request.
 */
#include "screens/loading/ConnectionPopup.h"

#include "system/load/LoadingManager.h"
#include "system/network/NetRequest.h"

namespace quellan {

ConnectionPopup::ConnectionPopup(NetRequest* request)
    : VeskScreen({.closeable = false, .closeScreens = false}), mRequest(request) {}

void ConnectionPopup::setUp() {
    VeskScreen::setUp();
    registerXEventListener(mRequest, NetRequest::RESPONSE_EVENT, &ConnectionPopup::close);
    trackPageView();
    block();
    load("ConnectionPopup.xml");
    onClick("uiBtReload", &ConnectionPopup::close);
}

void ConnectionPopup::onDispose() {
    // With no cache left there is nothing to free, and none is created just for that.
    if (LoadingManager* cache = LoadingManager::existing()) {
        cache->disposeData("compress/ted_cable.atf");
    }
    VeskScreen::onDispose();
}

} // namespace quellan
