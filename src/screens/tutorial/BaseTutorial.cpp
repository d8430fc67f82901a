/*
 * Drives a tutorial by repeated calls of check(), which looks for a step whose target can be
 * pressed and puts the marker on it. A press stores the step as the best one, takes the marker
 * away and notes the last server request, so that the next checks can wait for the answer. When
 * nothing can be marked, waitForTarget() counts the checks, first resets the progress and later
 * lets the manager end the tutorial.
 */
#include "screens/tutorial/BaseTutorial.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "game/tutorial/TutorialManager.h"
#include "game/world/World.h"
#include "screens/Root.h"
#include "screens/tutorial/TutorialFinished.h"
#include "screens/tutorial/TutorialMarker.h"
#include "screens/tutorial/steps/CommonSteps.h"
#include "system/UI/XButton.h"
#include "system/load/LoadingManager.h"
#include "system/network/ServerManager.h"

namespace quellan {

namespace {

// Six checks make a second.
constexpr int CHECKS_BEFORE_RESTART = 3;
// At that rate the restart comes after half a second, and this limit is reached after three
// seconds.
constexpr int CHECKS_BEFORE_OUT_OF_SIGHT = 18;

bool somethingIsOnItsWay() {
    const ServerManager& server = ServerManager::instance();
    return server.hasRequestsUpTo(server.lastRequestId()) || !LoadingManager::instance().fetcher().idle();
}

} // namespace

bool BaseTutorial::startFor(BaseHint& hint) {
    const BaseHint::TutorialClass makeTutorial = hint.tutorialClass();
    if (!makeTutorial) {
        return false;
    }
    const Ref<ITutorial> tutorial = makeTutorial();
    TutorialManager::instance().startTutorial(tutorial);
    if (auto* started = as<BaseTutorial>(tutorial)) {
        // Until a hint is set, the default isDue() is false. Such a tutorial does not count as
        // lapsed, as it has not been due yet.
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
        TutorialManager::instance().startTutorial(nullptr);
        return;
    }
    if (mSolved || isWaiting() || XScreen::isScreenOpen<TutorialFinished>()) {
        removeMarker();
        mIdleChecks = 0;
        return;
    }
    const int pressed = isPressAtWork() ? TutorialManager::instance().bestStep() : 0;
    const auto marks = [&](const Ref<TutorialStep>& step) {
        // The pressed step ends the search without being marked again. With steps 1, 2 and 3 added
        // in that order and 2 pressed, 3 is tried first, then 2 matches and 1 is not reached.
        return step->step() == pressed || tryToMark(*step) || mSolved; // Looking for a target may solve the tutorial.
    };
    if (!hasLapsed() &&
        (std::any_of(mSteps.rbegin(), mSteps.rend(), marks) || tryToMark(*make<LeaveSceneStep>(mTutorialId)))) {
        mIdleChecks = 0;
    } else {
        waitForTarget();
    }
}

bool BaseTutorial::hasLapsed() {
    const bool due = isDue();
    mWasDue |= due;
    // In its midst, the player may have just paid for a step, and lack the money that the hint asks for.
    return mWasDue && !due && TutorialManager::instance().bestStep() == 0;
}

void BaseTutorial::waitForTarget() {
    removeMarker(); // The map soon uses an element that has left the view for another place.
    // Checks are counted even while a request or download is under way. If that takes 20 checks,
    // the next one both resets the progress and counts as out of sight.
    if (++mIdleChecks < CHECKS_BEFORE_RESTART || somethingIsOnItsWay()) {
        return;
    }
    TutorialManager& manager = TutorialManager::instance();
    manager.setBestStep(0); // The screen of a strict step is gone.
    // With the best step back at 0, hasLapsed() can hold again. A task that is no longer due then
    // marks nothing, and the count runs on to the limit.
    if (isOutOfSight()) {
        manager.endIfDone();
    }
}

bool BaseTutorial::isOutOfSight() const {
    return mIdleChecks >= CHECKS_BEFORE_OUT_OF_SIGHT;
}

bool BaseTutorial::isPressAtWork() {
    const ServerManager& server = ServerManager::instance();
    if (const auto before = std::exchange(mLastRequestBeforePress, std::nullopt)) {
        // If the last request was 41 at the press and is 43 now, the press sent something, and the
        // tutorial waits for requests up to 43. Later requests do not prolong the wait.
        const bool hasAsked = server.lastRequestId() != *before;
        mLastRequestOfPress = hasAsked ? server.lastRequestId() : 0;
    }
    return server.hasRequestsUpTo(mLastRequestOfPress);
}

bool BaseTutorial::tryToMark(TutorialStep& step) {
    XDisplayObject* target = step.target();
    const bool applies = target && target->visible() && target->enabled();
    if (applies) {
        mark(step, *target);
    }
    return applies;
}

void BaseTutorial::mark(const TutorialStep& step, XDisplayObject& target) {
    registerXEventListener(as<XButton>(&target), XButton::PRESSED_EVENT, &BaseTutorial::onTargetPressed);
    setStep(step.step());
    TutorialMarker& shown = marker();
    shown.setTutorialTarget(&target);
    shown.setOffset(step.offset());
    shown.setSideX(step.sideX());
    shown.setTutorialText(step.text());
}

void BaseTutorial::onTargetPressed(XEvent& press) {
    TutorialManager::instance().setBestStep(mStep);
    releaseXEventListeners(press.target);
    removeMarker();
    mLastRequestBeforePress = ServerManager::instance().lastRequestId();
}

void BaseTutorial::solve() {
    // The tutorial is not ended here; check() merely stops looking for targets.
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
    // The marker hangs in Root's tutorial layer and is only weakly held here, so it would
    // otherwise outlast the tutorial.
    removeMarker();
    ITutorial::onDispose();
}

} // namespace quellan
