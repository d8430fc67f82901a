#pragma once

#include <cstddef>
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

    std::size_t depth() const { return mSaved.size(); }
    /// Undoes the pushes since the stack was this deep.
    void popTo(std::size_t depth) {
        while (mSaved.size() > depth) {
            pop();
        }
    }

private:
    T mCurrent{};
    std::vector<T> mSaved;
};

} // namespace quellan
