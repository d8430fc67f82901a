#include "game/manager/StateManager.h"

#include <algorithm>
#include <string_view>
#include <utility>

#include "game/config/ConfigUtil.h"
#include "game/world/WorldSettings.h"
#include "support/Bounds.h"
#include "support/TimeUnits.h"
#include "system/clock/ClockManager.h"
#include "system/config/ConfigManager.h"
#include "system/network/CopyKeeper.h"
#include "system/network/NetRequest.h"
#include "system/utils/Globals.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

double settingInSeconds(std::string_view days) {
    return ConfigManager::settings()["misc"][days].toNumber(0) * SECONDS_PER_DAY;
}

} // namespace

void StateManager::init() {
    CopyKeeper::instance().keep(Copies::ROUND, {this, &StateManager::updateData});
    updateData();
    ClockManager::instance().removeTickObject(this);
    ClockManager::instance().addTickObject(this);
}

void StateManager::updateData() {
    if (!std::exchange(mFetching, true)) {
        call("config/state", Value::object(), &StateManager::onAnswer, &StateManager::onAnswer);
    }
}

void StateManager::onAnswer(NetRequest& request) {
    mFetching = false;
    if (request.hasData() && request.data().isObject()) {
        applyData(request.data());
    }
    if (!mPausing && std::min(nextLocationTick(), nextScoreTick()) < 0) {
        mPausing = true;
        addDelay(ConfigUtil::RETRY_DELAY_MS, [this] { mPausing = false; });
    }
}

void StateManager::applyData(const Value& state) {
    mAnswerTime = Utils::timer();
    mStart = state["startTime"].toInt();
    mBalancing = state["balancing"];
    mEndgame = state["endgame"].truthy();
    mEnded = state["hasEnded"].truthy();
    mNextLocationTick = state["nextLocationTick"].toInt();
    mNextScoreTick = state["nextScoreTick"].toInt();

    const int era = std::max(0, readEra(state["era"], mPhase));
    placePhase(era, state["nextEra"].toInt());
    setPhase(era);
    if (state["map"].isSet()) {
        Globals::instance().setValue("map", state["map"]);
    }

    dispatchSimpleXEvent(NEW_LOCATION_TICK_TIME, nextLocationTick());
    dispatchSimpleXEvent(NEW_SCORE_TICK_TIME, nextScoreTick());
    WorldSettings::instance().follow();
    tell();
}

void StateManager::placePhase(int era, double nextEra) {
    const double eraLength = settingInSeconds("eraLengthDays");
    mPhaseStart = mStart + eraLength * era;
    mPhaseEnd = nextEra;
    if (mEndgame) {
        // The endgame begins where the last era ends.
        mPhaseStart += eraLength;
        mPhaseEnd = mPhaseStart + settingInSeconds("endgameLengthDays");
    }
}

int StateManager::phase() const {
    if (mPhase == UNKNOWN_PHASE) {
        mPhase = 0;
    }
    return mPhase;
}

void StateManager::setPhase(int era) {
    if (const int before = std::exchange(mPhase, era); before != era && before != UNKNOWN_PHASE) {
        dispatchSimpleXEvent(NEW_ERA);
    }
}

double StateManager::eraProgress() const {
    return mPhaseEnd == mPhaseStart ? 0 : -mPhaseStart / (mPhaseEnd - mPhaseStart);
}

int StateManager::startTime() const {
    return toInt(remaining(mStart));
}

int StateManager::nextLocationTick() const {
    return toInt(remaining(mNextLocationTick));
}

int StateManager::nextScoreTick() const {
    return toInt(remaining(mNextScoreTick));
}

double StateManager::remaining(double secondsAfterAnswer) const {
    return secondsAfterAnswer - Utils::secondsSince(mAnswerTime);
}

void StateManager::tick() {
    if (mFetching || mPausing) {
        return;
    }
    if (nextLocationTick() < 0) {
        dispatchSimpleXEvent(LOCATION_TICK);
        updateData();
    }
    if (nextScoreTick() < 0) {
        dispatchSimpleXEvent(SCORE_TICK);
        updateData();
    }
}

} // namespace quellan
