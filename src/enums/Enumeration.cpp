#include "enums/Enumeration.h"

#include <algorithm>
#include <charconv>

namespace quellan::detail {
namespace {

/// Cuts the next word off the text, with the separators before it.
std::string_view takeWord(std::string_view& text) {
    constexpr std::string_view SEPARATORS = " =,";
    text.remove_prefix(std::min(text.find_first_not_of(SEPARATORS), text.size()));
    const std::string_view word = text.substr(0, text.find_first_of(SEPARATORS));
    text.remove_prefix(word.size());
    return word;
}

} // namespace

std::vector<EnumRow> parseEnumRows(std::string_view sourceText) {
    std::vector<EnumRow> rows;
    for (auto name = takeWord(sourceText); !name.empty(); name = takeWord(sourceText)) {
        const std::string_view digits = takeWord(sourceText);
        EnumRow row{.name = name};
        std::from_chars(digits.data(), digits.data() + digits.size(), row.value);
        rows.push_back(row);
    }
    return rows;
}

std::string_view findEnumName(std::span<const EnumRow> rows, std::int32_t value) {
    const auto row = std::ranges::find(rows, value, &EnumRow::value);
    return row == rows.end() ? std::string_view{} : row->name;
}

} // namespace quellan::detail
