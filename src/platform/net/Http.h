#pragma once

#include <chrono>
#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace quellan::platform {

struct HttpHeader {
    std::string name;
    std::string value;
};

/// What is sent to an http or https address.
struct HttpRequest {
    std::string method = "GET";
    std::string url;
    std::vector<HttpHeader> headers;
    std::string body;
    /// A larger answer is refused.
    std::size_t maxAnswerBytes = 16 * 1024 * 1024;
    /// The transfer fails when no byte moves for this long.
    std::chrono::milliseconds stallTimeout = std::chrono::seconds(30);
    /// Uses none that was kept alive, which the server may just be closing.
    bool newConnection = false;

    /// The value of the named header, or null.
    const std::string* header(std::string_view name) const;
};

/// How a transfer ended.
struct HttpResponse {
    enum class Outcome {
        Complete,   ///< The whole answer arrived, whatever its status.
        Incomplete, ///< The server sent fewer bytes than it had announced.
        Failed,     ///< No answer; another attempt may get one.
        Refused,    ///< Bad certificate, forbidden address or oversized answer; another attempt is pointless.
    };

    Outcome outcome = Outcome::Complete;
    int status = 200;
    std::string body;
    /// Why the transfer is not complete.
    std::string error;
    /// It failed before anything was sent, so the server knows nothing of it.
    bool unsent = false;

    bool ok() const { return outcome == Outcome::Complete && status >= 200 && status < 300; }
};

/// Percent-encodes everything but letters, digits and "-._~".
std::string urlEncode(std::string_view text);

} // namespace quellan::platform
