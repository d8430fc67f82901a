#pragma once

#include <stdexcept>
#include <string>

namespace quellan::bake {

/// A fault in a source file. Its text reads "file:line: message", which editors can jump to.
class BakeError : public std::runtime_error {
public:
    BakeError(const std::string& file, int line, const std::string& message)
        : std::runtime_error(file + ":" + std::to_string(line) + ": " + message) {}
};

} // namespace quellan::bake
