#include "system/network/NetRequest.h"

#include <fmt/core.h>

#include <algorithm>
#include <cstddef>
#include <string_view>
#include <utility>

#include "support/Text.h"
#include "system/basic/UncaughtErrors.h"
#include "system/clock/ClockManager.h"
#include "system/dwh/TrackingManager.h"
#include "system/network/Network.h"
#include "system/network/ServerManager.h"

namespace quellan {
namespace {

constexpr int TICKS_BEFORE_SLOW = 2;
constexpr std::string_view DATA_INCOMPLETE = "data incomplete";
constexpr std::string_view SECRET_PARAMS[] = {"password", "token", "currentToken", "accountToken"};

/// What only reads, or does no more the second time. Anything else is taken to change something.
constexpr std::string_view READING_PATHS[] = {"building/player",
                                              "config/data",
                                              "config/state",
                                              "friends/list",
                                              "friends/reflink",
                                              "guild/find",
                                              "guild/infos",
                                              "location",
                                              "location/investments",
                                              "location/players",
                                              "location/short",
                                              "location/transports",
                                              "lottery/prizes",
                                              "message/player",
                                              "player",
                                              "player/byname",
                                              "player/containers",
                                              "player/details",
                                              "player/profits",
                                              "player/short",
                                              "player/techs",
                                              "player/techsById",
                                              "player/tutorial",
                                              "scores/colonies",
                                              "scores/guilds",
                                              "scores/list",
                                              "servers",
                                              "shop/items",
                                              "transporter/details",
                                              "transporter/info",
                                              "transporter/player/details",
                                              "transporter/player/info",
                                              "user/check",
                                              "user/login",
                                              "user/register",
                                              "user/verify/token"};

bool onlyReads(std::string_view address) {
    const std::size_t path = address.find("/api/");
    return path != std::string_view::npos && std::ranges::binary_search(READING_PATHS, address.substr(path + 5));
}

std::string withoutSecret(const std::string& text, std::string_view secret) {
    return secret.empty() ? text : replaceAll(text, secret, "***");
}

} // namespace

NetRequest::NetRequest(int id, std::string address, Value params, RequestCallback onSuccess, RequestCallback onFailure,
                       Value additional, IRequestHandler* handler)
    : mId(id),
      mAddress(std::move(address)),
      mParams(std::move(params)),
      mOnSuccess(std::move(onSuccess)),
      mOnFailure(std::move(onFailure)),
      mAdditional(std::move(additional)),
      mHandler(handler),
      mReadsOnly(onlyReads(mAddress)) {}

void NetRequest::setUp() {
    XEventDispatcher::setUp();
    if (mHandler) {
        guarded([this] { mHandler->onRequestStart(*this); });
    }
}

void NetRequest::load() {
    mToken = ServerManager::instance().token();
    mVersion = ServerManager::instance().version();
    if (valid()) {
        send();
        ClockManager::instance().addTickObject(this);
    }
}

void NetRequest::tick() {
    if (++mTicks > TICKS_BEFORE_SLOW) {
        dispatchSimpleXEvent(SLOW_CALL);
    }
}

void NetRequest::rejectAnswer() {
    setTransportError(DATA_INCOMPLETE);
}

void NetRequest::onDispose() {
    Network::cancel(mTransfer);
    if (ServerManager* manager = ServerManager::existing()) {
        manager->releaseRequest(*this);
    }
    XEventDispatcher::onDispose();
}

void NetRequest::send() {
    ++mSends;
    mTurn = ServerManager::instance().nextTurn();
    mTicks = 0;
    mTransfer = Network::instance().send(httpRequest(), {this, &NetRequest::onResponse});
}

platform::HttpRequest NetRequest::httpRequest() const {
    platform::HttpRequest request{.method = "POST", .url = mAddress, .body = mParams.isSet() ? mParams.toJson() : "{}"};
    request.headers.push_back({"Content-Type", "application/json"});
    if (!mToken.empty()) {
        request.headers.push_back({"X-Auth-Token", mToken});
    }
    request.headers.push_back({"X-Version", mVersion});
    return request;
}

void NetRequest::onResponse(const platform::HttpResponse& response) {
    using Outcome = platform::HttpResponse::Outcome;
    mTransfer = 0;
    if (!mReadsOnly) {
        ServerManager::instance().noteAct(*this);
    }
    if (response.outcome == Outcome::Complete) {
        if (mReadsOnly && ServerManager::instance().isOvertaken(*this)) {
            send();
            return;
        }
        readAnswer(response);
        finish();
    } else if (response.outcome == Outcome::Failed && (mReadsOnly || response.unsent) && ++mFailures < IO_RETRIES) {
        send();
    } else {
        failTransport(response.outcome == Outcome::Incomplete ? DATA_INCOMPLETE : response.error);
    }
}

void NetRequest::readAnswer(const platform::HttpResponse& response) {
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
}

void NetRequest::failTransport(std::string_view message) {
    guarded([this] { dispatchSimpleXEvent(IO_ERROR); });
    if (valid()) {
        setTransportError(message);
        finish();
    }
}

void NetRequest::setTransportError(std::string_view message) {
    mErrorCode = enumValue(Errors::SERVICE_NOT_FOUND);
    mData = {{"message", message}, {"code", mErrorCode}};
    mHasData = false;
    mBody = Value{{"error", mData}}.toJson();
}

// Each step is guarded by itself: a faulty callback must not leave a button disabled or a slot taken.
void NetRequest::finish() {
    ClockManager::instance().removeTickObject(this);
    if (!succeeded()) {
        trackFailure();
    }
    guarded([this] { (succeeded() ? mOnSuccess : mOnFailure)(*this); });
    guarded([this] { dispatchSimpleXEvent(RESPONSE_EVENT); });
    if (mHandler) {
        guarded([this] { mHandler->onRequestFinished(*this); });
    }
    ServerManager::instance().finishRequest(*this);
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
