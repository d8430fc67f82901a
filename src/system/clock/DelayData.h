#pragma once

#include <cstdint>

namespace quellan {

/// Names one delayed call. It may be kept for any time: once the call has run, it names nothing.
class DelayData {
public:
    DelayData() = default;

    /// The timer value after which the call runs.
    std::int64_t tickTime() const { return mTickTime; }
    bool pending() const;
    /// Does nothing unless the call is pending.
    void cancel() const;

private:
    friend class ClockManager;

    DelayData(std::uint64_t id, std::int64_t tickTime) : mId(id), mTickTime(tickTime) {}

    std::uint64_t mId = 0;
    std::int64_t mTickTime = 0;
};

} // namespace quellan
