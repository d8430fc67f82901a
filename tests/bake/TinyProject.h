#pragma once

#include <filesystem>
#include <fstream>
#include <string>
#include <string_view>

#include "bake/frame/Baker.h"
#include "harness/TempFolder.h"

namespace quellan::test {

/// A project folder with sources, output and cache of its own, to be baked by a test.
class TinyProject {
public:
    std::filesystem::path path(const std::string& file) const { return std::filesystem::path(mFolder.path()) / file; }

    void writeSource(const std::string& file, std::string_view text) const {
        std::filesystem::create_directories(path("assets/" + file).parent_path());
        std::ofstream(path("assets/" + file)) << text;
    }

    bake::Baker::Report bake(const bake::JobList& jobs, const bake::Baker::CodeDigests& code,
                             const std::string& output = "out") const {
        return bake::Baker({path(""), path(output), path("cache")}, code).bake(jobs);
    }

private:
    TempFolder mFolder;
};

} // namespace quellan::test
