#pragma once

#include <concepts>
#include <string>
#include <string_view>

namespace quellan {

/// The name of one of a series of elements, pictures or texts: "uiBtGood" and 2 give "uiBtGood2".
std::string numbered(std::string_view name, std::integral auto number) {
    return std::string(name) + std::to_string(number);
}

} // namespace quellan
