#pragma once

#include "system/gamemode/GameMode.h"

namespace quellan {

/// Takes a player who has logged in to the map: the configuration, the event channel and the tutorial counts, the
/// main assets, and the player's record, each step after the one before. A request that fails is made again, unless the
/// session has ended meanwhile.
class GameModeLoad final : public GameMode {
public:
    void onEnter() override;
    void onExit() override;

protected:
    void setUp() override;

private:
    void onConfigTaskFinished();
    void onInitTasksFinished();
    void onLoadFinished(XEvent& event);
    void onMeshAssetsLoadFinished(XEvent& event);
    void fetchPlayer();
    void onUnauthorized();
    /// Sets the flag. The map is entered once both answers are there, since the state names the map's file.
    void onAnswer(bool& arrived);

    Weak<BaseObject> mRefusal; ///< the message, while it is open
    bool mHasState = false;
    bool mHasPlayer = false;
};

} // namespace quellan
