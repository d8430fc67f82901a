#include "system/network/NetRequest.h"

#include <fmt/core.h>

#include <string_view>
#include <utility>

#include "support/Text.h"
#include "system/basic/ObjectHeap.h"
#include "system/basic/UncaughtErrors.h"
#include "system/clock/ClockManager.h"
#include "system/dwh/TrackingManager.h"
#include "system/network/CopyKeeper.h"
#include "system/network/Network.h"
#include "system/network/ServerManager.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

constexpr int TICKS_BEFORE_SLOW = 2;
constexpr double REST_MS = 5000;
constexpr std::int64_t HOPELESS_AFTER_MS = 30'000;
constexpr std::string_view DATA_INCOMPLETE = "data incomplete";
constexpr std::string_view SECRET_PARAMS[] = {"password", "token", "currentToken", "accountToken"};

std::string withoutSecret(const std::string& text, std::string_view secret) {
    return secret.empty() ? text : replaceAll(text, secret, "***");
}

} // namespace

NetRequest::NetRequest(int id, std::string address, RequestKind kind, Value params, RequestCallback onSuccess,
                       RequestCallback onFailure, Value additional, IRequestHandler* handler)
    : mId(id),
      mAddress(std::move(address)),
      mKind(kind),
      mParams(std::move(params)),
      mOnSuccess(std::move(onSuccess)),
      mOnFailure(std::move(onFailure)),
      mAdditional(std::move(additional)),
      mHandler(handler) {}

void NetRequest::setUp() {
    XEventDispatcher::setUp();
    mFollowed = mKind.reads ? CopyKeeper::instance().followed() : Copies::ALL;
    mKeepsAsking = mFollowed != 0;
    if (mHandler) {
        guarded([this] { mHandler->onRequestStart(*this); });
    }
}

void NetRequest::load() {
    mState = State::Sent;
    if (mSends == 0 || ServerManager::instance().aliveFor(mFirstSend) <= 0) {
        mFirstSend = Utils::timer(); // In an outage, nobody could have answered it.
    }
    mToken = ServerManager::instance().token();
    mVersion = ServerManager::instance().version();
    ClockManager::instance().addTickObject(this);
    send();
}

void NetRequest::waitForSame() {
    mOnSuccess = {};
    mErrorCode = 0;
    mState = State::Resting;
    mIsUncertain = true;
    CopyKeeper::instance().whenSettled(mKind.copies, {this, &NetRequest::finish});
}

bool NetRequest::isHopeless() const {
    // Not in an outage, when nothing is answered: the player could only send the same purchase twice.
    return mKind.reads && wasRepeated() && ServerManager::instance().aliveFor(mFirstSend) >= HOPELESS_AFTER_MS;
}

void NetRequest::tick() {
    if (++mTicks > TICKS_BEFORE_SLOW) {
        dispatchSimpleXEvent(SLOW_CALL);
    }
}

void NetRequest::rejectAnswer() {
    setTransportError(DATA_INCOMPLETE);
    if (!mKind.reads) {
        CopyKeeper::instance().catchUp(mKind.copies);
    }
}

void NetRequest::onDispose() {
    // What changes something on the server does so whether anybody hears of it or not, so its end is awaited.
    if (mKind.reads || ObjectHeap::isShuttingDown()) {
        Network::cancel(std::exchange(mTransfer, 0));
    }
    if (ServerManager* manager = ServerManager::existing()) {
        manager->releaseRequest(*this);
    }
    XEventDispatcher::onDispose();
}

void NetRequest::send() {
    ++mSends;
    mOvertaken = 0;
    mTicks = 0;
    const auto onEnd = [request = Ref<NetRequest>(this)](const platform::HttpResponse& response) {
        request->onResponse(response);
        ServerManager::instance().startWaitingRequests();
        CopyKeeper::instance().goOn();
    };
    mTransfer = Network::instance().send(httpRequest(), {&ServerManager::instance(), onEnd});
}

platform::HttpRequest NetRequest::httpRequest() const {
    platform::HttpRequest request{.method = "POST", .url = mAddress, .body = mParams.isSet() ? mParams.toJson() : "{}"};
    // The server may just be closing one that was kept alive, and nobody could tell whether it has acted.
    request.newConnection = !mKind.reads || mSends > 1;
    request.headers.push_back({"Content-Type", "application/json"});
    if (!mToken.empty()) {
        request.headers.push_back({"X-Auth-Token", mToken});
    }
    request.headers.push_back({"X-Version", mVersion});
    return request;
}

void NetRequest::onResponse(const platform::HttpResponse& response) {
    using Outcome = platform::HttpResponse::Outcome;
    const bool complete = response.outcome == Outcome::Complete;
    mTransfer = 0;
    mHasLeft |= !response.unsent;
    if (!valid()) {
        ServerManager::instance().releaseRequest(*this);
        CopyKeeper::instance().onLoss(*this); // Its owner is gone, so the answer tells nobody.
    } else if (complete && mKind.reads && mOvertaken != 0) {
        mSends = 0;
        mState = State::Waiting; // Its slot is free for a change, however often it is overtaken.
        ClockManager::instance().removeTickObject(this);
    } else if (complete && readAnswer(response)) {
        ServerManager::instance().noteSignOfLife(); // Unlike a gateway's error page.
        if (succeeded()) {
            CopyKeeper::instance().onSuccess(*this);
        }
        finish();
    } else if (response.outcome == Outcome::Failed && mSends < IO_RETRIES &&
               (mKind.reads || mKind.sets || response.unsent)) {
        send();
    } else {
        if (!complete) {
            setTransportError(response.outcome == Outcome::Incomplete ? DATA_INCOMPLETE : response.error);
        }
        const bool asksAgain = mKind.reads && mKeepsAsking && response.outcome != Outcome::Refused;
        asksAgain ? rest() : fail(complete);
    }
}

void NetRequest::rest() {
    mState = State::Resting;
    ClockManager::instance().removeTickObject(this);
    addDelay(REST_MS, [this] {
        mState = State::Waiting;
        ServerManager::instance().startWaitingRequests();
    });
    if (!std::exchange(mHasFailed, true) && mFollowed == 0) {
        trackFailure();
        guarded([this] { mOnFailure(*this); });
        guarded([] { ServerManager::instance().dispatchSimpleXEvent(ServerManager::IO_ERROR); });
    }
}

void NetRequest::fail(bool complete) {
    if (!complete) {
        guarded([this] { dispatchSimpleXEvent(IO_ERROR); });
    }
    if (!valid()) {
        return;
    }
    if (mKind.reads || !mHasLeft) {
        finish();
    } else {
        mState = State::Resting;
        mIsUncertain = true;
        CopyKeeper::instance().onLoss(*this);
    }
}

/// False when it is not the server's.
bool NetRequest::readAnswer(const platform::HttpResponse& response) {
    const Value answer = Value::parse(response.body).value_or(Value());
    if (answer["data"].truthy()) {
        mErrorCode = 0;
        mData = answer["data"];
        mHasData = true;
    } else if (answer["error"].truthy()) {
        mData = answer["error"];
        const int code = mData["code"].toInt();
        mErrorCode = code != 0 ? code : enumValue(Errors::WRONG_PARAMS);
    } else if (answer.isAbsent()) {
        setTransportError("answer is not JSON");
    } else if (answer.has("data") || response.ok()) {
        mErrorCode = 0;
        mData = answer;
        mHasData = !answer.has("data") && (answer.isObject() ? !answer.empty() : answer.truthy());
    } else {
        // No envelope at all: a gateway's own error page.
        setTransportError(fmt::format("HTTP status {}", response.status));
    }
    mBody = response.body;
    return mErrorCode != enumValue(Errors::SERVICE_NOT_FOUND) || answer["error"].truthy();
}

void NetRequest::setTransportError(std::string_view message) {
    mErrorCode = enumValue(Errors::SERVICE_NOT_FOUND);
    mData = {{"message", message}, {"code", mErrorCode}};
    mHasData = false;
    mBody = Value{{"error", mData}}.toJson();
}

void NetRequest::finish() {
    mState = State::Ended;
    ClockManager::instance().removeTickObject(this);
    if (!succeeded()) {
        trackFailure();
    }
    CopyKeeper::instance().follow([this] { tell(); }, mFollowed);
    ServerManager::instance().finishRequest(*this);
}

// Each step is guarded by itself: a faulty callback must not leave a button disabled or a slot taken.
void NetRequest::tell() {
    guarded([this] { (succeeded() ? mOnSuccess : mOnFailure)(*this); });
    guarded([this] { dispatchSimpleXEvent(RESPONSE_EVENT); });
    if (mHandler) {
        guarded([this] { mHandler->onRequestFinished(*this); });
    }
}

void NetRequest::trackFailure() const {
    // A server may quote what it refuses.
    std::string details = withoutSecret(mData.toJson(), mToken);
    for (std::string_view key : SECRET_PARAMS) {
        details = withoutSecret(details, mParams[key].textView());
    }
    const std::string_view name = enumName(error());
    TrackingManager::instance().trackEvent("error", name.empty() ? std::to_string(mErrorCode) : std::string(name),
                                           mAddress + " " + details, 1);
}

} // namespace quellan
