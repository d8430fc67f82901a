#include "system/social/TinyFBRequest.h"

#include <fmt/core.h>

#include <optional>
#include <string_view>
#include <utility>

#include "system/basic/UncaughtErrors.h"
#include "system/network/Network.h"
#include "system/network/UrlVariables.h"

namespace quellan {
namespace {

/// What stands for an answer that is not JSON.
Value describeFailure(const platform::HttpResponse& response) {
    if (response.ok()) {
        return response.body;
    }
    if (!response.body.empty()) {
        return {{"type", "Exception"}, {"message", response.body}};
    }
    return {{"type", "TransportError"},
            {"message", response.error.empty() ? fmt::format("HTTP status {}", response.status) : response.error}};
}

} // namespace

void TinyFBRequest::fbCall(std::string url, std::string requestMethod, Done onDone, const Value& values) {
    mUrl = std::move(url);
    mMethod = std::move(requestMethod);
    mOnDone = std::move(onDone);

    platform::HttpRequest request{.method = mMethod, .url = mUrl};
    if (mMethod == "GET") {
        request.url = withQuery(mUrl, values);
    } else {
        request.headers.push_back({"Content-Type", "application/x-www-form-urlencoded"});
        request.body = encodeUrlVariables(values);
    }
    keepAlive();
    Network::cancel(mTransfer);
    mTransfer = Network::instance().send(std::move(request), {this, &TinyFBRequest::onResponse});
}

void TinyFBRequest::callURL(Done onDone, std::string_view url, std::string_view locale) {
    fbCall(url.empty() ? mUrl : std::string(url), mMethod, std::move(onDone),
           locale.empty() ? Value() : Value{{"locale", locale}});
}

void TinyFBRequest::onResponse(const platform::HttpResponse& response) {
    mTransfer = 0;
    mRawResult = response.body;
    const std::optional<Value> json = Value::parse(mRawResult);
    mSuccess = response.ok() && json;
    mData = json ? *json : describeFailure(response);
    guarded([this] { mOnDone(*this); });
    if (mTransfer == 0) { // unless the callback sent it again
        dispose();
    }
}

void TinyFBRequest::onDispose() {
    Network::cancel(mTransfer);
    XEventDispatcher::onDispose();
}

} // namespace quellan
