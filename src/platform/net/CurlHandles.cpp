#include "platform/net/CurlHandles.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>

#include <new>

namespace quellan::platform::curl {

namespace {

std::string urlPart(CURLU* url, CURLUPart part) {
    char* text = nullptr;
    if (curl_url_get(url, part, &text, 0) != CURLUE_OK) {
        return {};
    }
    std::string result = text;
    curl_free(text);
    return result;
}

bool isLoopback(const std::string& host) {
    return host == "localhost" || host == "127.0.0.1" || host == "[::1]";
}

int onNewSocket(void* mostSilence, curl_socket_t socket, curlsocktype /*purpose*/) {
    setsockopt(socket, IPPROTO_TCP, TCP_USER_TIMEOUT, mostSilence, sizeof(int));
    return CURL_SOCKOPT_OK;
}

} // namespace

Multi::Multi() : mHandle((curl_global_init(CURL_GLOBAL_DEFAULT), curl_multi_init())) {
    if (!mHandle) {
        throw std::bad_alloc();
    }
}

Multi::~Multi() {
    curl_multi_cleanup(mHandle);
}

void Multi::perform() {
    int running = 0;
    curl_multi_perform(mHandle, &running);
}

const CURLMsg* Multi::nextEnded() {
    int remaining = 0;
    return curl_multi_info_read(mHandle, &remaining);
}

Easy::Easy(Multi& multi, const std::string& url, const std::string& trustedCertificates)
    : mMulti(multi), mHandle(curl_easy_init()) {
    if (!mHandle) {
        throw std::bad_alloc();
    }
    set(CURLOPT_URL, url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_NOSIGNAL, 1L);
    // Otherwise cancelling waits for a running name look-up.
    set(CURLOPT_QUICK_EXIT, 1L);
    if (isLoopback(parseUrl(url).host)) {
        set(CURLOPT_PROXY, "");
    }
    if (!trustedCertificates.empty()) {
        set(CURLOPT_CAINFO, trustedCertificates.c_str());
    } else if (curl_version_info(CURLVERSION_NOW)->capath) {
        // The folder of authorities is read on demand, while parsing their bundle costs several frames.
        set(CURLOPT_CAINFO, static_cast<const char*>(nullptr));
    }
}

Easy::~Easy() {
    curl_multi_remove_handle(mMulti.get(), mHandle);
    curl_easy_cleanup(mHandle);
}

void Easy::limitSilence(int milliseconds) {
    mMostSilence = milliseconds;
    set(CURLOPT_SOCKOPTDATA, &mMostSilence);
    set(CURLOPT_SOCKOPTFUNCTION, &onNewSocket);
}

Url parseUrl(const std::string& text) {
    const std::unique_ptr<CURLU, Deleter> url(curl_url());
    if (!url || curl_url_set(url.get(), CURLUPART_URL, text.c_str(), CURLU_NON_SUPPORT_SCHEME) != CURLUE_OK) {
        return {};
    }
    return {urlPart(url.get(), CURLUPART_SCHEME), urlPart(url.get(), CURLUPART_HOST),
            urlPart(url.get(), CURLUPART_PORT), urlPart(url.get(), CURLUPART_PATH),
            urlPart(url.get(), CURLUPART_QUERY)};
}

bool isSecurityError(CURLcode code) {
    return code == CURLE_PEER_FAILED_VERIFICATION || code == CURLE_SSL_ISSUER_ERROR ||
           code == CURLE_UNSUPPORTED_PROTOCOL;
}

} // namespace quellan::platform::curl
