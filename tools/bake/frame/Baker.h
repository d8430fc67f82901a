#pragma once

#include <filesystem>
#include <map>
#include <mutex>
#include <string>
#include <vector>

#include "bake/frame/Job.h"
#include "bake/frame/ResultCache.h"

namespace quellan::bake {

/// Brings an output folder up to date. A job whose key is unchanged is skipped, one whose result is in the cache is
/// copied from there, and only the others run. The key is a digest of the job's sources and code.
class Baker {
public:
    struct Folders {
        /// The project's root.
        std::filesystem::path project;
        std::filesystem::path output;
        std::filesystem::path cache;
    };

    struct Report {
        /// The jobs that ran, each with its time in seconds.
        std::map<std::string, double> baked;
        int copied = 0;
        std::vector<std::string> errors;
    };

    /// Digests by path from the project's root.
    using CodeDigests = std::map<std::string, std::string>;

    /// `compiledCode` describes the baker's code as it was compiled. It goes before the files on disk, so that a baker
    /// that is out of date cannot store its results under the keys of newer code.
    Baker(Folders folders, CodeDigests compiledCode);

    Report bake(const JobList& jobs) const;

private:
    /// What a job has put into the output folder.
    struct Delivery {
        std::string key;
        std::vector<std::string> files;
    };
    using Manifest = std::map<std::string, Delivery>;

    struct Outcome {
        enum class Kind { Unchanged, Copied, Baked, Failed };
        Kind kind = Kind::Unchanged;
        Delivery delivery;
        double seconds = 0;
        std::string error;
    };

    std::string keyOf(const Job& job, const std::filesystem::path& assetsFolder) const;
    std::string describePackage(const std::string& path) const;
    std::string describeCode(const std::string& path) const;
    Outcome update(const Job& job, const std::filesystem::path& assetsFolder, const Delivery& before) const;
    bool isComplete(const Delivery& delivery) const;
    std::vector<std::string> deliver(const std::filesystem::path& result) const;
    void tidyOutput(const Manifest& before, const Manifest& now, Report& report) const;
    Manifest readManifest() const;
    void writeManifest(const Manifest& manifest) const;

    Folders mFolders;
    CodeDigests mCompiledCode;
    ResultCache mCache;
    /// Many jobs list the same large folder of a package, which does not change during a bake.
    mutable std::map<std::string, std::string> mPackageDigests;
    mutable std::mutex mPackageMutex;
};

} // namespace quellan::bake
