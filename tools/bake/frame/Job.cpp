/*
 * Gives a running job checked access to files and collects the jobs to run. Each read passes
 * `isDeclared`, which ties what a job reads here to the sources that make up its key. Writes go
 * below the result folder handed to the constructor. `add` completes a job's code list from the
 * folder set by `beginFolder`, so that call must come first.
 */
#include "bake/frame/Job.h"

#include <algorithm>
#include <fstream>
#include <stdexcept>
#include <utility>

namespace quellan::bake {

namespace fs = std::filesystem;

namespace {

std::vector<std::string> filesEndingIn(const fs::path& assets, const std::string& folder, std::string_view ending) {
    std::vector<std::string> files = listFiles(assets, folder);
    std::erase_if(files, [&](const std::string& file) { return !file.ends_with(ending); });
    return files;
}

} // namespace

Workbench::Workbench(const Job& job, fs::path assetsFolder, fs::path resultFolder)
    : mJob(job), mAssetsFolder(std::move(assetsFolder)), mResultFolder(std::move(resultFolder)) {}

bool Workbench::isDeclared(const std::string& path) const {
    // Normalized first, "fonts/../maps/a.svg" counts as "maps/a.svg" and is not covered by
    // "fonts". The sources are compared as written, so they need the normal form without a closing
    // slash.
    const std::string normal = fs::path(path).lexically_normal().string();
    return std::any_of(mJob.sources.begin(), mJob.sources.end(),
                       [&](const std::string& source) { return normal == source || normal.starts_with(source + "/"); });
}

bool Workbench::has(const std::string& path) const {
    return isDeclared(path) && fs::is_regular_file(mAssetsFolder / path);
}

Source Workbench::read(const std::string& path) const {
    if (!isDeclared(path)) {
        throw std::logic_error(path + " is not among the job's sources");
    }
    // Joining with an absolute path yields that path alone, so package files need no case of their
    // own.
    return {path, readWholeFile(mAssetsFolder / path)};
}

std::vector<Source> Workbench::readAll(const std::string& folder, std::string_view ending) const {
    std::vector<Source> sources;
    for (const std::string& file : filesEndingIn(mAssetsFolder, folder, ending)) {
        sources.push_back(read(file));
    }
    return sources;
}

void Workbench::write(const std::string& path, std::span<const uint8_t> bytes) const {
    write(path, std::string_view(reinterpret_cast<const char*>(bytes.data()), bytes.size()));
}

void Workbench::write(const std::string& path, std::string_view text) const {
    const fs::path file = mResultFolder / path;
    fs::create_directories(file.parent_path());
    std::ofstream stream(file, std::ios::binary);
    stream.write(text.data(), static_cast<std::streamsize>(text.size()));
    // Flushing here brings out a full disk, which the stream's destructor would pass over in
    // silence.
    if (!stream.flush()) {
        throw std::runtime_error("cannot write " + file.string());
    }
}

void JobList::add(Job job) {
    // Names are the keys of the manifest, where a second job would overwrite the first.
    if (std::any_of(mJobs.begin(), mJobs.end(), [&](const Job& other) { return other.name == job.name; })) {
        throw std::logic_error("two jobs are named " + job.name);
    }
    job.code.push_back("tools/bake/toolbox");
    job.code.push_back("tools/bake/" + mFolder);
    mJobs.push_back(std::move(job));
}

std::vector<std::string> JobList::find(const std::string& folder, std::string_view ending) const {
    return filesEndingIn(mAssetsFolder, folder, ending);
}

} // namespace quellan::bake
