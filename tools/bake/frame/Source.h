#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace quellan::bake {

/// One source file, read whole, that can blame a fault on one of its lines.
struct Source {
    /// One line of a recipe, cut at blanks.
    struct Line {
        int number = 0;
        std::vector<std::string> words;
    };

    /// From the assets folder ("texts/common.json"), or absolute for the file of a package.
    std::string path;
    std::string text;

    /// The path from the project's root, as error messages give it.
    std::string displayPath() const;
    /// The file's name without its folder and its last extension.
    std::string stem() const;
    /// The line (from 1) that holds the byte at `offset`.
    int lineAt(size_t offset) const;
    /// The line on which `needle` first occurs; 1 when it does not.
    int lineOf(std::string_view needle) const;
    /// The lines that hold words. "//" starts a comment.
    std::vector<Line> lines() const;

    [[noreturn]] void fail(int line, const std::string& message) const;
};

/// The files at or below `path` (from `assetsFolder`, or absolute), sorted, and named as `Source::path` names them.
std::vector<std::string> listFiles(const std::filesystem::path& assetsFolder, const std::string& path);

/// Throws when the file cannot be read.
std::string readWholeFile(const std::filesystem::path& file);

} // namespace quellan::bake
