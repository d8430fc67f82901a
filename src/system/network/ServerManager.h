#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "system/basic/Singleton.h"
#include "system/basic/UncaughtErrors.h"
#include "system/events/XEventDispatcher.h"
#include "system/network/NetRequest.h"

namespace quellan {

/// Knows the servers and the session, and sends requests: a few at a time, the rest in the order made.
/// Objects normally use their own `call`, which drops their requests when they are disposed.
class ServerManager : public XEventDispatcher, public Singleton<ServerManager> {
public:
    /// A request has ended with `Errors::SERVICE_NOT_FOUND`.
    static constexpr EventType IO_ERROR = "ServerManager:io";
    /// As a server address: the path is the whole address.
    static constexpr std::string_view EXTERNAL_SERVER = "EXTERNAL_SERVER";
    static constexpr int MAX_SIMULTANEOUS_REQUESTS = 3;

    /// Starts or queues a request that belongs to no object. Without an address it goes to the game server.
    Ref<NetRequest> call(std::string_view path, Value params = {}, RequestCallback onSuccess = {},
                         RequestCallback onFailure = {}, Value additionalData = {},
                         IRequestHandler* requestHandler = nullptr, std::string_view serverUrl = {});

    // The client's copies of what the server has, named as in `Copies`.

    /// Has a copy fetched anew whenever it may have come to differ from what the server has.
    void keepCopy(unsigned copies, Callback<> fetch);
    /// An event has told of a change to these, so what was asked before is out of date.
    void hear(unsigned copies);
    /// So an event that tells of these may be older than what the client knows: events travel by themselves.
    bool hasLatelyChanged(unsigned copies) const;
    /// Changes may have gone unheard. The copies are fetched anew once nothing changes them any more.
    void catchUp(unsigned copies);
    /// Nothing that may change these copies is on its way.
    bool settled(unsigned copies) const { return (copies & unsettledCopies()) == 0; }
    /// Calls back as soon as that is so, which may be at once. Those who wait take turns.
    void whenSettled(unsigned copies, Callback<> callback);
    /// Runs what follows from a change on the server. What it asks for is asked until it is answered.
    template <class Work>
    void follow(Work&& work) {
        const bool outer = std::exchange(mFollowing, true);
        guarded(std::forward<Work>(work));
        mFollowing = outer;
    }
    /// Counts the sends of all requests.
    int turn() const { return mTurn; }

    // For the requests.

    void finishRequest(NetRequest& request);
    /// Disposes a request and passes its slot on. Releasing it again changes nothing.
    void releaseRequest(NetRequest& request);
    void startWaitingRequests();
    int nextTurn() { return ++mTurn; }
    /// These have been read, so what is still to be heard of earlier changes is old.
    void noteRead(unsigned copies);
    /// A request has changed these, or may have.
    void noteChange(unsigned copies);
    bool isLatestChange(const NetRequest& request) const { return request.id() == mLatestChange; }
    void doubt(unsigned copies) { mDoubted |= copies; }
    void comeToRest();

    /// Ids rise in the order in which requests are made.
    int lastRequestId() const { return mLastRequestId; }
    /// Whether the request of this id or an older one is still open, or is delivering its answer.
    bool hasRequestsUpTo(int id) const;

    const std::string& masterServerUrl() const { return mMasterServerUrl; }
    void setMasterServerUrl(std::string url) { mMasterServerUrl = std::move(url); }
    /// The account server.
    const std::string& userServerURL() const { return mUserServerUrl; }
    void setUserServerURL(std::string url) { mUserServerUrl = std::move(url); }
    const std::string& gameServerURL() const { return mGameServerUrl; }
    void setGameServerURL(std::string url) { mGameServerUrl = std::move(url); }

    const std::string& version() const { return mVersion; }
    void setVersion(std::string version) { mVersion = std::move(version); }
    /// The session token; empty while there is none.
    const std::string& token() const { return mToken; }
    void setToken(std::string token) { mToken = std::move(token); }

protected:
    void onDispose() override;

private:
    struct Keeper {
        unsigned copies;
        Callback<> fetch;

        bool operator==(const Keeper&) const = default;
    };

    std::string addressOf(std::string_view path, std::string_view serverUrl) const;
    void overtakeAll(unsigned copies);
    unsigned changingCopies() const;
    unsigned unsettledCopies() const;
    bool takeStepToRest();
    void fetchAnew(unsigned copies);

    std::string mMasterServerUrl;
    std::string mUserServerUrl;
    std::string mGameServerUrl;
    std::string mVersion;
    std::string mToken;

    int mLastRequestId = 1;
    int mLatestChange = 0;
    int mTurn = 0;
    /// All that are open, in the order made.
    std::vector<Ref<NetRequest>> mRequests;

    std::vector<Keeper> mKeepers;
    std::vector<Keeper> mWaitingForRest;
    unsigned mDoubted = 0;
    unsigned mLatelyChanged = 0;
    std::int64_t mLastChange = 0;
    bool mFollowing = false;
};

} // namespace quellan
