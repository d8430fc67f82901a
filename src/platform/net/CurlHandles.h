#pragma once

#include <curl/curl.h>

#include <memory>
#include <string>

// Ownership and common settings of libcurl's handles. For the sources of this folder only.
namespace quellan::platform::curl {

struct Deleter {
    void operator()(curl_slist* list) const { curl_slist_free_all(list); }
    void operator()(CURLU* url) const { curl_url_cleanup(url); }
};

using HeaderList = std::unique_ptr<curl_slist, Deleter>;

/// A set of transfers that run side by side and share connections.
class Multi {
public:
    Multi();
    ~Multi();
    Multi(const Multi&) = delete;
    Multi& operator=(const Multi&) = delete;

    CURLM* get() const { return mHandle; }
    void perform();
    /// The next transfer that has ended, or null.
    const CURLMsg* nextEnded();

private:
    CURLM* mHandle;
};

/// One transfer, limited to http and https with certificates checked. It belongs to its set until it is destroyed.
class Easy {
public:
    /// `trustedCertificates` names a PEM file to use in place of the system's authorities; it may be empty.
    Easy(Multi& multi, const std::string& url, const std::string& trustedCertificates);
    ~Easy();
    Easy(const Easy&) = delete;
    Easy& operator=(const Easy&) = delete;

    CURL* get() const { return mHandle; }
    void start() { curl_multi_add_handle(mMulti.get(), mHandle); }

    /// Ends the connection, if it is a new one, once its other end has not acknowledged what was sent for this long, as
    /// after a change of network. TCP's own patience lasts for many minutes, and its keepalive rests meanwhile.
    void limitSilence(int milliseconds);

    template <typename T>
    void set(CURLoption option, T value) {
        curl_easy_setopt(mHandle, option, value);
    }

private:
    Multi& mMulti;
    CURL* mHandle;
    int mMostSilence = 0;
};

/// The pieces of an address; each is empty when the address lacks it or is malformed.
struct Url {
    std::string scheme, host, port, path, query;
};

Url parseUrl(const std::string& text);

/// Whether the failure means that the peer or the address is not to be trusted.
bool isSecurityError(CURLcode code);

} // namespace quellan::platform::curl
