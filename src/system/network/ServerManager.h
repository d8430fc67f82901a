#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "system/basic/Singleton.h"
#include "system/events/XEventDispatcher.h"
#include "system/network/NetRequest.h"

namespace quellan {

/// Knows the servers and the session, and sends requests: a few at a time, changes before questions.
/// Objects normally use their own `call`, which drops their requests when they are disposed.
class ServerManager : public XEventDispatcher, public Singleton<ServerManager> {
public:
    /// A request has ended with `Errors::SERVICE_NOT_FOUND`.
    static constexpr EventType IO_ERROR = "ServerManager:io";
    /// A request has ended with `Errors::UNAUTHORIZED`: the server does not know the session.
    static constexpr EventType UNAUTHORIZED = "ServerManager:unauthorized";
    /// As a server address: the path is the whole address.
    static constexpr std::string_view EXTERNAL_SERVER = "EXTERNAL_SERVER";
    static constexpr int MAX_SIMULTANEOUS_REQUESTS = 3;

    /// Starts or queues a request that belongs to no object. Without an address it goes to the game server.
    Ref<NetRequest> call(std::string_view path, Value params = {}, RequestCallback onSuccess = {},
                         RequestCallback onFailure = {}, Value additionalData = {},
                         IRequestHandler* requestHandler = nullptr, std::string_view serverUrl = {});

    /// Called by a request that has ended.
    void finishRequest(NetRequest& request);
    /// Disposes a request and passes its slot on. Releasing it again changes nothing.
    void releaseRequest(NetRequest& request);
    void startWaitingRequests();
    /// All that are open, in the order made.
    const std::vector<Ref<NetRequest>>& requests() const { return mRequests; }

    /// Ids rise in the order in which requests are made.
    int lastRequestId() const { return mLastRequestId; }
    /// Whether the request of this id or an older one is still open, or is delivering its answer. Questions that nobody
    /// waits for any more do not count.
    bool hasRequestsUpTo(int id) const;

    /// The server has answered or told something.
    void noteSignOfLife();
    /// For how long it has kept doing so since that time; 0 if there was a silence, or still is, as in an outage.
    std::int64_t aliveFor(std::int64_t since) const;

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
    bool isUnderWay(const NetRequest& act) const;
    NetRequest* nextRequest() const;
    bool mayStart(const NetRequest& request) const;
    bool isSilent() const;
    std::string addressOf(std::string_view path, std::string_view serverUrl) const;

    std::string mMasterServerUrl;
    std::string mUserServerUrl;
    std::string mGameServerUrl;
    std::string mVersion;
    std::string mToken;

    std::int64_t mFirstSign = 0;
    std::int64_t mLastSign = 0;
    int mLastRequestId = 1;
    std::vector<Ref<NetRequest>> mRequests;
};

} // namespace quellan
