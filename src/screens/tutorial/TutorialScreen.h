#pragma once

#include <string_view>

#include "game/tutorial/BaseHint.h"
#include "screens/VeskScreen.h"

namespace quellan {

/// The hint dialog: what the guide suggests and why, the reward for the first time, and the way into the tutorial.
class TutorialScreen : public VeskScreen {
public:
    explicit TutorialScreen(BaseHint& hint) : VeskScreen({.closeScreens = false}), mHint(&hint) {}
    std::string_view className() const override { return "screens.gameoverlay::TutorialScreen"; }

    /// The reward entry while the tutorial has never been solved; otherwise absent.
    static Value openReward(Tutorial id);
    /// Fills the container's reward panel, or hides it for an absent entry.
    static void setReward(XDisplayObject& container, const Value& entry);

protected:
    void setUp() override;
    void onDispose() override;
    void onLoadComplete() override;

private:
    void startTutorial();

    Ref<BaseHint> mHint;
};

} // namespace quellan
