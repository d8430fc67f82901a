#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <utility>

namespace quellan::bake {

/// The results of jobs, one folder for each key. Build folders and checkouts share it, and several bakers may use it at
/// once: a result appears and vanishes whole, by renaming.
class ResultCache {
public:
    explicit ResultCache(std::filesystem::path folder) : mFolder(std::move(folder)) {}

    /// "quellan-bake" in the user's cache folder.
    static std::filesystem::path defaultFolder();

    /// The folder of a stored result, which now counts as recently used.
    std::optional<std::filesystem::path> find(const std::string& key) const;
    /// Has `fill` write a result into an empty folder and stores it. Nothing is stored when `fill` throws.
    std::filesystem::path store(const std::string& key,
                                const std::function<void(const std::filesystem::path&)>& fill) const;
    /// Drops the least recently used results until the rest fits. Those of the last minute stay: they may be in use.
    void trim(uintmax_t maxBytes) const;

private:
    std::filesystem::path scratchFolder(const std::string& key) const;

    std::filesystem::path mFolder;
};

} // namespace quellan::bake
