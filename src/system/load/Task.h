#pragma once

#include <utility>

#include "system/events/XEventDispatcher.h"

namespace quellan {

/// An asynchronous step: started once, it announces its end with `FINISHED_EVENT`, possibly from within `startTask`.
class Task : public XEventDispatcher {
public:
    static constexpr EventType FINISHED_EVENT = "FinishedEvent";

    explicit Task(Callback<> onFinished = {}) : mOnFinished(std::move(onFinished)) {}

    /// An override that waits for something calls `keepAlive`; finishing ends that.
    virtual void startTask() {}

protected:
    /// Tells the listeners, and then, the first time only, the callback.
    virtual void finishTask();

private:
    Callback<> mOnFinished;
};

} // namespace quellan
