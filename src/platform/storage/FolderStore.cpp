/*
 * Keeps each entry in a file of its own. `write` fills a draft in the same folder, brings it to
 * the disk and only then renames it over the entry, so a reader finds the old text or the new one,
 * never half of it. The draft's leading dot keeps a leftover out of `names`.
 */
#include "platform/storage/FolderStore.h"

#include <unistd.h>

#include <cstddef>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <optional>
#include <sstream>
#include <string>
#include <string_view>
#include <system_error>
#include <utility>

namespace quellan::platform {

namespace fs = std::filesystem;

namespace {

bool writeAndSync(int file, std::string_view text) {
    // A write may take only a part of the text, or be interrupted by a signal before it takes
    // anything; both go round again.
    while (!text.empty()) {
        const ssize_t written = ::write(file, text.data(), text.size());
        if (written >= 0) {
            text.remove_prefix(static_cast<std::size_t>(written));
        } else if (errno != EINTR) {
            return false;
        }
    }
    return ::fdatasync(file) == 0;
}

} // namespace

bool FolderStore::open() {
    std::error_code error;
    // True only when the folder was made just now, so one that existed keeps its permissions.
    if (fs::create_directories(mFolder, error)) {
        fs::permissions(mFolder, fs::perms::owner_all, error);
    }
    return fs::is_directory(mFolder, error) && ::access(mFolder.c_str(), R_OK | X_OK) == 0;
}

std::optional<std::string> FolderStore::read(const std::string& name) const {
    std::error_code error;
    if (!fs::exists(pathOf(name), error)) {
        return std::nullopt;
    }
    std::ostringstream text;
    // An entry that exists but is no regular file reads as empty text, which is not the same as a
    // missing one.
    if (fs::is_regular_file(pathOf(name), error)) {
        text << std::ifstream(pathOf(name), std::ios::binary).rdbuf();
    }
    return text.str();
}

bool FolderStore::write(const std::string& name, const std::string& text) {
    if (!open()) {
        return false;
    }
    // mkstemp gives a file that only the user can read, under a name that no second client is writing to.
    std::string draft = pathOf(".draft-XXXXXX");
    const int file = ::mkstemp(draft.data());
    if (file < 0) {
        return false;
    }
    const bool written = writeAndSync(file, text);
    // Closing comes first in the condition, so the file is closed even when writing has failed.
    if (::close(file) == 0 && written && std::rename(draft.c_str(), pathOf(name).c_str()) == 0) {
        return true;
    }
    ::unlink(draft.c_str());
    return false;
}

void FolderStore::remove(const std::string& name) {
    ::unlink(pathOf(name).c_str());
}

std::vector<std::string> FolderStore::names() const {
    std::vector<std::string> names;
    std::error_code error;
    // The calls that take an error code do not throw; a failure ends the loop with the names found
    // so far.
    for (fs::directory_iterator entry(mFolder, error), end; !error && entry != end; entry.increment(error)) {
        if (std::string name = entry->path().filename(); !name.starts_with('.')) {
            names.push_back(std::move(name));
        }
    }
    return names;
}

bool FolderStore::rename(const std::string& from, const std::string& to) {
    // An existing file under the new name is replaced.
    return std::rename(pathOf(from).c_str(), pathOf(to).c_str()) == 0;
}

} // namespace quellan::platform
