/*
 * Reads source files and helps their parsers point at the right line when something is wrong.
 * `lineAt` turns an offset into a line number, `lines` keeps the number beside each row's words,
 * and `fail` throws a BakeError with such a number. `listFiles` and `readWholeFile` supply the
 * paths and bytes from which the keys of jobs are built.
 */
#include "bake/frame/Source.h"

#include <algorithm>
#include <fstream>
#include <sstream>
#include <stdexcept>
#include <utility>

#include "bake/frame/BakeError.h"

namespace quellan::bake {

namespace fs = std::filesystem;

std::string Source::displayPath() const {
    return path.starts_with('/') ? path : "assets/" + path;
}

std::string Source::stem() const {
    return fs::path(path).stem().string();
}

int Source::lineAt(size_t offset) const {
    const std::string_view before = std::string_view(text).substr(0, offset);
    return 1 + static_cast<int>(std::count(before.begin(), before.end(), '\n'));
}

int Source::lineOf(std::string_view needle) const {
    const size_t offset = text.find(needle);
    return offset == std::string::npos ? 1 : lineAt(offset);
}

std::vector<Source::Line> Source::lines() const {
    std::vector<Line> result;
    std::istringstream stream(text);
    int number = 0;
    for (std::string row; std::getline(stream, row);) {
        Line line{++number, {}};
        std::istringstream words(row.substr(0, row.find("//")));
        for (std::string word; words >> word;) {
            line.words.push_back(word);
        }
        if (!line.words.empty()) {
            result.push_back(std::move(line));
        }
    }
    return result;
}

void Source::fail(int line, const std::string& message) const {
    throw BakeError(displayPath(), line, message);
}

std::vector<std::string> listFiles(const fs::path& assetsFolder, const std::string& path) {
    const fs::path start = assetsFolder / path;
    if (fs::is_regular_file(start)) {
        return {path};
    }
    std::vector<std::string> files;
    if (fs::is_directory(start)) {
        for (const auto& entry : fs::recursive_directory_iterator(start)) {
            const bool hidden = entry.path().filename().string().starts_with('.');
            if (entry.is_regular_file() && !hidden) {
                files.push_back((path / entry.path().lexically_relative(start)).string());
            }
        }
    }
    // Directories are walked in no specified order, but the keys of jobs depend on the order of
    // files.
    std::sort(files.begin(), files.end());
    return files;
}

std::string readWholeFile(const fs::path& file) {
    std::ifstream stream(file, std::ios::binary);
    // On Linux a folder can be opened as a stream, hence the second test.
    if (!stream || !fs::is_regular_file(file)) {
        throw std::runtime_error("cannot read " + file.string());
    }
    std::string content(fs::file_size(file), '\0');
    stream.read(content.data(), static_cast<std::streamsize>(content.size()));
    // Cuts off the zeros left over if the file shrank after its size was taken.
    content.resize(static_cast<size_t>(stream.gcount()));
    return content;
}

} // namespace quellan::bake
