#include "support/Embedded.h"

#include <map>

namespace quellan {
namespace {

std::map<std::string_view, std::string_view>& files() {
    static std::map<std::string_view, std::string_view> byName;
    return byName;
}

} // namespace

EmbeddedFile::EmbeddedFile(std::string_view name, const char* begin, const char* end) {
    files()[name] = {begin, end};
}

std::optional<std::string_view> embeddedFile(std::string_view name) {
    const auto found = files().find(name);
    return found == files().end() ? std::nullopt : std::optional(found->second);
}

std::vector<std::string_view> embeddedFileNames() {
    std::vector<std::string_view> names;
    for (const auto& [name, content] : files()) {
        names.push_back(name);
    }
    return names;
}

} // namespace quellan
