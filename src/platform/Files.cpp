/*
 * Reads files in one piece into a buffer of their size, and writes them through a draft beside the
 * target that is then renamed over it. File system errors arrive as error codes or stream states,
 * and callers see them as an empty optional or false.
 */
#include "platform/Files.h"

#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <system_error>
#include <type_traits>

#include "support/LargeBuffer.h"

namespace quellan::platform {
namespace {

namespace fs = std::filesystem;

template <typename Buffer>
std::optional<Buffer> readInto(const std::string& path) {
    std::error_code error;
    const auto size = fs::file_size(path, error); // fails for folders and devices too
    std::ifstream file;
    if (!error) {
        file.open(path, std::ios::binary);
    }
    // Covers both failures: without a size the file was never opened.
    if (!file.is_open()) {
        return std::nullopt;
    }
    Buffer content;
    if constexpr (std::is_same_v<Buffer, Bytes>) {
        content = makeLargeBuffer(size);
    } else {
        content.resize(size);
    }
    // Fails when the file has become shorter since its size was taken. An empty file succeeds with
    // an empty buffer.
    if (!file.read(reinterpret_cast<char*>(content.data()), static_cast<std::streamsize>(size))) {
        return std::nullopt;
    }
    return content;
}

std::string environment(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

} // namespace

std::optional<std::vector<std::uint8_t>> readFile(const std::string& path) {
    return readInto<std::vector<std::uint8_t>>(path);
}

std::optional<std::string> readTextFile(const std::string& path) {
    return readInto<std::string>(path);
}

bool writeFile(const std::string& path, std::span<const std::uint8_t> content) {
    return writeFile(path, std::string_view(reinterpret_cast<const char*>(content.data()), content.size()));
}

bool writeFile(const std::string& path, std::string_view content) {
    std::error_code error;
    // The error is not checked here: if the folder is missing, the draft cannot be opened and the
    // write fails below.
    fs::create_directories(fs::path(path).parent_path(), error);

    // In the same folder, because a rename replaces a file in one step only within a file system.
    // The process id keeps two running programs from sharing a draft.
    const std::string draft = path + ".new" + std::to_string(getpid());
    std::ofstream file(draft, std::ios::binary);
    file.write(content.data(), static_cast<std::streamsize>(content.size()));
    // Closing flushes the last bytes, so a full disk shows in the stream's state before the old
    // file is replaced.
    file.close();
    if (file) {
        fs::rename(draft, path, error);
        if (!error) {
            return true;
        }
    }
    fs::remove(draft, error);
    return false;
}

std::string executableFolder() {
    std::error_code error;
    const fs::path program = fs::read_symlink("/proc/self/exe", error);
    return error ? "." : program.parent_path().string();
}

std::string userDataFolder() {
    const std::string dataHome = environment("XDG_DATA_HOME");
    // A relative XDG_DATA_HOME counts as unset; "/data" gives "/data/quellan".
    return (dataHome.starts_with('/') ? dataHome : environment("HOME") + "/.local/share") + "/quellan";
}

} // namespace quellan::platform
