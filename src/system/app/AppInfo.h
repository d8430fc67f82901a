#pragma once

// What the application calls itself toward servers and players.

#include <string_view>

namespace quellan {

inline constexpr std::string_view APP_NAME = "Quellan";
inline constexpr std::string_view APP_VERSION = "1.7.0";

} // namespace quellan
