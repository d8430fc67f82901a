#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace quellan {

/// The first web address in a text that says "http" somewhere; empty without one. The result always begins with
/// "http://" or "https://", and the search takes time linear in the text.
std::string findWebAddress(std::string_view text);

/// A found address in a form that cannot mislead.
struct PlainAddress {
    /// Empty where the host is missing, or longer than any real one.
    static std::optional<PlainAddress> of(std::string_view address);

    std::string whole() const { return origin + path; }
    /// The origin is never cut.
    std::string shortened() const;

    /// The scheme and the host that a browser would turn to, in lower case and without a user's name before it.
    std::string origin;
    /// Here and in the origin, all but printable ASCII is percent-encoded, which any font can draw.
    std::string path;
};

} // namespace quellan
