#pragma once

#include <string>
#include <string_view>

namespace quellan::bake {

/// The SHA-256 of `content`, in hexadecimal.
std::string digestOf(std::string_view content);

} // namespace quellan::bake
