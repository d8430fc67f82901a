#pragma once

#include <sys/types.h>

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/Picture.h"

namespace quellan::test {

/// An X server of its own (Xvfb), on which this process and its children open their windows while it lives.
class VirtualDisplay {
public:
    /// Throws when the server cannot be started.
    VirtualDisplay();
    VirtualDisplay(const VirtualDisplay&) = delete;
    VirtualDisplay& operator=(const VirtualDisplay&) = delete;
    ~VirtualDisplay();

    /// Moves the real pointer, presses real keys or changes a window, and returns whether that worked.
    [[nodiscard]] bool xdotool(std::string_view arguments) const;
    /// Does to every window what its close button would, if there were a window manager to draw one.
    void closeWindows() const;
    /// What the screen shows, without the pointer.
    platform::Picture picture() const;

private:
    pid_t mServer = 0;
    std::vector<std::pair<const char*, std::optional<std::string>>> mSavedVariables;
};

} // namespace quellan::test
