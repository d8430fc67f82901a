#pragma once

#include "platform/net/CurlHandles.h"
#include "platform/net/Transport.h"

#include <chrono>
#include <cstddef>
#include <string>
#include <utility>

namespace quellan::platform {

/// One running HTTP transfer of the real transport. Destroying it cancels it. Only a GET can go out twice.
class CurlTransfer {
public:
    CurlTransfer(curl::Multi& multi, HttpRequest request, const std::string& trustedCertificates);

    CURL* handle() const { return mEasy.get(); }

    /// Takes libcurl's verdict.
    void finish(CURLcode code);
    /// Fails the transfer when no byte has moved for too long.
    void checkProgress();

    bool ended() const { return mEnded; }
    HttpResponse takeResponse() { return std::move(mResponse); }

private:
    using Clock = std::chrono::steady_clock;

    static std::size_t onData(char* data, std::size_t size, std::size_t count, void* self);
    static int onSend(void* self, char*, char*, int, int);
    bool addHeaders();
    void setMethodAndBody();
    void fail(HttpResponse::Outcome outcome, std::string error);

    HttpRequest mRequest;
    HttpResponse mResponse;
    curl::HeaderList mHeaders;
    curl::Easy mEasy;
    bool mSent = false;
    bool mEnded = false;
    curl_off_t mBytesMoved = 0;
    Clock::time_point mLastProgress = Clock::now();
};

} // namespace quellan::platform
