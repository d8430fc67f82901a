#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "bake/frame/Source.h"

namespace quellan::bake {

class Workbench;

/// One unit of baking. What it writes must follow from its sources and its code alone, because it is run again only
/// when one of them changes. Jobs run in parallel and in no order.
struct Job {
    /// Unique; shown in the report.
    std::string name;
    /// The files and folders that it reads: from the assets folder, or absolute for those of a package.
    std::vector<std::string> sources;
    std::function<void(Workbench&)> run;
    /// Further code that shapes the result, as files or folders from the project's root ("src/game/world/terrain").
    /// The job's own folder and the toolbox always count.
    std::vector<std::string> code = {};
};

/// What a running job reads from and writes to. It may be used from several threads.
class Workbench {
public:
    Workbench(const Job& job, std::filesystem::path assetsFolder, std::filesystem::path resultFolder);

    /// Whether `path` is a file among the job's sources.
    bool has(const std::string& path) const;
    /// Throws unless the file is among the job's sources, since a change to it would then go unnoticed.
    Source read(const std::string& path) const;
    /// The files at or below `folder` whose names end in `ending`, in the order of their paths.
    std::vector<Source> readAll(const std::string& folder, std::string_view ending) const;

    /// Delivers a baked file under its asset path. What lies under "embedded/" is linked into the client.
    void write(const std::string& path, std::span<const uint8_t> bytes) const;
    void write(const std::string& path, std::string_view text) const;

private:
    bool isDeclared(const std::string& path) const;

    const Job& mJob;
    std::filesystem::path mAssetsFolder;
    std::filesystem::path mResultFolder;
};

/// Collects the jobs. Every folder of the baker with a `Jobs.cpp` defines `<folder>::addJobs(JobList&)`.
class JobList {
public:
    explicit JobList(std::filesystem::path assetsFolder) : mAssetsFolder(std::move(assetsFolder)) {}

    void add(Job job);
    /// The source files at or below `folder` whose names end in `ending`: for making one job of each.
    std::vector<std::string> find(const std::string& folder, std::string_view ending) const;

    /// The jobs added from now on belong to this folder of the baker.
    void beginFolder(const std::string& folder) { mFolder = folder; }
    const std::vector<Job>& jobs() const { return mJobs; }
    const std::filesystem::path& assetsFolder() const { return mAssetsFolder; }

private:
    std::filesystem::path mAssetsFolder;
    std::string mFolder;
    std::vector<Job> mJobs;
};

} // namespace quellan::bake
