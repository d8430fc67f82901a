#pragma once

#include "support/Hook.h"

namespace quellan {

class CameraController;
struct Base3D;

/// The 3D scene that the current mode shows.
enum class GameView { NONE, MAP, HABITAT, RESEARCH };

/// How screens switch and query the game modes, which live a layer above them: `gameModes().forceMap()`.
/// `GameModeManager` announces every switch.
class GameModes {
public:
    /// For `showResearch`: the current era, no target, the own player.
    static constexpr int DEFAULT = -1;

    virtual ~GameModes() = default;

    /// `NONE` before the game has been loaded.
    virtual GameView view() const { return GameView::NONE; }
    /// The current mode's scene is not in view yet. Until then, that of the mode before stays, with its interface.
    virtual bool arriving() const { return false; }
    /// The live frame that a view's camera looks at; null without one. `NONE` stands for the map.
    virtual Base3D* cameraTarget(GameView /*view*/) { return nullptr; }
    /// The rig of the scene in front; null without one.
    virtual CameraController* cameraController() { return nullptr; }

    // Each of these enters a new mode, also when one of its kind is current.
    virtual void loadGame() {}
    virtual void showMap() {}
    virtual void showHabitat(int /*playerId*/) {}
    virtual void showResearch(int /*era*/ = DEFAULT, int /*targetTech*/ = DEFAULT, int /*playerId*/ = DEFAULT) {}

    void forceMap() {
        if (view() != GameView::MAP) {
            showMap();
        }
    }
};

inline GameModes& gameModes() {
    return Hook<GameModes>::get();
}

} // namespace quellan
