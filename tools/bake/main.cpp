/*
 * Turns the command line into folders, runs every registered job on them and reports the outcome.
 * Results go to standard output and errors to standard error. The exit code is 0 on success, 1
 * when a job reports an error or an exception gets out, and 2 when the arguments are unusable.
 */
#include <fmt/core.h>

#include <exception>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "bake/Registry.h"

namespace {

using namespace quellan::bake;

// Printed as a format string itself, so a brace in this text would have to be doubled.
constexpr const char* USAGE = "usage: quellan-bake --project=<root> --output=<folder> [--cache=<folder>]\n";

std::optional<Baker::Folders> readArguments(std::span<char*> arguments) {
    Baker::Folders folders{{}, {}, ResultCache::defaultFolder()};
    for (const std::string_view argument : arguments) {
        // Splits at the first '=', so a path may contain more of them. Without one, npos + 1 wraps
        // to 0 and value is the whole argument, which then matches no prefix and is rejected.
        const std::string_view value = argument.substr(argument.find('=') + 1);
        if (argument.starts_with("--project=")) {
            folders.project = value;
        } else if (argument.starts_with("--output=")) {
            folders.output = value;
        } else if (argument.starts_with("--cache=")) {
            folders.cache = value;
        } else {
            return std::nullopt;
        }
    }
    // Catches a missing option as well as one with nothing after the '='. An empty --cache= has
    // replaced the default by now, so it is refused too.
    if (folders.project.empty() || folders.output.empty() || folders.cache.empty()) {
        return std::nullopt;
    }
    return folders;
}

int bake(const Baker::Folders& folders) {
    JobList jobs(folders.project / "assets");
    addAllJobs(jobs);
    const Baker::Report report = Baker(folders, compiledCode()).bake(jobs);

    for (const auto& [job, seconds] : report.baked) {
        fmt::print("-- baked {} ({:.1f} s)\n", job, seconds);
    }
    if (report.copied > 0) {
        fmt::print("-- took {} results from the cache\n", report.copied);
    }
    for (const std::string& error : report.errors) {
        fmt::print(stderr, "{}\n", error);
    }
    return report.errors.empty() ? 0 : 1;
}

} // namespace

int main(int argc, char** argv) {
    const auto folders = readArguments(std::span(argv, static_cast<size_t>(argc)).subspan(1));
    if (!folders) {
        fmt::print(stderr, USAGE);
        return 2;
    }
    try {
        return bake(*folders);
    } catch (const std::exception& error) {
        fmt::print(stderr, "quellan-bake: {}\n", error.what());
        return 1;
    }
}
