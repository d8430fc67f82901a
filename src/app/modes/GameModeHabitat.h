#pragma once

#include "app/modes/GameMode3D.h"

namespace quellan {

class XScreen;
struct XUITouchEvent;

/// Shows a player's habitat. Its camera only turns and zooms.
class GameModeHabitat final : public GameMode3D {
public:
    explicit GameModeHabitat(int playerId) : mPlayerId(playerId) {}

    GameView view() const override { return GameView::HABITAT; }
    void onEnter() override;
    void onExit() override;
    /// With the owner bar, and the picture of the button that leads back.
    bool loadAhead() override;

private:
    SceneRenderer& scene() const override;
    void onMove(Controller3DEvent&) override {}
    void onDoubleTouch(Controller3DEvent&) override {}
    void onOverviewReady();
    void onNewView();
    void onPointerMove(XUITouchEvent& event);

    Weak<XScreen> mHabitatOverview;
    int mPlayerId;
    /// A press that began outside the interface is held.
    bool mTouchDown = false;
};

} // namespace quellan
