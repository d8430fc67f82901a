#pragma once

#include <string_view>

/// The language codes that the game knows.
namespace quellan::Languages {

inline constexpr std::string_view GERMAN = "de-DE";
inline constexpr std::string_view ENGLISH = "en-US";
inline constexpr std::string_view RUSSIAN = "ru-RU";

constexpr bool contains(std::string_view code) {
    return code == GERMAN || code == ENGLISH || code == RUSSIAN;
}

/// The language to use for a code without a region, such as "de".
constexpr std::string_view getMatchingLanguage(std::string_view shortCode) {
    return shortCode == "de" ? GERMAN : ENGLISH;
}

} // namespace quellan::Languages
