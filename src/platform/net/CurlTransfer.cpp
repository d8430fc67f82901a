#include "platform/net/CurlTransfer.h"

#include <fmt/core.h>

#include <cstddef>
#include <string>
#include <utility>

namespace quellan::platform {

using Outcome = HttpResponse::Outcome;

namespace {

/// A kept-alive connection may have died unnoticed, and what it carries can go out again on another.
constexpr int MOST_SILENCE_MS = 5000;

} // namespace

CurlTransfer::CurlTransfer(curl::Multi& multi, HttpRequest request, const std::string& trustedCertificates)
    : mRequest(std::move(request)), mEasy(multi, mRequest.url, trustedCertificates) {
    if (!addHeaders()) {
        fail(Outcome::Refused, "line break in a header");
        return;
    }
    setMethodAndBody();
    if (mRequest.newConnection) {
        mEasy.set(CURLOPT_FRESH_CONNECT, 1L);
        mEasy.set(CURLOPT_FORBID_REUSE, 1L);
        // The system has to give up before the client does: a purchase must not arrive after the one that replaces it.
        mEasy.limitSilence(static_cast<int>(mRequest.stallTimeout.count() * 2 / 3));
    } else {
        mEasy.limitSilence(MOST_SILENCE_MS);
    }
    mEasy.set(CURLOPT_ACCEPT_ENCODING, "");
    mEasy.set(CURLOPT_WRITEFUNCTION, &CurlTransfer::onData);
    mEasy.set(CURLOPT_WRITEDATA, this);
    mEasy.start();
}

bool CurlTransfer::addHeaders() {
    // An empty "Expect" spares large bodies a round trip.
    mHeaders.reset(curl_slist_append(nullptr, "Expect:"));
    for (const auto& [name, value] : mRequest.headers) {
        // To libcurl "Name:" means no header at all, and "Name;" an empty one.
        const std::string line = value.empty() ? name + ";" : fmt::format("{}: {}", name, value);
        if (line.find_first_of("\r\n") != std::string::npos) {
            return false;
        }
        curl_slist_append(mHeaders.get(), line.c_str());
    }
    mEasy.set(CURLOPT_HTTPHEADER, mHeaders.get());
    return true;
}

void CurlTransfer::setMethodAndBody() {
    if (mRequest.method == "GET") {
        return;
    }
    mEasy.set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(mRequest.body.size()));
    mEasy.set(CURLOPT_POSTFIELDS, mRequest.body.data());
    mEasy.set(CURLOPT_CUSTOMREQUEST, mRequest.method.c_str());
    mEasy.set(CURLOPT_PREREQFUNCTION, &CurlTransfer::onSend);
    mEasy.set(CURLOPT_PREREQDATA, this);
}

// When a kept-alive connection dies unanswered, libcurl starts over on another, though the server may have acted.
int CurlTransfer::onSend(void* self, char*, char*, int, int) {
    auto& transfer = *static_cast<CurlTransfer*>(self);
    if (!std::exchange(transfer.mSent, true)) {
        return CURL_PREREQFUNC_OK;
    }
    transfer.fail(Outcome::Failed, "connection lost");
    return CURL_PREREQFUNC_ABORT;
}

std::size_t CurlTransfer::onData(char* data, std::size_t size, std::size_t count, void* self) {
    auto& transfer = *static_cast<CurlTransfer*>(self);
    const std::size_t length = size * count;
    if (transfer.mResponse.body.size() + length > transfer.mRequest.maxAnswerBytes) {
        return CURL_WRITEFUNC_ERROR;
    }
    transfer.mResponse.body.append(data, length);
    return length;
}

void CurlTransfer::finish(CURLcode code) {
    if (mEnded) {
        return;
    }
    if (code == CURLE_OK) {
        long status = 0;
        curl_easy_getinfo(handle(), CURLINFO_RESPONSE_CODE, &status);
        mResponse.status = static_cast<int>(status);
        mEnded = true;
    } else if (code == CURLE_PARTIAL_FILE) {
        fail(Outcome::Incomplete, curl_easy_strerror(code));
    } else if (code == CURLE_WRITE_ERROR) {
        fail(Outcome::Refused, "answer too large");
    } else {
        fail(curl::isSecurityError(code) ? Outcome::Refused : Outcome::Failed, curl_easy_strerror(code));
    }
}

void CurlTransfer::checkProgress() {
    if (mEnded) {
        return;
    }
    curl_off_t sent = 0;
    curl_off_t received = 0;
    curl_easy_getinfo(handle(), CURLINFO_SIZE_UPLOAD_T, &sent);
    curl_easy_getinfo(handle(), CURLINFO_SIZE_DOWNLOAD_T, &received);
    if (sent + received != mBytesMoved) {
        mBytesMoved = sent + received;
        mLastProgress = Clock::now();
    } else if (Clock::now() - mLastProgress > mRequest.stallTimeout) {
        fail(Outcome::Failed, "transfer stalled");
    }
}

void CurlTransfer::fail(Outcome outcome, std::string error) {
    mResponse = {.outcome = outcome, .status = 0, .body = {}, .error = std::move(error), .unsent = !mSent};
    mEnded = true;
}

} // namespace quellan::platform
