/*
 * Keeps each finished result in a folder named by its key. `store` fills a scratch folder beside
 * the results and renames it into place, `find` looks a result up and renews its time, and `trim`
 * goes by those times to drop the oldest. Renames that may collide with another baker report
 * through error codes instead of throwing.
 */
#include "bake/frame/ResultCache.h"

#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <system_error>
#include <utility>
#include <vector>

namespace quellan::bake {

namespace fs = std::filesystem;

namespace {

constexpr std::chrono::minutes GRACE_TIME{1};
/// A scratch folder as old as this was left by a baker that was killed.
constexpr std::chrono::hours ABANDONED_TIME{1};

// Other bakers change the cache while it is walked, so whatever vanishes simply counts as empty.
uintmax_t sizeOfFolder(const fs::path& folder) {
    uintmax_t total = 0;
    std::error_code error;
    for (fs::recursive_directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
        // A folder has no file size; a separate error code keeps that from ending the walk.
        std::error_code noFile;
        const uintmax_t size = entry->file_size(noFile);
        total += noFile ? 0 : size;
    }
    return total;
}

} // namespace

fs::path ResultCache::defaultFolder() {
    const char* cache = std::getenv("XDG_CACHE_HOME");
    if (cache && *cache) {
        return fs::path(cache) / "quellan-bake";
    }
    const char* home = std::getenv("HOME");
    return fs::path(home ? home : ".") / ".cache" / "quellan-bake";
}

fs::path ResultCache::scratchFolder(const std::string& key) const {
    // The process number keeps bakers apart, and the dot lets `trim` tell scratch folders from
    // results, whose names are plain digests.
    return mFolder / (key + "." + std::to_string(getpid()));
}

std::optional<fs::path> ResultCache::find(const std::string& key) const {
    std::error_code missing;
    // One call both tests that the folder exists and marks it as used now.
    fs::last_write_time(mFolder / key, fs::file_time_type::clock::now(), missing);
    return missing ? std::nullopt : std::optional(mFolder / key);
}

fs::path ResultCache::store(const std::string& key, const std::function<void(const fs::path&)>& fill) const {
    const fs::path scratch = scratchFolder(key);
    fs::remove_all(scratch);
    fs::create_directories(scratch);
    try {
        fill(scratch);
    } catch (...) {
        fs::remove_all(scratch);
        throw;
    }
    std::error_code error;
    fs::rename(scratch, mFolder / key, error);
    fs::remove_all(scratch);
    // The rename fails harmlessly when another baker has stored the same result meanwhile.
    if (!find(key)) {
        throw fs::filesystem_error("cannot store a result", mFolder / key, error);
    }
    return mFolder / key;
}

void ResultCache::trim(uintmax_t maxBytes) const {
    std::error_code ignored;
    std::vector<std::pair<fs::file_time_type, fs::path>> entries;
    for (const auto& entry : fs::directory_iterator(mFolder, ignored)) {
        entries.emplace_back(entry.last_write_time(ignored), entry.path());
    }
    // Sorting through reverse iterators puts the latest use first.
    std::sort(entries.rbegin(), entries.rend());

    const auto now = fs::file_time_type::clock::now();
    uintmax_t total = 0;
    for (const auto& [lastUse, folder] : entries) {
        if (folder.has_extension()) {
            if (lastUse < now - ABANDONED_TIME) {
                fs::remove_all(folder, ignored);
            }
            continue;
        }
        // With 2 GB allowed and results of 1.5, 0.4 and 0.3 GB from newest to oldest, the sums are
        // 1.5, 1.9 and 2.2, so the third goes. The sum is not lowered again, so older ones go as
        // well.
        total += sizeOfFolder(folder);
        if (total > maxBytes && lastUse < now - GRACE_TIME) {
            // Renamed before deletion, so that `find` does not come upon a half-deleted result.
            const fs::path doomed = scratchFolder(folder.filename().string());
            fs::rename(folder, doomed, ignored);
            fs::remove_all(doomed, ignored);
        }
    }
}

} // namespace quellan::bake
