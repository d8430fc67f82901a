#pragma once

#include "app/modes/ModeSwitcher.h"
#include "game/manager/SessionControl.h"
#include "screens/overlay/OverlayLink.h"
#include "system/app/BaseApp.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// The game's application object: it enters the first game mode, and logs the player off.
class AppManager final : public BaseApp, public SessionControl, public Singleton<AppManager> {
public:
    void init() override;
    /// An unregistered player's credentials are erased, so the caller warns first.
    void logOff(bool thenExit = true) override;
    void endSession() override;

private:
    int playerId() override;

    ModeSwitcher mModeSwitcher;
    OverlayLink mOverlayLink;
    Hook<SessionControl> mSessionHook{*this};
};

} // namespace quellan
