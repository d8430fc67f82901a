#pragma once

#include <span>
#include <string>
#include <string_view>

namespace quellan {

/// The orders through which a list's sort button steps. The choice is a client setting, so it outlasts the session.
struct SortCycle {
    std::string_view setting;
    std::span<const std::string_view> tags;
    /// With a tag in upper case behind it, the text key of that order's name.
    std::string_view namePrefix;

    std::string_view tag() const;
    /// "Sort by: Revenue".
    std::string label() const;
    /// Steps on, and tells the server.
    void advance() const;
};

} // namespace quellan
