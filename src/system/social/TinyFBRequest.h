#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

#include "system/events/XEventDispatcher.h"

namespace quellan {

namespace platform {
struct HttpResponse;
}

/// One request to the social network's graph API. It owns itself until its callback has run, then disposes itself.
class TinyFBRequest : public XEventDispatcher {
public:
    using Done = Callback<TinyFBRequest&>;

    /// The parameters are only carried along for the caller.
    explicit TinyFBRequest(Value params = {}) : mParams(std::move(params)) {}

    /// The values go out as URL variables: in the query of a GET, otherwise in the body.
    void fbCall(std::string url, std::string requestMethod = "GET", Done onDone = {}, const Value& values = {});
    /// Sends again, by default to the last address.
    void callURL(Done onDone, std::string_view url = {}, std::string_view locale = {});

    const Value& getParams() const { return mParams; }
    bool success() const { return mSuccess; }
    /// The answer, or on failure whatever describes the error.
    const Value& data() const { return mData; }
    const std::string& rawResult() const { return mRawResult; }

protected:
    void onDispose() override;

private:
    void onResponse(const platform::HttpResponse& response);

    Value mParams;
    std::string mUrl;
    std::string mMethod = "GET";
    Done mOnDone;
    std::uint64_t mTransfer = 0;

    bool mSuccess = false;
    Value mData;
    std::string mRawResult;
};

} // namespace quellan
