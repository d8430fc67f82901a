/*
 * Condenses connection events into one grade and shows it as a signal icon. Errors, disconnections
 * and ping timeouts count as offline, a ping is graded by its value, and a login counts as
 * perfect. All of them end in setQuality(), which sets the look and the target opacity; update()
 * then moves the opacity towards it frame by frame.
 */
#include "screens/overlay/ConnectionQuality.h"

#include <cstdint>
#include <utility>

#include "game/manager/ServerEventManager.h"
#include "screens/overlay/Approach.h"
#include "support/Numbered.h"
#include "system/network/ServerManager.h"
#include "system/network/WebsocketManager.h"

namespace quellan {

namespace {

constexpr std::uint32_t COLOR_TROUBLE = 0xFF0000;
constexpr std::uint32_t COLOR_FINE = 0x0FFFFF;
// In opacity per second, so a full fade from 1 to 0 takes ten seconds.
constexpr double FADE_PER_SECOND = 0.1;

} // namespace

ConnectionQuality::ConnectionQuality(XLibrary* context)
    : XImage(context, inlineLayout(R"(<image name="uiConnectionQuality" template="tConnectionQuality"/>)")) {}

void ConnectionQuality::setUp() {
    XImage::setUp();
    registerXEventListener(WebsocketManager::instance(), WebsocketManager::CONNECTION_ERROR,
                           &ConnectionQuality::onOffline);
    registerXEventListener(ServerManager::instance(), ServerManager::IO_ERROR, &ConnectionQuality::onOffline);
    ServerEventManager& channel = ServerEventManager::instance();
    registerXEventListener(channel, ServerEventManager::DISCONNECTED, &ConnectionQuality::onOffline);
    registerXEventListener(channel, ServerEventManager::PING_TIMEOUT, &ConnectionQuality::onOffline);
    registerXEventListener(channel, ServerEventManager::PING, &ConnectionQuality::onPing);
    registerXEventListener(channel, ServerEventManager::LOGGED_IN, [this] { setQuality(QUALITY_PERFECT); });
    // The grade starts at -1, so this call passes the check for repeats and draws the icon.
    setQuality(QUALITY_PERFECT);
}

void ConnectionQuality::onPing(XEvent& event) {
    setQuality(event.data.toNumber() < ServerEventManager::PING_TIMEOUT_VALUE ? QUALITY_PERFECT : QUALITY_BAD);
}

void ConnectionQuality::setQuality(int quality) {
    // A repeated grade ends here, so regular good pings don't bring a faded icon back.
    if (std::exchange(mQuality, quality) == quality) {
        return;
    }
    const bool trouble = quality == QUALITY_OFFLINE || quality == QUALITY_BAD;
    XImage* icon = findImage("uiImgConnectionQuality");
    icon->setAnimation({});
    icon->setAnimation(trouble ? "notify" : "");
    icon->setColor(trouble ? COLOR_TROUBLE : COLOR_FINE);
    icon->setImage(numbered("icon_signal", quality));
    mFadeTarget = trouble ? 1 : 0;
    // Each change starts fully opaque, and only a target of 0 lets it fade.
    setAlpha(1);
}

void ConnectionQuality::update() {
    setAlpha(approach(alpha(), mFadeTarget, FADE_PER_SECOND));
    XImage::update();
}

} // namespace quellan
