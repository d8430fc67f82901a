/*
 * Turns a text into an http or https address and starts the desktop's opener on it. `open` calls
 * `launch` on the hooked-in browser only when `webAddress` gives an address, so a refused text
 * starts nothing.
 */
#include "platform/Browser.h"

#include "support/Hook.h"
#include "support/Text.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstddef>
#include <thread>

namespace quellan::platform {
namespace {

bool isControl(char character) {
    return static_cast<unsigned char>(character) < ' ' || character == '\x7F';
}

/// Tells "mailto:x" from "host:8080/x".
bool hasScheme(std::string_view text) {
    // A colon in the path or query does not count: "host/a:b" has no scheme.
    const std::string_view authority = text.substr(0, text.find_first_of("/?#"));
    const std::size_t colon = authority.find(':');
    if (colon == std::string_view::npos) {
        return false;
    }
    const std::string_view port = authority.substr(colon + 1);
    return port.empty() || !std::ranges::all_of(port, isDigit);
}

} // namespace

std::optional<std::string> Browser::webAddress(std::string_view text) {
    text = trim(text);
    std::string scheme = "https://";
    if (hasScheme(text)) {
        scheme = toLowerCase(text.substr(0, text.find(':') + 3));
        if (scheme != "http://" && scheme != "https://") {
            return std::nullopt;
        }
        text.remove_prefix(scheme.size());
    }
    // A backslash ends the host too, since browsers read it as a slash.
    const std::string_view host = text.substr(0, text.find_first_of("/\\?#"));
    if (host.empty() || contains(host, " ") || std::ranges::any_of(text, isControl)) {
        return std::nullopt;
    }
    return scheme + replaceAll(text, " ", "%20");
}

bool Browser::open(std::string_view text) {
    const auto address = webAddress(text);
    return address && Hook<Browser>::get().launch(*address);
}

bool Browser::launch(const std::string& address) {
    std::string program = "xdg-open";
    std::string argument = address;
    // The list needs writable strings and a null at its end.
    char* arguments[] = {program.data(), argument.data(), nullptr};
    pid_t child = 0;
    if (posix_spawnp(&child, program.c_str(), nullptr, nullptr, arguments, environ) != 0) {
        return false;
    }
    // The opener may last as long as the browser does.
    std::thread([child] { waitpid(child, nullptr, 0); }).detach();
    return true;
}

} // namespace quellan::platform
