/*
 * Tracks which copies, held as bit sets, are in doubt, and has them fetched again once no request
 * is changing them. `catchUp`, `hear` and the two request outcomes overtake running requests and
 * raise doubts. `goOn` then works these off in steps: due fetches come first, and when none is
 * due, one waiting callback is released. Apart from `whenSettled`, the methods that raise doubts
 * or add waiters do not call `goOn` themselves, so their effect waits for its next run.
 */
#include "system/network/CopyKeeper.h"

#include <algorithm>

#include "system/network/NetRequest.h"
#include "system/network/ServerManager.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

/// An event channel that stalls for longer is closed.
constexpr int LONGEST_EVENT_DELAY_MS = 30'000;

// With `evenUnanswered` false, hopeless requests do not count, so they cannot hold up a waiting
// callback.
unsigned changing(bool evenUnanswered = true) {
    unsigned copies = 0;
    for (const Ref<NetRequest>& request : ServerManager::instance().requests()) {
        copies |= evenUnanswered || !request->isHopeless() ? request->changing() : 0;
    }
    return copies;
}

void overtakeAll(unsigned copies) {
    for (const Ref<NetRequest>& request : ServerManager::instance().requests()) {
        request->overtake(copies);
    }
}

} // namespace

void CopyKeeper::keep(unsigned copies, Callback<> fetch) {
    const Wish wish{copies, std::move(fetch)};
    // An equal wish is not added twice, so registering it again causes no second fetch.
    if (std::ranges::find(mFetches, wish) == mFetches.end()) {
        mFetches.push_back(wish);
    }
}

void CopyKeeper::catchUp(unsigned copies) {
    overtakeAll(copies);
    mDoubted |= copies;
}

bool CopyKeeper::settled(unsigned copies) const {
    return (copies & (mDoubted | changing())) == 0;
}

void CopyKeeper::whenSettled(unsigned copies, Callback<> callback) {
    mWaiting.push_back({copies, std::move(callback)});
    goOn();
}

void CopyKeeper::hear(unsigned copies) {
    overtakeAll(copies);
    // The copies heard of are not doubted themselves; `Copies::PLAYER` is, provided that one of
    // them was lately changed from here.
    mDoubted |= hasLatelyChanged(copies) ? Copies::PLAYER : 0;
}

// A noted change counts if it is no older than `mHeardUntil` and its age is below the limit:
// 29,999 ms still counts, 30,000 ms does not.
bool CopyKeeper::hasLatelyChanged(unsigned copies) const {
    return (mLatelyChanged & copies) != 0 && mLastChange >= mHeardUntil &&
           Utils::timer() - mLastChange < LONGEST_EVENT_DELAY_MS;
}

void CopyKeeper::noteChange(unsigned copies) {
    // Bits add up while the previous change still counts and are dropped otherwise. This must
    // precede the new time, which would make old bits look recent.
    mLatelyChanged = copies | (hasLatelyChanged(Copies::ALL) ? mLatelyChanged : 0);
    mLastChange = Utils::timer();
}

void CopyKeeper::onSuccess(const NetRequest& request) {
    const RequestKind kind = request.kind();
    if (!kind.reads) {
        noteChange(kind.copies);
        mDoubted |= kind.untold | request.overtaken(); // Its record may be older than what has overtaken it.
    }
    for (const Ref<NetRequest>& other : ServerManager::instance().requests()) {
        // Two reads leave each other alone; if either request is a change, the other one is
        // overtaken.
        if (!kind.reads || !other->kind().reads) {
            other->overtake(kind.copies);
        }
    }
}

void CopyKeeper::onLoss(NetRequest& request) {
    noteChange(request.kind().copies);
    // Placed at the front, so that this request's `finish` is tried before the callbacks already
    // waiting.
    mWaiting.insert(mWaiting.begin(), {request.kind().copies, {&request, &NetRequest::finish}});
    catchUp(request.kind().copies);
}

void CopyKeeper::goOn() {
    while (valid() && takeStep()) {
    }
}

/// Each step may bring about new requests, or end some.
bool CopyKeeper::takeStep() {
    if (const unsigned due = mDoubted & ~changing()) {
        // Cleared before the fetches run, so that a doubt raised during them is kept for a later
        // step.
        mDoubted &= ~due;
        // Loops over a copy, because a callback may call `keep` and so reallocate `mFetches`.
        for (const Wish& wish : std::vector(mFetches)) {
            if ((wish.copies & due) != 0) {
                follow(wish.callback, due);
            }
        }
        return true;
    }
    // What is still doubted is among these.
    const unsigned awaited = changing(/*evenUnanswered=*/false);
    const auto next = std::ranges::find_if(mWaiting, [&](const Wish& wish) { return (wish.copies & awaited) == 0; });
    if (next == mWaiting.end()) {
        return false;
    }
    // Taken out of the list before the call, since the callback may add waiters and invalidate
    // `next`.
    const Callback<> callback = std::move(next->callback);
    mWaiting.erase(next);
    guarded(callback);
    return true;
}

} // namespace quellan
