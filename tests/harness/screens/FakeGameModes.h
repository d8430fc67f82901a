#pragma once

#include <fmt/core.h>

#include <array>
#include <cstddef>
#include <string>
#include <utility>
#include <vector>

#include "screens/GameModes.h"
#include "system/gamemode/GameModeManager.h"
#include "system/math/Base3D.h"

namespace quellan::test {

/// Stands in for the game modes while it lives: it notes and announces each switch, and shows no scene.
class FakeGameModes : public GameModes {
public:
    GameView view() const override { return mView; }
    Base3D* cameraTarget(GameView view) override {
        return &mTargets[static_cast<std::size_t>(view == GameView::NONE ? GameView::MAP : view)];
    }

    void loadGame() override { enter(GameView::NONE, "load"); }
    void showMap() override { enter(GameView::MAP, "map"); }
    void showHabitat(int playerId) override { enter(GameView::HABITAT, fmt::format("habitat {}", playerId)); }
    void showResearch(int era, int targetTech, int playerId) override {
        enter(GameView::RESEARCH, fmt::format("research {} {} {}", era, targetTech, playerId));
    }

    /// Such as "load", "map", "habitat 7" and "research 2 -1 -1".
    std::vector<std::string> switches;

private:
    void enter(GameView view, std::string description) {
        mView = view;
        switches.push_back(std::move(description));
        GameModeManager::instance().setGameMode(make<GameMode>());
    }

    GameView mView = GameView::NONE;
    std::array<Base3D, 4> mTargets;
    Hook<GameModes> mHook{*this};
};

} // namespace quellan::test
