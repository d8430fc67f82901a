#include "platform/net/Http.h"

#include <fmt/core.h>

#include <algorithm>

namespace quellan::platform {

namespace {

bool isUnreserved(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' || c == '.' ||
           c == '_' || c == '~';
}

} // namespace

const std::string* HttpRequest::header(std::string_view name) const {
    const auto found = std::ranges::find(headers, name, &HttpHeader::name);
    return found == headers.end() ? nullptr : &found->value;
}

std::string urlEncode(std::string_view text) {
    std::string encoded;
    for (char c : text) {
        if (isUnreserved(c)) {
            encoded += c;
        } else {
            encoded += fmt::format("%{:02X}", static_cast<unsigned char>(c));
        }
    }
    return encoded;
}

} // namespace quellan::platform
