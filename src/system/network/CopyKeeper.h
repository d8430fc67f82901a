#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "system/basic/BaseObject.h"
#include "system/basic/Singleton.h"
#include "system/basic/UncaughtErrors.h"
#include "system/network/RequestKind.h"

namespace quellan {

/// Sees to it that the client's copies end up as what the server has, however late answers and events are, and
/// whichever are lost (docs/networking.md). Which copies a request concerns stands in `RequestKind`.
class CopyKeeper : public BaseObject, public Singleton<CopyKeeper> {
public:
    /// Has a copy fetched anew whenever it may have come to differ. Keeping the same one again changes nothing.
    void keep(unsigned copies, Callback<> fetch);
    /// These copies may differ. They are fetched anew after the current answer or event, or as soon as nothing changes
    /// them any more.
    void catchUp(unsigned copies);

    /// Nothing that may change these copies is on its way.
    bool settled(unsigned copies) const;
    /// Calls back as soon as that is so, which may be at once, or once a question about them has gone unanswered for
    /// half a minute while the server was heard. Those who wait take turns.
    void whenSettled(unsigned copies, Callback<> callback);

    /// An event has brought these parts of the player's record, so what was asked before it is out of date. Should the
    /// event itself be, the record is fetched.
    void hear(unsigned copies);
    /// Events travel by themselves, so one that comes after a change may be older than that.
    bool hasLatelyChanged(unsigned copies) const;
    /// All events that were on their way at that time have come.
    void setHeardUntil(std::int64_t time) { mHeardUntil = time; }

    /// Runs what follows from a change of these copies, or first fetches one: whatever it asks for is asked until it is
    /// answered.
    template <class Work>
    void follow(Work&& work, unsigned copies = Copies::ALL) {
        const unsigned outer = std::exchange(mFollowed, copies);
        guarded(std::forward<Work>(work));
        mFollowed = outer;
    }
    unsigned followed() const { return mFollowed; }

    // For the requests and the event channel.

    /// The server has done what the request asks for, and its answer is about to be told.
    void onSuccess(const NetRequest& request);
    /// The server may have done it. The request ends once the client has seen what became of it.
    void onLoss(NetRequest& request);
    /// Does what had to wait until now.
    void goOn();

private:
    struct Wish {
        unsigned copies;
        Callback<> callback;

        bool operator==(const Wish&) const = default;
    };

    void noteChange(unsigned copies);
    bool takeStep();

    std::vector<Wish> mFetches;
    std::vector<Wish> mWaiting;
    unsigned mDoubted = 0;
    unsigned mLatelyChanged = 0;
    std::int64_t mLastChange = 0;
    std::int64_t mHeardUntil = 0;
    unsigned mFollowed = 0;
};

} // namespace quellan
