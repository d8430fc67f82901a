#include "system/load/AssetPath.h"

#include <algorithm>

#include "support/Text.h"
#include "system/utils/Globals.h"

namespace quellan {
namespace {

/// A character that could start a scheme, or spell a step upward in a way that only a server understands.
bool isUnsafe(char character) {
    return static_cast<unsigned char>(character) < ' ' || contains(":\\%?#", {&character, 1});
}

bool staysWithinRoot(std::string_view path) {
    if (path.starts_with('/') || std::ranges::any_of(path, isUnsafe)) {
        return false;
    }
    int depth = 0;
    for (const std::string_view step : split(path, "/")) {
        depth += step == ".." ? -1 : !step.empty() && step != ".";
        if (depth < 0) {
            return false;
        }
    }
    return true;
}

} // namespace

std::optional<std::string> assetAddress(std::string_view path) {
    if (!staysWithinRoot(path)) {
        return std::nullopt;
    }
    return Globals::instance().getValue("root").toText().append(path);
}

} // namespace quellan
