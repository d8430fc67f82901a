#pragma once

#include <algorithm>
#include <type_traits>
#include <utility>
#include <vector>

#include "system/basic/Ref.h"

namespace quellan {

/// A list of links (`Ref<T>` or `Weak<T>`) that may be changed while it is walked, by nested walks too.
///
/// A walk visits each entry that stays in the list once, never a removed one or an empty weak link, and none that is
/// added behind it or appended. It allocates nothing. Plain iteration is for loops that cannot change the list.
template <class Link>
class SafeList {
public:
    using Pointer = decltype(std::declval<Link>().get());

    SafeList() = default;
    SafeList(const SafeList&) = delete;
    SafeList& operator=(const SafeList&) = delete;

    int size() const { return static_cast<int>(mLinks.size()); }
    bool empty() const { return mLinks.empty(); }
    auto begin() const { return mLinks.begin(); }
    auto end() const { return mLinks.end(); }

    /// Null outside the list.
    Pointer operator[](int index) const { return index >= 0 && index < size() ? mLinks[index].get() : nullptr; }
    Pointer front() const { return (*this)[0]; }
    Pointer back() const { return (*this)[size() - 1]; }

    /// The first position of the object, or -1.
    int indexOf(Pointer object) const {
        for (int i = 0; object && i < size(); ++i) {
            if (mLinks[i].refersTo(object)) {
                return i;
            }
        }
        return -1;
    }
    bool contains(Pointer object) const { return indexOf(object) >= 0; }

    void add(Link link) { mLinks.push_back(std::move(link)); }

    /// The position is clamped to the list.
    void insert(int index, Link link) {
        index = std::clamp(index, 0, size());
        mLinks.insert(mLinks.begin() + index, std::move(link));
        for (Walk* walk = mWalks; walk; walk = walk->outer) {
            walk->first += index <= walk->first;
            walk->last += index < walk->last;
        }
    }

    void removeAt(int index) {
        if (index < 0 || index >= size()) {
            return;
        }
        mLinks.erase(mLinks.begin() + index);
        for (Walk* walk = mWalks; walk; walk = walk->outer) {
            walk->first -= index < walk->first;
            walk->last -= index < walk->last;
        }
    }

    /// Removes the first occurrence; false when there is none.
    bool remove(Pointer object) {
        const int index = indexOf(object);
        removeAt(index);
        return index >= 0;
    }

    void clear() {
        mLinks.clear();
        for (Walk* walk = mWalks; walk; walk = walk->outer) {
            walk->first = walk->last = 0;
        }
    }

    /// A stable sort; `less` compares two objects. A walk that is under way goes on by position.
    template <class Less>
    void sort(Less less) {
        std::erase_if(mLinks, [](const Link& link) { return !link; });
        std::stable_sort(mLinks.begin(), mLinks.end(), [&](const Link& a, const Link& b) { return less(*a, *b); });
    }

    /// Calls `visit(object)` from first to last. A visitor that returns a bool ends the walk with true, and that
    /// object is returned.
    template <class Visit>
    Pointer forEach(Visit&& visit) {
        for (Walk walk(*this); walk.first < walk.last && walk.first < size();) {
            if (Pointer found = visitAt(walk.first++, visit)) {
                return found;
            }
        }
        return nullptr;
    }

    /// The same from last to first.
    template <class Visit>
    Pointer forEachReversed(Visit&& visit) {
        for (Walk walk(*this); walk.first < walk.last;) {
            if (Pointer found = visitAt(--walk.last, visit)) {
                return found;
            }
        }
        return nullptr;
    }

private:
    /// The positions [first, last) that a walk has yet to visit.
    struct Walk {
        explicit Walk(SafeList& walked) : list(walked), outer(walked.mWalks), last(walked.size()) {
            list.mWalks = this;
        }
        ~Walk() { list.mWalks = outer; }

        SafeList& list;
        Walk* outer;
        int first = 0;
        int last;
    };

    template <class Visit>
    Pointer visitAt(int index, Visit& visit) {
        Pointer object = (*this)[index];
        if (!object) {
            removeAt(index);
        } else if constexpr (std::is_same_v<decltype(visit(*object)), bool>) {
            return visit(*object) ? object : nullptr;
        } else {
            visit(*object);
        }
        return nullptr;
    }

    std::vector<Link> mLinks;
    Walk* mWalks = nullptr;
};

} // namespace quellan
