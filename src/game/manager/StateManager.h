#pragma once

#include <cstdint>
#include <string_view>

#include "system/basic/Singleton.h"
#include "system/clock/ITickObject.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

/// Where the round stands on the server: its era, its balancing, and the next periodic computations. Times are in
/// seconds from now and count down between answers; when a tick time has passed, the state is fetched again.
class StateManager : public XEventDispatcher, public ITickObject, public Singleton<StateManager> {
public:
    /// After every answer.
    static constexpr EventType UPDATE = "update";
    static constexpr EventType NEW_ERA = "newEra";
    static constexpr EventType LOCATION_TICK = "locationTick";
    static constexpr EventType SCORE_TICK = "scoreTick";
    /// The data of these two is the seconds until that tick.
    static constexpr EventType NEW_LOCATION_TICK_TIME = "newLocationTickTime";
    static constexpr EventType NEW_SCORE_TICK_TIME = "newScoreTickTime";

    /// Fetches the state and begins to watch the tick times.
    void init();
    /// Does nothing while a fetch runs.
    void updateData();
    /// Takes the data of a "config/state" answer.
    void applyData(const Value& state);
    /// Sends `UPDATE` without fetching.
    void tell() { dispatchSimpleXEvent(UPDATE); }

    /// The era, from 0. Whoever reads it before the first answer gets 0, and then hears of the real one as a new era.
    int phase() const;
    void setPhase(int era);
    bool endgame() const { return mEndgame; }
    bool ended() const { return mEnded; }

    /// The fraction of the era, or of the endgame, that had passed at the last answer.
    double eraProgress() const;
    double phaseRemaining() const { return remaining(mPhaseEnd); }
    /// Negative once the round runs.
    int startTime() const;
    int nextLocationTick() const;
    int nextScoreTick() const;

    /// The round's factors. 1 means unchanged, and stands for any that the server has not given.
    const Value& balancing() const { return mBalancing; }
    double licensePriceFactor() const { return factor("containerPriceFactor"); }
    double goodPriceFactor() const { return factor("goodPriceFactor"); }
    double buildingTimeFactor() const { return factor("buildingTimeFactor"); }
    double buildingPriceFactor() const { return factor("buildingPriceFactor"); }
    double pointsFactor() const { return factor("pointsFactor"); }
    double researchPointsFactor() const { return factor("researchPointsFactor"); }

    void tick() override;

private:
    static constexpr int UNKNOWN_PHASE = -1;

    void onAnswer(NetRequest& request);
    void placePhase(int era, double nextEra);
    double remaining(double secondsAfterAnswer) const;
    double factor(std::string_view name) const { return mBalancing[name].toNumber(1); }

    bool mFetching = false;
    /// The last fetch has left a tick time in the past, and the next has to wait.
    bool mPausing = false;
    mutable int mPhase = UNKNOWN_PHASE;
    bool mEndgame = false;
    bool mEnded = false;
    Value mBalancing;

    std::int64_t mAnswerTime = 0;
    // Seconds after the answer.
    double mStart = 0;
    double mPhaseStart = 0;
    double mPhaseEnd = 0;
    double mNextLocationTick = 0;
    double mNextScoreTick = 0;
};

} // namespace quellan
