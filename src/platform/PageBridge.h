#pragma once

#include <string>
#include <string_view>

namespace quellan::platform {

/// The way to the script of a hosting web page, reached through `Hook<PageBridge>`. A desktop has no
/// page, and this base says so.
class PageBridge {
public:
    virtual ~PageBridge() = default;

    virtual bool available() const { return false; }
    /// The id that the page gave the application's element; may be empty.
    virtual std::string elementId() const { return {}; }
    virtual void evaluate([[maybe_unused]] std::string_view statement) {}
    virtual void call([[maybe_unused]] std::string_view function, [[maybe_unused]] std::string_view argument) {}
};

} // namespace quellan::platform
