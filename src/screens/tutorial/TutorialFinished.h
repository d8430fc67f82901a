#pragma once

#include <string_view>

#include "enums/Tutorial.h"
#include "screens/VeskScreen.h"

namespace quellan {

/// Congratulates the player on a solved tutorial and shows its reward. Closing it ends whichever tutorial runs.
class TutorialFinished : public VeskScreen {
public:
    /// `completed`: the player got here by following that tutorial, so the screens that it opened are cleared away.
    TutorialFinished(Tutorial id, bool completed)
        : VeskScreen({.closeable = false, .closeScreens = false}), mTutorialId(id), mCompletedTutorial(completed) {}
    std::string_view className() const override { return "screens.gameoverlay::TutorialFinished"; }

    void stopTutorial();
    void close() override;

protected:
    void setUp() override;
    void onDispose() override;
    void onLoadComplete() override;

private:
    void finish();
    /// Whether the player will want to go on looking at that screen.
    bool staysOpen(VeskScreen& screen) const;

    Tutorial mTutorialId;
    bool mCompletedTutorial;
    Value mReward;
};

} // namespace quellan
