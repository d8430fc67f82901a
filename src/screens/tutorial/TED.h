#pragma once

#include <functional>
#include <set>
#include <string>
#include <string_view>
#include "game/tutorial/BaseHint.h"
#include "screens/VeskScreen.h"
#include "system/basic/Singleton.h"
#include "system/clock/ITickObject.h"

namespace quellan {

/// The guide figure in the overlay's corner. It stands for the current hint and sleeps without one. Once loaded, it
/// starts the tutorial manager's scans.
class TED : public VeskScreen, public ITickObject, public Singleton<TED> {
public:
    // The screens that send the figure away while they are open.
    static constexpr std::string_view TAG_HINT_DIALOG = "tutorialScreen";
    static constexpr std::string_view TAG_WELCOME = "welcome";
    static constexpr std::string_view TAG_FINISHED = "tutorialFinished";

    TED() : VeskScreen({.closeable = false, .closeScreens = false}) {}
    std::string_view className() const override { return "screens.gameoverlay::TED"; }

    /// Does nothing without a guide.
    static void disableTed(std::string_view tag, bool disable);
    bool tedEnabled() const { return mTedEnabledTags.empty(); }
    bool hasDisabledTag(std::string_view tag) const { return mTedEnabledTags.contains(tag); }
    /// The player wants to see the figure for essential hints only.
    static bool lessTed();
    void updateTed();
    /// The sprite in the speech bubble.
    static std::string_view getIcon(Tutorial id);

    void tick() override;

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void onHint(XEvent& event);
    void onNoHint();
    void onTutorialStart();
    void onFigureClick();
    void openHint();
    void showAwake(bool awake);
    void resetAlert();
    /// The hint is essential, and the player has never done what it asks.
    bool isUrgent() const;
    bool mayInterrupt() const;

    Weak<BaseHint> mHint;
    int mTickCount = 0;
    /// The hint is new, and its dialog opens by itself as soon as the player can see the guide.
    bool mHasNews = false;
    std::set<std::string, std::less<>> mTedEnabledTags;
};

} // namespace quellan
