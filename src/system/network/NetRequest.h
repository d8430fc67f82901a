#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "enums/Errors.h"
#include "system/clock/ITickObject.h"
#include "system/events/XEventDispatcher.h"
#include "system/network/IRequestHandler.h"

namespace quellan {

namespace platform {
struct HttpRequest;
struct HttpResponse;
} // namespace platform

/// One request to a server and its answer (docs/networking.md). Made by `call`; the `ServerManager` owns it and
/// disposes it once its callback, listeners and handler have run. Disposing it earlier drops it silently.
class NetRequest : public XEventDispatcher, public ITickObject {
public:
    /// Sent after the callback, whatever the outcome.
    static constexpr EventType RESPONSE_EVENT = "NetRequest::responseEvent";
    /// Sent before the callback when no whole answer came.
    static constexpr EventType IO_ERROR = "NetRequest::IOErrorEvent";
    /// Sent on the third tick without an answer, and on every later one.
    static constexpr EventType SLOW_CALL = "NetRequest::slowCall";

    /// The number of sends in all, while answers are lost.
    static constexpr int IO_RETRIES = 2;
    /// The error code until the request has ended.
    static constexpr int NOT_ENDED = -1;

    NetRequest(int id, std::string address, Value params, RequestCallback onSuccess, RequestCallback onFailure,
               Value additional, IRequestHandler* handler);

    int id() const { return mId; }
    /// The full address.
    const std::string& getFunctionName() const { return mAddress; }
    const Value& params() const { return mParams; }
    /// What the caller gave to be carried along.
    const Value& additional() const { return mAdditional; }

    /// The answer's data, or on failure its error object.
    const Value& data() const { return mData; }
    /// False on failure, and for a success with nothing in it, such as `{}` or `{"data": null}`.
    bool hasData() const { return mHasData; }
    /// The answer as it came.
    const std::string& body() const { return mBody; }

    int errorCode() const { return mErrorCode; }
    Errors error() const { return Errors{mErrorCode}; }
    bool succeeded() const { return mErrorCode == 0; }

    /// It was sent again, so the server may refuse only the second send.
    bool wasRepeated() const { return mSends > 1; }
    /// Its last send among those of all requests.
    int turn() const { return mTurn; }

    /// For a success callback that finds the data unusable: turns the success into the failure "data incomplete".
    void rejectAnswer();

    /// It changes nothing on the server, so it may be sent again.
    bool readsOnly() const { return mReadsOnly; }

    void setOwner(BaseObject& owner) { mOwner = &owner; }
    /// True while the owner is being disposed, and is about to take this request with it.
    bool ownerIsLeaving() const { return mOwner && !mOwner->valid(); }

    /// Sends the request. Only the `ServerManager` calls this.
    void load();
    void tick() override;

protected:
    void setUp() override;
    void onDispose() override;

private:
    void send();
    platform::HttpRequest httpRequest() const;
    void onResponse(const platform::HttpResponse& response);
    void readAnswer(const platform::HttpResponse& response);
    void failTransport(std::string_view message);
    void setTransportError(std::string_view message);
    void finish();
    void trackFailure() const;

    int mId;
    std::string mAddress;
    Value mParams;
    RequestCallback mOnSuccess;
    RequestCallback mOnFailure;
    Value mAdditional;
    Weak<IRequestHandler> mHandler;
    Weak<BaseObject> mOwner;

    /// The session as it was at the first send.
    std::string mToken;
    std::string mVersion;
    std::uint64_t mTransfer = 0;
    int mSends = 0;
    int mFailures = 0;
    int mTurn = 0;
    bool mReadsOnly;
    int mTicks = 0;

    int mErrorCode = NOT_ENDED;
    Value mData;
    bool mHasData = false;
    std::string mBody;
};

} // namespace quellan
