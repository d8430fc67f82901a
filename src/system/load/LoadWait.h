#pragma once

#include <algorithm>
#include <cstdint>
#include <optional>
#include <utility>

#include "system/utils/Utils.h"

namespace quellan {

/// The wait for all that something new draws with, while the old still shows. A file that hangs does not hold it up for
/// ever: after a while, the new shows without what is missing.
class LoadWait {
public:
    static constexpr int PATIENCE_MS = 3000;

    /// Anything with a `loadAhead`, which is asked once a frame until the wait is over.
    template <class T>
    bool isOver(T& next) {
        const std::int64_t now = Utils::timer();
        mWaited += std::min(now - std::exchange(mLastAsked, now).value_or(now), LONGEST_FRAME_MS);
        return next.loadAhead() || mWaited > PATIENCE_MS;
    }

private:
    /// What a frame counts for at most: while the client itself is busy, no file has a chance to come.
    static constexpr std::int64_t LONGEST_FRAME_MS = 250;

    std::optional<std::int64_t> mLastAsked;
    std::int64_t mWaited = 0;
};

} // namespace quellan
