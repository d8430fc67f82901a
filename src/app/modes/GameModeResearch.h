#pragma once

#include "app/modes/GameMode3D.h"

namespace quellan {

/// Shows a player's tech tree of one era.
class GameModeResearch final : public GameMode3D {
public:
    /// By default the current era of the player's own tree, aimed at no tech.
    explicit GameModeResearch(int era = GameModes::DEFAULT, int targetTech = GameModes::DEFAULT,
                              int playerId = GameModes::DEFAULT)
        : mTargetId(targetTech), mPhase(era), mPlayerId(playerId) {}

    GameView view() const override { return GameView::RESEARCH; }
    void onEnter() override;
    void onExit() override;

protected:
    void setUp() override;

private:
    SceneRenderer& scene() const override;
    void comeIntoView() override;
    void onPosReset() override;

    int mTargetId;
    int mPhase;
    int mPlayerId;
};

} // namespace quellan
