#include "system/network/CopyKeeper.h"

#include <algorithm>

#include "system/network/NetRequest.h"
#include "system/network/ServerManager.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

using State = NetRequest::State;

constexpr int LONGEST_EVENT_DELAY_MS = 5000;

const std::vector<Ref<NetRequest>>& openRequests() {
    return ServerManager::instance().requests();
}

void overtakeAll(unsigned copies) {
    for (const Ref<NetRequest>& request : openRequests()) {
        request->overtake(copies);
    }
}

/// Those whose outcome has to be looked into.
unsigned unclear() {
    unsigned copies = 0;
    for (const Ref<NetRequest>& request : openRequests()) {
        copies |= request->state() == State::Unclear ? request->kind().copies : 0;
    }
    return copies;
}

} // namespace

void CopyKeeper::keep(unsigned copies, Callback<> fetch) {
    const Wish wish{copies, std::move(fetch)};
    if (std::ranges::find(mFetches, wish) == mFetches.end()) {
        mFetches.push_back(wish);
    }
}

bool CopyKeeper::settled(unsigned copies) const {
    return (copies & (mDoubted | changing() | unclear())) == 0;
}

void CopyKeeper::whenSettled(unsigned copies, Callback<> callback) {
    mWaiting.push_back({copies, std::move(callback)});
    goOn();
}

void CopyKeeper::catchUp(unsigned copies) {
    overtakeAll(copies);
    mDoubted |= copies;
    goOn();
}

void CopyKeeper::hear(unsigned copies) {
    if (hasLatelyChanged(copies)) {
        catchUp(copies);
    } else {
        overtakeAll(copies);
    }
}

bool CopyKeeper::hasLatelyChanged(unsigned copies) const {
    return (mLatelyChanged & copies) != 0 && Utils::timer() - mLastChange < LONGEST_EVENT_DELAY_MS;
}

void CopyKeeper::noteChange(unsigned copies) {
    mLatelyChanged = copies | (hasLatelyChanged(Copies::ALL) ? mLatelyChanged : 0);
    mLastChange = Utils::timer();
    overtakeAll(copies);
}

void CopyKeeper::onSuccess(const NetRequest& request) {
    const unsigned copies = request.kind().copies;
    if (!request.kind().reads()) {
        mDoubted |= request.kind().untold;
        mDoubted |= request.overtaken(); // Its record may be older than what has overtaken it.
        noteChange(copies);
        return;
    }
    // What is still to be heard of earlier changes is older than this.
    for (const Ref<NetRequest>& other : openRequests()) {
        if (!other->kind().reads()) {
            other->overtake(copies);
        }
    }
}

void CopyKeeper::onLoss(const NetRequest& request) {
    noteChange(request.kind().copies);
    mDoubted |= request.kind().copies;
}

/// Those that an open request changes, or asks about because of a change.
unsigned CopyKeeper::changing() const {
    unsigned copies = 0;
    for (const Ref<NetRequest>& request : openRequests()) {
        const bool isOpen = request->state() != State::Ended && request->state() != State::Unclear;
        copies |= isOpen && request->followsChange() ? request->kind().copies : 0;
    }
    return copies;
}

void CopyKeeper::goOn() {
    while (valid() && takeStep()) {
    }
}

/// Each step may bring about new requests, or end some.
bool CopyKeeper::takeStep() {
    const unsigned busy = changing();
    if (const unsigned due = mDoubted & ~busy) {
        mDoubted &= ~due;
        fetchAnew(due);
        return true;
    }
    const auto isClear = [busy = busy | mDoubted](const Ref<NetRequest>& request) {
        return request->state() == State::Unclear && (request->kind().copies & busy) == 0;
    };
    if (const auto clear = std::ranges::find_if(openRequests(), isClear); clear != openRequests().end()) {
        const Ref<NetRequest> request = *clear;
        request->finish();
        return true;
    }
    const auto next = std::ranges::find_if(mWaiting, [this](const Wish& wish) { return settled(wish.copies); });
    if (next == mWaiting.end()) {
        return false;
    }
    const Callback<> callback = std::move(next->callback);
    mWaiting.erase(next);
    guarded(callback);
    return true;
}

void CopyKeeper::fetchAnew(unsigned copies) {
    std::erase_if(mFetches, [](const Wish& wish) { return !wish.callback; });
    const std::vector<Wish> fetches = mFetches;
    for (const Wish& wish : fetches) {
        if ((wish.copies & copies) != 0) {
            follow(wish.callback);
        }
    }
}

} // namespace quellan
