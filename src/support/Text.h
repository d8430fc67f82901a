#pragma once

// UTF-8 text. Lengths and cuts count characters; a malformed byte counts as one replacement character.

#include <cstddef>
#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace quellan {

inline constexpr char32_t REPLACEMENT_CHARACTER = 0xFFFD;

/// Takes the first character off a text that is not empty.
char32_t takeCharacter(std::string_view& text);
void appendCharacter(std::string& text, char32_t character);

std::u32string decodeUtf8(std::string_view text);
std::string encodeUtf8(std::u32string_view characters);

std::size_t characterCount(std::string_view text);

/// Up to `count` characters from the `first` on.
std::string_view substring(std::string_view text, std::size_t first, std::size_t count = std::string_view::npos);

/// These two cover the Latin-1 and basic Cyrillic letters.
std::string toLowerCase(std::string_view text);
std::string toUpperCase(std::string_view text);

inline bool isDigit(char character) {
    return character >= '0' && character <= '9';
}

inline bool contains(std::string_view text, std::string_view wanted) {
    return text.find(wanted) != std::string_view::npos;
}

std::string_view trim(std::string_view text);

/// The pieces between separators, empty ones included. They point into the text.
std::vector<std::string_view> split(std::string_view text, std::string_view separator);
std::string join(const std::vector<std::string>& pieces, std::string_view separator);

/// Replaces every occurrence, left to right; what was put in is not searched again.
std::string replaceAll(std::string_view text, std::string_view pattern, std::string_view replacement);

struct TextHash {
    using is_transparent = void;
    std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};

/// A hash map by text in which `find` and `contains` take a string_view without allocating.
template <class T>
using TextMap = std::unordered_map<std::string, T, TextHash, std::equal_to<>>;

} // namespace quellan
