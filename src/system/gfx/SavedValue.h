#pragma once

#include <utility>
#include <vector>

namespace quellan {

/// A current value with a stack of earlier ones. It allocates nothing once it has been as deep before.
template <class T>
class SavedValue {
public:
    SavedValue() = default;
    explicit SavedValue(T initial) : mCurrent(std::move(initial)) {}

    T& current() { return mCurrent; }
    const T& current() const { return mCurrent; }

    void push() { mSaved.push_back(mCurrent); }

    /// Does nothing when nothing is saved.
    void pop() {
        if (!mSaved.empty()) {
            mCurrent = std::move(mSaved.back());
            mSaved.pop_back();
        }
    }

    /// A function that undoes all pushes since.
    auto undo() {
        return [this, depth = mSaved.size()] {
            while (mSaved.size() > depth) {
                pop();
            }
        };
    }

private:
    T mCurrent{};
    std::vector<T> mSaved;
};

} // namespace quellan
