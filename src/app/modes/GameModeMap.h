#pragma once

#include "app/modes/GameMode3D.h"

namespace quellan {

/// Shows the planet. The first one to be entered starts the world.
class GameModeMap final : public GameMode3D {
public:
    /// Enters a new map mode, unless one is current.
    static void force() { gameModes().forceMap(); }

    GameView view() const override { return GameView::MAP; }
    void onEnter() override;

private:
    SceneRenderer& scene() const override;
    void comeIntoView() override;
    /// The world moves its camera itself, before it picks what to show.
    void moveCamera() override {}
    void onTouch(Controller3DEvent& event);
};

} // namespace quellan
