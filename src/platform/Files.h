#pragma once

// Whole-file reading and writing, and the folders in which the program finds and keeps its files. Nothing here throws.

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace quellan::platform {

/// The content of a regular file; nothing when it cannot be read.
std::optional<std::vector<std::uint8_t>> readFile(const std::string& path);
std::optional<std::string> readTextFile(const std::string& path);

/// Makes the missing folders and replaces the file in one step, so that a crash never leaves half of it.
[[nodiscard]] bool writeFile(const std::string& path, std::span<const std::uint8_t> content);
[[nodiscard]] bool writeFile(const std::string& path, std::string_view content);

/// The folder of the running program, without a closing slash.
std::string executableFolder();

/// The game's own folder among the user's data (XDG), without a closing slash. It may not exist yet.
std::string userDataFolder();

} // namespace quellan::platform
