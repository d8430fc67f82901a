#pragma once

#include "system/gamemode/GameMode.h"

namespace quellan {

/// The first mode. Behind the splash it starts the GPU and the interface and loads the fonts; then the start flow
/// takes over.
class GameModeBoot final : public GameMode {
public:
    void onEnter() override;

private:
    void onRendererReady();
    void onUIReady();
    void onUILoadFinished(XEvent& event);
};

} // namespace quellan
