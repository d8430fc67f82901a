#pragma once

#include <string_view>
#include <utility>

#include "enums/Tutorial.h"
#include "screens/VeskScreen.h"
#include "support/Value.h"

namespace quellan {

/// Congratulates the player on a solved tutorial and shows its reward. Closing it ends that tutorial; another that the
/// player was following goes on, unless its task is done as well.
class TutorialFinished : public VeskScreen {
public:
    /// `completed`: the player got here by following that tutorial, so the screens that it opened are cleared away.
    /// `reward`: as the configuration gives it, or absent.
    TutorialFinished(Tutorial id, bool completed, Value reward)
        : VeskScreen({.closeable = false, .closeScreens = false}),
          mTutorialId(id),
          mCompletedTutorial(completed),
          mReward(std::move(reward)) {}
    std::string_view className() const override { return "screens.gameoverlay::TutorialFinished"; }

    void close() override;

protected:
    void setUp() override;
    void onDispose() override;
    void onLoadComplete() override;

private:
    void finish();
    /// Whether the player will want to go on looking at that screen, or would lose an unfinished route with it.
    bool staysOpen(VeskScreen& screen) const;

    Tutorial mTutorialId;
    bool mCompletedTutorial;
    Value mReward;
};

} // namespace quellan
