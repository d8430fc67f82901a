#pragma once

#include <cstdint>
#include <map>

#include "game/tutorial/BaseHint.h"
#include "system/basic/Singleton.h"
#include "system/clock/IClockObject.h"
#include "system/load/Task.h"

namespace quellan {

/// Keeps how often each tutorial has been solved, runs at most one at a time, and picks the hint for the guide figure.
/// As a task it fetches the counts, and tries until it has them.
class TutorialManager : public Task, public IClockObject, public Singleton<TutorialManager> {
public:
    /// After every scan that chooses a hint, which is the subject.
    static constexpr EventType HINT_EVENT = "tutorialManagerHint";
    static constexpr EventType NO_HINT_EVENT = "tutorialManagerNoHint";
    static constexpr EventType START_TUTORIAL_EVENT = "tutorialManagerStartTutorial";
    static constexpr EventType END_TUTORIAL_EVENT = "tutorialManagerEndTutorial";
    /// The server has sent counts.
    static constexpr EventType TUTORIAL_SOLVED_EVENT = "tutorialSolvedTutorial";

    void startTask() override { init(); }
    void init();
    void updateData();
    void applyData(const Value& counts);

    /// Begins the regular scans for hints and checks of the running tutorial.
    void start();
    void update() override;
    /// Scans for the first hint that holds.
    void check();
    BaseHint* currentHint() const { return mCurrentHint; }

    /// The player has done what a tutorial teaches. That counts while the tutorial runs, and, if allowed, also the
    /// first time without it. True when it counted.
    bool solve(Tutorial id, bool allowOneTimeFinish = true);
    /// Opens the finished dialog. `completed`: the tutorial runs, and is thereby solved.
    void finishCurrent(Tutorial id, bool completed);
    /// Only tells the server.
    void markAsSolved(Tutorial id);
    /// Sets the step of that tutorial, if it runs.
    void solveStep(Tutorial id, int step);

    /// Replaces the running tutorial; none ends it.
    void startTutorial(Ref<ITutorial> tutorial);
    /// Ends the running tutorial if it is solved, or if its task was done in another way.
    void endIfDone();
    /// A tutorial has the player's attention. Otherwise the guide figure has, with the next hint.
    bool isTeaching() const { return mCurrentTutorial && !mCurrentTutorial->isOutOfSight(); }
    ITutorial* current() const { return mCurrentTutorial; }
    /// 0 when none runs.
    Tutorial currentId() const { return mCurrentTutorial ? mCurrentTutorial->id() : Tutorial{}; }

    /// The last step whose button the player has pressed.
    int bestStep() const { return mBestStep; }
    void setBestStep(int step) { mBestStep = step; }

    /// Where the tutorial on sending a transporter leads, for the route editor to show it.
    int destinationLocationId() const { return mDestinationLocationId; }
    void setDestinationLocationId(int id) { mDestinationLocationId = id; }

    /// The configuration's entry, or absent.
    const Value& getReward(Tutorial id) const { return mTutorialRewards[id]; }
    int getTutorialCount(Tutorial id) const;
    void setTutorialCount(Tutorial id, int count) { mTutorialCount[id] = count; }

private:
    bool isRunning(Tutorial id) const { return mCurrentTutorial && currentId() == id; }
    void onCounts(NetRequest& request);
    void onLoadFailed(NetRequest& request);

    std::int64_t mLastCheck = 0;
    /// The checks at which no tutorial was teaching.
    unsigned mTickCount = 0;
    Ref<ITutorial> mCurrentTutorial;
    /// It runs on until its finished dialog is closed.
    bool mCurrentSolved = false;
    Weak<BaseHint> mCurrentHint;
    int mBestStep = 0;
    int mDestinationLocationId = 0;
    std::map<Tutorial, int> mTutorialCount;
    Value mTutorialRewards;
};

} // namespace quellan
