#include "game/tutorial/TutorialManager.h"

#include <cstdint>
#include <utility>

#include "game/Notices.h"
#include "game/tutorial/TutorialDisplay.h"
#include "support/Bounds.h"
#include "support/Hook.h"
#include "support/Log.h"
#include "system/clock/ClockManager.h"
#include "system/config/ConfigManager.h"
#include "system/dwh/TrackingManager.h"
#include "system/network/CopyKeeper.h"
#include "system/network/NetRequest.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

/// In time rather than frames: the guide has to answer as quickly where frames take long.
constexpr std::int64_t CHECK_MS = 160;
constexpr unsigned CHECKS_PER_SCAN = 5;
constexpr int RETRY_MS = 3000;

TutorialDisplay& display() {
    return Hook<TutorialDisplay>::get();
}

} // namespace

void TutorialManager::init() {
    CopyKeeper::instance().keep(Copies::TUTORIALS, {this, &TutorialManager::updateData});
    mTutorialRewards = Utils::mapToDic(ConfigManager::data("tutorial"));
    updateData();
}

void TutorialManager::updateData() {
    call("player/tutorial", Value::object(), &TutorialManager::onCounts, &TutorialManager::onLoadFailed);
}

void TutorialManager::onLoadFailed(NetRequest& request) {
    Notices::requestFailed(request);
    addDelay(RETRY_MS, &TutorialManager::updateData);
}

void TutorialManager::onCounts(NetRequest& request) {
    applyData(request.data());
    dispatchSimpleXEvent(TUTORIAL_SOLVED_EVENT);
    finishTask();
}

void TutorialManager::applyData(const Value& counts) {
    for (const Value& entry : counts.items()) {
        if (const Tutorial id{entry["tutorial"].toInt()}; enumName(id).empty()) {
            logWarning("Unknown tutorial {}", enumValue(id));
        } else {
            setTutorialCount(id, readCount(entry["count"], getTutorialCount(id)));
        }
    }
}

int TutorialManager::getTutorialCount(Tutorial id) const {
    const auto found = mTutorialCount.find(id);
    return found == mTutorialCount.end() ? 0 : found->second;
}

void TutorialManager::start() {
    mLastCheck = Utils::timer();
    ClockManager::instance().removeClockObject(this);
    ClockManager::instance().addClockObject(this);
}

void TutorialManager::update() {
    if (Utils::timer() - mLastCheck < CHECK_MS) {
        return;
    }
    mLastCheck = Utils::timer();
    if (!isTeaching() && mTickCount++ % CHECKS_PER_SCAN == 0 && !display().isWelcomeOpen()) {
        check();
    }
    if (mCurrentTutorial && mCurrentTutorial->valid()) {
        mCurrentTutorial->check();
    }
    // Only to refresh what the hint has noted down for its tutorial.
    if (mCurrentHint) {
        mCurrentHint->check();
    }
}

void TutorialManager::check() {
    for (BaseHint* hint : display().hints()) {
        if (hint->check() && hint->type() != BaseHint::HINT_LOW) {
            mCurrentHint = hint;
            dispatchSimpleXEvent(HINT_EVENT, hint);
            return;
        }
    }
    if (std::exchange(mCurrentHint, nullptr)) {
        dispatchSimpleXEvent(NO_HINT_EVENT);
    }
}

bool TutorialManager::solve(Tutorial id, bool allowOneTimeFinish) {
    const int count = getTutorialCount(id);
    // The running one is praised once, however many answers come in before its dialog is closed.
    if (isRunning(id) ? std::exchange(mCurrentSolved, true) : !allowOneTimeFinish || count > 0) {
        return false;
    }
    // Before the count goes up: the dialog shows a reward only for the first time.
    finishCurrent(id, isRunning(id));
    setTutorialCount(id, count + 1);
    markAsSolved(id);
    if (count == 0) {
        TrackingManager::instance().trackEvent("tutorial", "solve", enumName(id), 1);
    }
    return true;
}

void TutorialManager::finishCurrent(Tutorial id, bool completed) {
    display().showFinished(id, completed);
    if (completed) {
        display().blockZoomOut(false);
        mCurrentTutorial->solve();
    }
}

void TutorialManager::endIfDone() {
    if (mCurrentTutorial && (mCurrentSolved || !mCurrentTutorial->isDue())) {
        startTutorial(nullptr);
    }
}

void TutorialManager::markAsSolved(Tutorial id) {
    call("player/tutorial/mark", {{"tutorial", id}}, &TutorialManager::onCounts);
}

void TutorialManager::solveStep(Tutorial id, int step) {
    if (isRunning(id)) {
        mCurrentTutorial->setStep(step);
    }
}

void TutorialManager::startTutorial(Ref<ITutorial> tutorial) {
    if (tutorial == mCurrentTutorial) {
        return;
    }
    mBestStep = 0;
    mCurrentSolved = false;
    kill(mCurrentTutorial);
    mCurrentTutorial = std::move(tutorial);
    display().blockZoomOut(mCurrentTutorial != nullptr);
    if (mCurrentTutorial) {
        dispatchSimpleXEvent(START_TUTORIAL_EVENT);
    } else {
        dispatchSimpleXEvent(END_TUTORIAL_EVENT);
        check();
    }
}

} // namespace quellan
