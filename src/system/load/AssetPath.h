#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace quellan {

/// Where an asset is fetched from: the launch parameter `root`, then the path. Names from servers and files end up in
/// asset paths, so there is no address for a path that is absolute or leaves the root.
std::optional<std::string> assetAddress(std::string_view path);

} // namespace quellan
