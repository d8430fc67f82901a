#pragma once

#include "game/tutorial/BaseHint.h"
#include "screens/tutorial/TutorialStep.h"

namespace quellan {

class TutorialMarker;

/// Leads the player through one task. It keeps no position in its steps: each check marks the step, of those whose
/// target is on screen, that was added last. So a subclass adds the steps that lie deeper in the task later.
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

protected:
    void onDispose() override;

    /// Runs on every check that finds a step, not only on a change.
    virtual void onNewStep(int /*step*/) {}
    /// A button that is or was a step's target has been pressed. Its own action follows.
    virtual void onTargetPressed(XDisplayObject& button);
    void removeMarker();
    static void showOnMap(int entityId);

private:
    void mark(const TutorialStep& step, XDisplayObject& target);

    Tutorial mTutorialId;
    std::vector<Ref<TutorialStep>> mSteps;
    int mStep = 0;
    bool mSolved = false;
    Weak<BaseHint> mHint;
    Weak<TutorialMarker> mMarker;
};

/// What a hint takes as its `TutorialClass`: `tutorialOf<TutorialInvest>`.
template <class Kind>
Ref<ITutorial> tutorialOf() {
    return make<Kind>();
}

} // namespace quellan
