#pragma once

#include <optional>
#include <string_view>
#include <vector>

namespace quellan {

/// The content of a file that is linked into the program (cmake/Embed.cmake). A zero byte follows it.
std::optional<std::string_view> embeddedFile(std::string_view name);

/// The names of all linked-in files, sorted.
std::vector<std::string_view> embeddedFileNames();

/// Announces one linked-in file. Only generated code makes these.
struct EmbeddedFile {
    EmbeddedFile(std::string_view name, const char* begin, const char* end);
};

} // namespace quellan
