#pragma once

#include <optional>
#include <string_view>
#include <utility>
#include <vector>

#include "game/tutorial/BaseHint.h"
#include "screens/tutorial/TutorialStep.h"

namespace quellan {

class TutorialMarker;

/// Leads the player through one task. It keeps no position in its steps: each check marks the step, of those whose
/// target is on screen, that was added last. So a subclass adds the steps that lie deeper in the task later.
///
/// A player who strays loses nothing: the marker goes with its target and comes back with it. Where no step applies,
/// the tutorial leads out of a scene that hides its targets, or starts over, and ends only if its task is no longer
/// due.
class BaseTutorial : public ITutorial {
public:
    explicit BaseTutorial(Tutorial id) : mTutorialId(id) {}

    /// Starts the tutorial that a hint leads to. False when it leads to none.
    static bool startFor(BaseHint& hint);

    Tutorial id() const override { return mTutorialId; }
    std::string_view name() const { return enumName(mTutorialId); }
    int step() const { return mStep; }
    void setStep(int step) override;
    BaseHint* hint() const { return mHint; }
    void setHint(BaseHint* hint) { mHint = hint; }
    /// Made when there is none.
    TutorialMarker& marker();

    template <class Step = TutorialStep, class... Args>
    void addStep(Args&&... args) {
        mSteps.push_back(registerObject(make<Step>(std::forward<Args>(args)...)));
        mSteps.back()->setParent(this);
    }

    void check() override;
    void solve() override;
    bool isDue() override { return mHint && mHint->check(); }
    bool isOutOfSight() const override;

protected:
    void onDispose() override;

    /// To add others in their place.
    void removeSteps() { killArray(mSteps); }
    /// Runs on every check that finds a step, not only on a change.
    virtual void onNewStep(int /*step*/) {}
    /// The player or the server is at work on what the tutorial has led to, and nothing is to be pressed.
    virtual bool isWaiting() const { return false; }
    static void showOnMap(int entityId);

private:
    /// False when the step's target is not there to be pressed.
    bool tryToMark(TutorialStep& step);
    void mark(const TutorialStep& step, XDisplayObject& target);
    /// A button that is or was a step's target has been pressed. Its own action follows.
    void onTargetPressed(XEvent& press);
    /// The server has yet to answer what the press has sent. Until then no earlier step is marked, which might undo it.
    bool isPressAtWork();
    /// Before it has begun, the player has done the task in another way, or has sold what it was about.
    bool hasLapsed();
    /// No step applies.
    void waitForTarget();
    void removeMarker();

    Tutorial mTutorialId;
    std::vector<Ref<TutorialStep>> mSteps;
    int mStep = 0;
    bool mSolved = false;
    bool mWasDue = false;
    /// Set from the press until the next check.
    std::optional<int> mLastRequestBeforePress;
    /// 0 if the press has sent nothing.
    int mLastRequestOfPress = 0;
    /// The checks since a step last applied.
    int mIdleChecks = 0;
    Weak<BaseHint> mHint;
    Weak<TutorialMarker> mMarker;
};

/// The base of the tutorials themselves.
template <Tutorial ID>
class TutorialFor : public BaseTutorial {
public:
    TutorialFor() : BaseTutorial(ID) {}
};

/// What a hint takes as its `TutorialClass`: `tutorialOf<TutorialInvest>`.
template <class Kind>
Ref<ITutorial> tutorialOf() {
    return make<Kind>();
}

} // namespace quellan
