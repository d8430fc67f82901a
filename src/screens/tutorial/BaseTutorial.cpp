#include "screens/tutorial/BaseTutorial.h"

#include "game/tutorial/TutorialManager.h"
#include "game/world/World.h"
#include "screens/Root.h"
#include "screens/tutorial/TutorialMarker.h"
#include "system/UI/XButton.h"

namespace quellan {

bool BaseTutorial::startFor(BaseHint& hint) {
    const BaseHint::TutorialClass makeTutorial = hint.tutorialClass();
    if (!makeTutorial) {
        return false;
    }
    const Ref<ITutorial> tutorial = makeTutorial();
    TutorialManager::instance().startTutorial(tutorial);
    if (auto* started = as<BaseTutorial>(tutorial)) {
        started->setHint(&hint);
    }
    return true;
}

void BaseTutorial::setStep(int step) {
    mStep = step;
    onNewStep(step);
}

TutorialMarker& BaseTutorial::marker() {
    if (!mMarker) {
        mMarker = Root::addTutorial(make<TutorialMarker>());
    }
    return *mMarker;
}

void BaseTutorial::check() {
    if (mSteps.empty()) {
        // Without a marker to close, the player could never leave it.
        TutorialManager::instance().startTutorial(nullptr);
        return;
    }
    for (auto step = mSteps.rbegin(); step != mSteps.rend() && !mSolved; ++step) {
        // Looking for a target may solve the tutorial.
        if (XDisplayObject* target = (*step)->target(); target && target->visible() && target->enabled() && !mSolved) {
            mark(**step, *target);
            return;
        }
    }
}

void BaseTutorial::mark(const TutorialStep& step, XDisplayObject& target) {
    if (const Weak<XButton> button = as<XButton>(&target)) {
        releaseXEventListeners(button);
        registerXEventListener(button, XButton::PRESSED_EVENT, [this, button] { onTargetPressed(*button); });
    }
    setStep(step.step());
    TutorialMarker& shown = *Root::addTutorial(Ref<TutorialMarker>(&marker()));
    shown.setTutorialTarget(&target);
    shown.setOffset(step.offset());
    shown.setSideX(step.sideX());
    shown.setTutorialText(step.text());
}

void BaseTutorial::onTargetPressed(XDisplayObject& button) {
    TutorialManager::instance().setBestStep(mStep);
    releaseXEventListeners(&button);
}

void BaseTutorial::solve() {
    mSolved = true;
    removeMarker();
}

void BaseTutorial::removeMarker() {
    kill(mMarker);
}

void BaseTutorial::showOnMap(int entityId) {
    World::instance().setCameraTarget(entityId);
}

void BaseTutorial::onDispose() {
    removeMarker();
    ITutorial::onDispose();
}

} // namespace quellan
