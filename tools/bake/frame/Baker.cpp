/*
 * Compares each job's key with the manifest of the last run, then skips the job, copies its cached
 * result or runs it. `bake` reads the manifest, removes it and updates the jobs in parallel; only
 * then does it tidy the output and write the new manifest, on one thread. A job's Workbench writes
 * into a cache folder, from which `deliver` copies to the output. A failed job becomes an error in
 * the report and does not stop the others.
 */
#include "bake/frame/Baker.h"

#include <fmt/core.h>

#include <algorithm>
#include <chrono>
#include <exception>
#include <fstream>
#include <stdexcept>
#include <utility>

#include "bake/frame/BakeError.h"
#include "bake/frame/Digest.h"
#include "bake/frame/Parallel.h"

namespace quellan::bake {

namespace fs = std::filesystem;

namespace {

constexpr uintmax_t CACHE_BYTES = 2'000'000'000;
/// One line for each delivered file: job, key and path, parted by tabs.
constexpr const char* MANIFEST_FILE = ".manifest";

// A path that names nothing yields an empty text, by which `describeCode` notices missing code.
// Each line holds the file's path, so a rename changes the key too.
std::string describeFiles(const fs::path& root, const std::string& path) {
    std::string description;
    for (const std::string& file : listFiles(root, path)) {
        description += file + " " + digestOf(readWholeFile(root / file)) + "\n";
    }
    return description;
}

bool haveSameContent(const fs::path& a, const fs::path& b) {
    return fs::exists(b) && fs::file_size(a) == fs::file_size(b) && readWholeFile(a) == readWholeFile(b);
}

} // namespace

Baker::Baker(Folders folders, CodeDigests compiledCode)
    : mFolders(std::move(folders)), mCompiledCode(std::move(compiledCode)), mCache(mFolders.cache) {}

Baker::Report Baker::bake(const JobList& list) const {
    const std::vector<Job>& jobs = list.jobs();
    const Manifest before = readManifest();
    std::vector<Outcome> outcomes(jobs.size());
    // Should this run be cut short, the next must not trust a half-updated folder.
    fs::remove(mFolders.output / MANIFEST_FILE);
    // Each call writes only its own element of `outcomes`, which was sized beforehand, so no lock
    // is needed.
    parallelFor(static_cast<int>(jobs.size()), [&](int i) {
        const auto known = before.find(jobs[i].name);
        outcomes[i] = update(jobs[i], list.assetsFolder(), known == before.end() ? Delivery{} : known->second);
    });

    Report report;
    Manifest now;
    for (size_t i = 0; i < jobs.size(); ++i) {
        now[jobs[i].name] = outcomes[i].delivery;
        if (outcomes[i].kind == Outcome::Kind::Baked) {
            report.baked[jobs[i].name] = outcomes[i].seconds;
        } else if (outcomes[i].kind == Outcome::Kind::Copied) {
            ++report.copied;
        } else if (outcomes[i].kind == Outcome::Kind::Failed) {
            report.errors.push_back(outcomes[i].error);
        }
    }
    tidyOutput(before, now, report);
    writeManifest(now);
    // Only jobs that ran add to the cache, so there is nothing to trim after mere copies.
    if (!report.baked.empty()) {
        mCache.trim(CACHE_BYTES);
    }
    return report;
}

std::string Baker::keyOf(const Job& job, const fs::path& assetsFolder) const {
    // With the name in the key, two jobs with equal sources and code still have separate results.
    std::string description = job.name + "\n";
    for (const std::string& source : job.sources) {
        description += source.starts_with('/') ? describePackage(source) : describeFiles(assetsFolder, source);
    }
    for (const std::string& path : job.code) {
        description += describeCode(path);
    }
    return digestOf(description);
}

std::string Baker::describePackage(const std::string& path) const {
    // Held while hashing, so that jobs wanting the same package wait for the first instead of
    // reading it again.
    const std::scoped_lock lock(mPackageMutex);
    std::string& digest = mPackageDigests[path];
    if (digest.empty()) {
        digest = digestOf(describeFiles({}, path)) + "\n";
    }
    return digest;
}

std::string Baker::describeCode(const std::string& path) const {
    std::string description;
    for (const auto& [file, digest] : mCompiledCode) {
        // The slash keeps "tools/bake/fonts" from matching a file in "tools/bake/fonts2".
        if (file == path || file.starts_with(path + "/")) {
            description += fmt::format("{} {}\n", file, digest);
        }
    }
    if (description.empty()) {
        description = describeFiles(mFolders.project, path);
    }
    if (description.empty()) {
        throw std::logic_error("there is no code at " + path);
    }
    return description;
}

Baker::Outcome Baker::update(const Job& job, const fs::path& assetsFolder, const Delivery& before) const {
    // No digest equals "-", so the next run tries a failed job again. Keeping the old file list
    // stops `tidyOutput` from deleting what was delivered earlier.
    const Delivery stale{"-", before.files};
    try {
        const std::string key = keyOf(job, assetsFolder);
        if (key == before.key && isComplete(before)) {
            return {Outcome::Kind::Unchanged, before, 0, {}};
        }
        if (const auto cached = mCache.find(key)) {
            return {Outcome::Kind::Copied, {key, deliver(*cached)}, 0, {}};
        }
        const auto start = std::chrono::steady_clock::now();
        const fs::path result = mCache.store(key, [&](const fs::path& folder) {
            Workbench bench(job, assetsFolder, folder);
            job.run(bench);
            // The throw makes `store` discard the folder; otherwise a result mixed from old and
            // new sources would stay under the old key. Packages are not read again here, as their
            // digests are remembered.
            if (keyOf(job, assetsFolder) != key) {
                throw std::runtime_error("its sources changed while it ran; bake again");
            }
        });
        const std::chrono::duration<double> time = std::chrono::steady_clock::now() - start;
        return {Outcome::Kind::Baked, {key, deliver(result)}, time.count(), {}};
    } catch (const BakeError& error) {
        // This text already names file and line; other errors get the job's name in front.
        return {Outcome::Kind::Failed, stale, 0, error.what()};
    } catch (const std::exception& error) {
        return {Outcome::Kind::Failed, stale, 0, job.name + ": " + error.what()};
    }
}

// Looks only for presence: a delivered file that was deleted comes back on the next run, even if
// the key is unchanged.
bool Baker::isComplete(const Delivery& delivery) const {
    return std::all_of(delivery.files.begin(), delivery.files.end(),
                       [&](const std::string& file) { return fs::exists(mFolders.output / file); });
}

std::vector<std::string> Baker::deliver(const fs::path& result) const {
    std::vector<std::string> files;
    for (const std::string& cached : listFiles({}, result.string())) {
        // For a result in "/cache/ab12", the file "/cache/ab12/font/font.atf" becomes
        // "font/font.atf".
        const fs::path file = fs::path(cached).lexically_relative(result);
        const fs::path target = mFolders.output / file;
        // An untouched file keeps its time, so that nothing that embeds it is built again.
        if (!haveSameContent(cached, target)) {
            fs::create_directories(target.parent_path());
            fs::copy_file(cached, target, fs::copy_options::overwrite_existing);
        }
        files.push_back(file.string());
    }
    return files;
}

void Baker::tidyOutput(const Manifest& before, const Manifest& now, Report& report) const {
    std::map<std::string, std::string> makers;
    for (const auto& [job, delivery] : now) {
        for (const std::string& file : delivery.files) {
            // `now` is sorted by job name, so the first of the two keeps the entry. Both still
            // list the file in the manifest, and its absence makes `isComplete` fail for them next
            // time.
            if (const auto [maker, isNew] = makers.emplace(file, job); !isNew) {
                report.errors.push_back(
                    fmt::format(R"({} is written by both "{}" and "{}")", file, maker->second, job));
                // Either may have won, so it is delivered afresh once only one of them is left.
                fs::remove(mFolders.output / file);
            }
        }
    }
    // Covers files that a job no longer writes and those of jobs that are gone.
    for (const auto& [job, delivery] : before) {
        for (const std::string& file : delivery.files) {
            if (!makers.contains(file)) {
                fs::remove(mFolders.output / file);
            }
        }
    }
}

Baker::Manifest Baker::readManifest() const {
    Manifest manifest;
    std::ifstream stream(mFolders.output / MANIFEST_FILE);
    std::string job, key, file;
    // A missing manifest gives an empty map, and the jobs then turn to the cache.
    while (std::getline(stream, job, '\t') && std::getline(stream, key, '\t') && std::getline(stream, file)) {
        manifest[job].key = key;
        manifest[job].files.push_back(file);
    }
    return manifest;
}

void Baker::writeManifest(const Manifest& manifest) const {
    fs::create_directories(mFolders.output);
    std::ofstream stream(mFolders.output / MANIFEST_FILE);
    for (const auto& [job, delivery] : manifest) {
        // A job without files leaves no line, so the next run knows no key for it and looks in the
        // cache.
        for (const std::string& file : delivery.files) {
            stream << job << '\t' << delivery.key << '\t' << file << '\n';
        }
    }
}

} // namespace quellan::bake
