#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "enums/Errors.h"
#include "system/clock/ITickObject.h"
#include "system/events/XEventDispatcher.h"
#include "system/network/IRequestHandler.h"
#include "system/network/RequestKind.h"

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
    /// No whole answer came. Sent before the callback.
    static constexpr EventType IO_ERROR = "NetRequest::IOErrorEvent";
    /// Sent on the third tick without an answer, and on every later one.
    static constexpr EventType SLOW_CALL = "NetRequest::slowCall";

    /// The number of sends in all, while each is lost.
    static constexpr int IO_RETRIES = 2;
    /// The error code until an answer has come, or has failed to.
    static constexpr int NOT_ENDED = -1;

    enum class State {
        Waiting, ///< For a slot.
        Sent,
        Resting, ///< Lost. A question goes out again after a pause; a change ends once the client has seen its outcome.
        Ended,   ///< Its callback runs, or has run.
    };

    NetRequest(int id, std::string address, RequestKind kind, Value params, RequestCallback onSuccess,
               RequestCallback onFailure, Value additional, IRequestHandler* handler);

    int id() const { return mId; }
    RequestKind kind() const { return mKind; }
    State state() const { return mState; }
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

    /// It has failed only for want of an answer, so the server may have made the change.
    bool isUncertain() const { return mIsUncertain; }
    /// How often it was sent since the last answer.
    int sends() const { return mSends; }
    /// It was sent again after a lost answer, so the server may refuse only the second send.
    bool wasRepeated() const { return mSends > 1; }

    /// For a question about another player's things, which nothing that this one changes waits for or puts out of date.
    void setAboutOthers() { mKind.copies = 0; }

    /// For a screen's question, which then ends only with an answer, but tells the player once that there is none yet.
    void keepAsking() { mKeepsAsking = true; }

    /// For a success callback that finds the data unusable: turns the success into the failure "data incomplete".
    void rejectAnswer();

    // For the `ServerManager` and the `CopyKeeper`.

    void load();
    /// The copies that it may still change, or asks about because of a change.
    unsigned changing() const { return !mIsUncertain && mState != State::Ended ? mKind.copies & mFollowed : 0; }
    /// The same act is under way: sends nothing, and only keeps its button locked until that one's outcome is known.
    void waitForSame();
    /// A question that has gone unanswered for so long that nobody waits for it any more, though it is asked again.
    bool isHopeless() const;
    /// Since it was sent, something has come to be known that its answer may be older than.
    void overtake(unsigned copies) { mOvertaken |= copies & mKind.copies; }
    unsigned overtaken() const { return mOvertaken; }
    /// Its owner is gone, but the server is still at work on it.
    bool isUnheard() const { return !valid() && mTransfer != 0; }
    /// Runs its callback.
    void finish();

    void tick() override;

protected:
    void setUp() override;
    void onDispose() override;

private:
    void send();
    platform::HttpRequest httpRequest() const;
    void onResponse(const platform::HttpResponse& response);
    bool readAnswer(const platform::HttpResponse& response);
    void rest();
    void fail(bool complete);
    void setTransportError(std::string_view message);
    void tell();
    void trackFailure() const;

    int mId;
    std::string mAddress;
    RequestKind mKind;
    Value mParams;
    RequestCallback mOnSuccess;
    RequestCallback mOnFailure;
    Value mAdditional;
    Weak<IRequestHandler> mHandler;

    /// The session, which a second send does not change.
    std::string mToken;
    std::string mVersion;
    std::uint64_t mTransfer = 0;
    State mState = State::Waiting;
    /// Since the last answer.
    int mSends = 0;
    /// At least one send has left, so the server may have acted.
    bool mHasLeft = false;
    /// The copies because of whose change it asks; all, if it makes a change.
    unsigned mFollowed = 0;
    bool mKeepsAsking = false;
    bool mIsUncertain = false;
    bool mHasFailed = false;
    std::int64_t mFirstSend = 0;
    unsigned mOvertaken = 0;
    int mTicks = 0;

    int mErrorCode = NOT_ENDED;
    Value mData;
    bool mHasData = false;
    std::string mBody;
};

} // namespace quellan
