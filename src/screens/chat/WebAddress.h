#pragma once

#include <string>
#include <string_view>

namespace quellan {

/// The first web address in a text that says "http" somewhere; empty without one. The result always begins with
/// "http://" or "https://", and the search takes time linear in the text.
std::string findWebAddress(std::string_view text);

} // namespace quellan
