/*
 * Turns tracking calls into sets of hit parameters and makes a RESTGA of each, which sends itself.
 * The hits go through sendHit, which drops them until init has run and whenever this object is no
 * longer valid.
 */
#include "system/dwh/GATrackingManager.h"

#include <string>
#include <string_view>
#include <utility>

#include "system/dwh/RESTGA.h"
#include "system/utils/Globals.h"

namespace quellan {

void GATrackingManager::init() {
    // On the first call this hit is dropped, because mStarted is still false. Later calls close
    // the running session with it. The flag must be set before startSession, or the opening hit
    // would be lost as well.
    stopSession();
    mStarted = true;
    startSession();
}

void GATrackingManager::trackEvent(std::string_view category, std::string_view action, std::string_view label,
                                   double value) {
    sendHit({{"t", "event"}, {"ec", category}, {"ea", action}, {"el", label}, {"ev", value}});
}

void GATrackingManager::trackPageView(std::string_view page) {
    sendHit({{"t", "screenview"}, {"dp", page}, {"dt", page}, {"cd", page}});
}

void GATrackingManager::startSession() {
    const std::string referrer = Globals::instance().getValue("referrer").toText();
    sendHit({{"t", "event"}, {"ec", "session"}, {"ea", "start"}, {"sc", "start"}, {"dr", referrer}});
}

void GATrackingManager::stopSession() {
    sendHit({{"t", "event"}, {"ec", "session"}, {"ea", "stop"}, {"sc", "end"}});
}

void GATrackingManager::sendHit(Value hit) const {
    if (mStarted && valid()) {
        make<RESTGA>(std::move(hit));
    }
}

} // namespace quellan
