#pragma once

// Declares the game's code tables. One list of `NAME = value` rows gives both the enumeration and its name table, from
// which text keys, image names and analytics labels are built. A number from the wire becomes a value with
// `GoodType{number}`, whether it has a row or not.

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

/// Every row spells out its value as a decimal number.
#define QUELLAN_ENUMERATION(Name, ...)                \
    enum class Name : std::int32_t { __VA_ARGS__ };   \
    constexpr std::string_view enumSourceText(Name) { \
        return #__VA_ARGS__;                          \
    }

namespace quellan {

template <typename E>
concept Enumeration = requires(E value) { enumSourceText(value); };

struct EnumRow {
    std::int32_t value = 0;
    std::string_view name;
};

namespace detail {
std::vector<EnumRow> parseEnumRows(std::string_view sourceText);
std::string_view findEnumName(std::span<const EnumRow> rows, std::int32_t value);
} // namespace detail

/// The rows of a table, in the order declared.
template <Enumeration E>
std::span<const EnumRow> enumRows() {
    static const std::vector<EnumRow> ROWS = detail::parseEnumRows(enumSourceText(E{}));
    return ROWS;
}

/// The number that stands for the value on the wire.
template <Enumeration E>
constexpr std::int32_t enumValue(E value) {
    return static_cast<std::int32_t>(value);
}

/// The name of the value's row, such as "SERVICE_NOT_FOUND"; empty for a value without a row.
template <Enumeration E>
std::string_view enumName(E value) {
    return detail::findEnumName(enumRows<E>(), enumValue(value));
}

} // namespace quellan
