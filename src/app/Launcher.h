#pragma once

#include <span>
#include <string_view>

namespace quellan {

/// The program `quellan`: reads the command line and plays in a real window, with sound and the user's own storage.
/// Returns the exit status.
int launch(std::span<const std::string_view> arguments);

} // namespace quellan
