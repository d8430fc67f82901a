#include "system/social/TinyFB.h"

#include <fmt/core.h>

#include <string_view>
#include <utility>

#include "platform/net/Http.h"
#include "system/config/Deployment.h"
#include "system/social/TinyFBRequest.h"

namespace quellan {
namespace {

std::string graphUrl(std::string_view path) {
    return fmt::format("{}{}{}", deployment().socialGraphUrl, path.starts_with('/') ? "" : "/", path);
}

} // namespace

void TinyFB::init(std::string applicationId, const Callback<>& onDone) {
    mApplicationId = std::move(applicationId);
    onDone();
}

void TinyFB::api(std::string_view path, const GraphCallback& onDone, Value params, std::string method,
                 Value requestParams) {
    if (!mToken.empty()) {
        params.set("access_token", mToken);
    }
    const auto onAnswer = [onDone](TinyFBRequest& request) {
        if (request.success()) {
            onDone(request.data(), {});
        } else {
            onDone({}, request.data());
        }
    };
    make<TinyFBRequest>(std::move(requestParams))->fbCall(graphUrl(path), std::move(method), {this, onAnswer}, params);
}

std::string TinyFB::getPicUrl(std::string_view userId, int size) const {
    return fmt::format("{0}/picture?width={1}&height={1}", graphUrl(platform::urlEncode(userId)), size);
}

void TinyFB::loadName(std::string_view userId, const Callback<const std::string&>& onDone) {
    const auto onAnswer = [onDone](TinyFBRequest& request) { onDone(request.data()["name"].toText()); };
    make<TinyFBRequest>()->fbCall(graphUrl(platform::urlEncode(userId)), "GET", {this, onAnswer});
}

} // namespace quellan
