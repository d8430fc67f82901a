#pragma once

#include <deque>
#include <span>

#include "game/tutorial/TutorialDisplay.h"
#include "support/Hook.h"
#include "support/Value.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// Gives the `TutorialManager` its hints, its dialog and the map's camera, from its first use on.
class TutorialScreens : public BaseObject, public Singleton<TutorialScreens>, private TutorialDisplay {
private:
    std::span<const Ref<BaseHint>> hints() override;
    bool isWelcomeOpen() override;
    void showFinished(Tutorial id, bool completed) override;
    void blockZoomOut(bool blocked) override;

    void showNextFinished();
    void onFinishedGone(XEvent& event);

    struct Finished {
        Tutorial id;
        bool completed;
        Value reward;
    };
    /// One action may finish several. They are shown one after another; the dialog of the first is open.
    std::deque<Finished> mFinished;
    Hook<TutorialDisplay> mHook{*this};
};

} // namespace quellan
