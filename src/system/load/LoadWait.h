#pragma once

#include <cstdint>
#include <optional>

#include "system/utils/Utils.h"

namespace quellan {

/// The wait for all that something new draws with, while the old still shows. A file that hangs does not hold it up for
/// ever: after a while, the new shows without what is missing.
class LoadWait {
public:
    static constexpr int PATIENCE_MS = 3000;

    /// Anything with a `loadAhead`. Once it is over, it stays over.
    template <class T>
    bool isOver(T& next) {
        mSince = mSince.value_or(Utils::timer());
        mOver = mOver || next.loadAhead() || Utils::timer() - *mSince > PATIENCE_MS;
        return mOver;
    }

private:
    std::optional<std::int64_t> mSince;
    bool mOver = false;
};

} // namespace quellan
