#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace quellan::platform {

/// The system's web browser. Everything reaches it through `Browser::open`, so that a test can stand in
/// for it with a `Hook<Browser>`.
class Browser {
public:
    virtual ~Browser() = default;

    /// Shows a web address. Anything else is refused, since the text may come from another player.
    static bool open(std::string_view text);

    /// The http or https address that a text stands for; https is assumed where it has no scheme.
    static std::optional<std::string> webAddress(std::string_view text);

    /// Starts the desktop's opener on a checked address. No shell is involved.
    virtual bool launch(const std::string& address);
};

} // namespace quellan::platform
