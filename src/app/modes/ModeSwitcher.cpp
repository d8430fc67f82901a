#include "app/modes/ModeSwitcher.h"

#include "app/modes/GameModeHabitat.h"
#include "app/modes/GameModeLoad.h"
#include "app/modes/GameModeMap.h"
#include "app/modes/GameModeResearch.h"
#include "game/world/World.h"
#include "system/gamemode/GameModeManager.h"

namespace quellan {
namespace {

GameMode3D* currentMode() {
    const GameModeManager* manager = GameModeManager::existing();
    return manager ? as<GameMode3D>(manager->gameMode()) : nullptr;
}

} // namespace

GameView ModeSwitcher::view() const {
    const GameMode3D* mode = currentMode();
    return mode ? mode->view() : GameView::NONE;
}

bool ModeSwitcher::arriving() const {
    const GameMode3D* mode = currentMode();
    return mode && mode->arriving();
}

Base3D* ModeSwitcher::cameraTarget(GameView view) {
    if (view == GameView::NONE || view == GameView::MAP) {
        World* world = World::existing();
        return world ? &world->cameraController().targetBase() : nullptr;
    }
    // The other scenes set their rigs up anew when they are entered.
    CameraController* rig = view == this->view() ? currentMode()->cameraController() : nullptr;
    return rig ? &rig->targetBase() : nullptr;
}

CameraController* ModeSwitcher::cameraController() {
    GameMode3D* mode = currentMode();
    return mode ? mode->rigInView() : nullptr;
}

void ModeSwitcher::loadGame() {
    GameModeManager::instance().setGameMode(make<GameModeLoad>());
}

void ModeSwitcher::showMap() {
    GameModeManager::instance().setGameMode(make<GameModeMap>());
}

void ModeSwitcher::showHabitat(int playerId) {
    GameModeManager::instance().setGameMode(make<GameModeHabitat>(playerId));
}

void ModeSwitcher::showResearch(int era, int targetTech, int playerId) {
    GameModeManager::instance().setGameMode(make<GameModeResearch>(era, targetTech, playerId));
}

} // namespace quellan
