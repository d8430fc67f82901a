#pragma once

#include "system/gamemode/GameMode.h"

namespace quellan {

class Splash;

/// The first mode. Behind the splash it starts the GPU and the interface and loads the fonts; then the start flow
/// takes over.
class GameModeBoot final : public GameMode {
public:
    void onEnter() override;
    void onExit() override;

protected:
    void onDispose() override;

private:
    void onRendererReady();
    void onUIReady();
    void onUILoadFinished(XEvent& event);

    Ref<Splash> mSplash;
};

} // namespace quellan
