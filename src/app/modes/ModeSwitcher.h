#pragma once

#include "screens/GameModes.h"

namespace quellan {

/// Switches the game modes for the screens, for as long as it lives.
class ModeSwitcher final : public GameModes {
public:
    GameView view() const override;
    bool arriving() const override;
    Base3D* cameraTarget(GameView view) override;
    CameraController* cameraController() override;
    void loadGame() override;
    void showMap() override;
    void showHabitat(int playerId) override;
    void showResearch(int era, int targetTech, int playerId) override;

private:
    Hook<GameModes> mHook{*this};
};

} // namespace quellan
