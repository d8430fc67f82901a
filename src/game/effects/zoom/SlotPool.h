#pragma once

#include <vector>

namespace quellan {

/// Hands out numbers: the one given back last, or else the next that has never been used. It knows no upper limit.
class SlotPool {
public:
    explicit SlotPool(int first = 0) : mNext(first) {}

    int take() {
        if (mGivenBack.empty()) {
            return mNext++;
        }
        const int slot = mGivenBack.back();
        mGivenBack.pop_back();
        return slot;
    }
    void giveBack(int slot) { mGivenBack.push_back(slot); }

    /// One past the highest that has ever been handed out.
    int end() const { return mNext; }

private:
    int mNext;
    std::vector<int> mGivenBack;
};

} // namespace quellan
