/*
 * Writes the HTTP request that asks for a WebSocket and judges the head of the answer. One object
 * serves one attempt: the constructor draws the key, `request` sends it, and `objectionTo`
 * compares the answer with what that same key demands. The checks run in a fixed order, and the
 * first that fails names the objection.
 */
#include "platform/net/WebSocketHandshake.h"

#include "platform/crypto/Digest.h"
#include "platform/crypto/SystemRandom.h"

#include <fmt/core.h>

#include <algorithm>
#include <charconv>
#include <cstddef>
#include <utility>

namespace quellan::platform {

namespace {

constexpr std::size_t KEY_BYTES = 16;
constexpr std::string_view KEY_SUFFIX = "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";

// Changes A to Z alone, whatever the locale. The length stays the same, so a place found in the
// lowered copy is valid in the original.
std::string asciiLower(std::string_view text) {
    std::string lower(text);
    std::ranges::transform(lower, lower.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 'a' - 'A') : c; });
    return lower;
}

/// The value of a header whose name is given in lower case; empty when the head lacks it.
std::string_view headerValue(std::string_view head, std::string_view name) {
    // The line break in front keeps a name from matching inside a longer name or a value. The
    // first such header counts.
    const std::string label = fmt::format("\r\n{}:", name);
    const std::size_t at = asciiLower(head).find(label);
    if (at == std::string::npos) {
        return {};
    }
    std::string_view value = head.substr(at + label.size());
    value = value.substr(0, value.find('\r'));
    // A value of blanks alone gives npos, which `min` turns into the whole length. The trim below
    // then finds npos too, and npos + 1 wraps to 0, so the result is empty.
    value.remove_prefix(std::min(value.find_first_not_of(" \t"), value.size()));
    return value.substr(0, value.find_last_not_of(" \t") + 1);
}

/// 0 when the head has none.
int statusOf(std::string_view head) {
    // "HTTP/1.1 404 Not Found" leaves "404 Not Found", of which 404 is read. Without a blank, npos
    // + 1 is 0 and nothing is dropped.
    head.remove_prefix(head.find(' ') + 1);
    int status = 0;
    std::from_chars(head.data(), head.data() + head.size(), status);
    return status;
}

} // namespace

WebSocketHandshake::WebSocketHandshake(std::string protocol)
    : mProtocol(std::move(protocol)), mKey(base64(randomBytes(KEY_BYTES))) {}

std::string WebSocketHandshake::request(std::string_view host, std::string_view target, std::string_view origin) const {
    std::string text = fmt::format(
        "GET {} HTTP/1.1\r\nHost: {}\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
        "Sec-WebSocket-Key: {}\r\nSec-WebSocket-Version: 13\r\n",
        target, host, mKey);
    if (!origin.empty()) {
        text += fmt::format("Origin: {}\r\n", origin);
    }
    if (!mProtocol.empty()) {
        text += fmt::format("Sec-WebSocket-Protocol: {}\r\n", mProtocol);
    }
    return text + "\r\n";
}

std::string WebSocketHandshake::objectionTo(std::string_view head) const {
    if (!head.starts_with("HTTP/1.1 101")) {
        return fmt::format("status {}", statusOf(head));
    }
    // Connection may be a list such as "keep-alive, Upgrade", so it is searched, while Upgrade has
    // to match as a whole.
    if (asciiLower(headerValue(head, "upgrade")) != "websocket" ||
        asciiLower(headerValue(head, "connection")).find("upgrade") == std::string::npos) {
        return "no upgrade to a WebSocket";
    }
    // Base64 tells capitals from small letters, so this value is compared as it came.
    if (headerValue(head, "sec-websocket-accept") != acceptKeyFor(mKey)) {
        return "a wrong accept key";
    }
    if (const auto protocol = headerValue(head, "sec-websocket-protocol"); !protocol.empty() && protocol != mProtocol) {
        return "a subprotocol that was not offered";
    }
    if (!headerValue(head, "sec-websocket-extensions").empty()) {
        return "an extension that was not offered";
    }
    return {};
}

std::string WebSocketHandshake::acceptKeyFor(std::string_view key) {
    // The suffix is joined to the key's base64 text, not to the random bytes behind it.
    return base64(sha1(std::string(key).append(KEY_SUFFIX)));
}

} // namespace quellan::platform
