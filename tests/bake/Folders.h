/*
 * Finds the baked assets and the project's root from the executable's place, whatever the working
 * directory; a missing folder throws.
 */
#pragma once

#include <filesystem>

#include "platform/Files.h"

namespace quellan::test {

inline std::filesystem::path bakedFolder() {
    return std::filesystem::canonical(platform::executableFolder() + "/../assets");
}

/// Tests run from build/<preset>/bin.
inline std::filesystem::path projectFolder() {
    return std::filesystem::canonical(platform::executableFolder() + "/../../..");
}

} // namespace quellan::test
