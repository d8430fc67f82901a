#include "support/Text.h"

#include <cstddef>

namespace quellan {
namespace {

constexpr char32_t CASE_DISTANCE = 0x20;

bool isScalar(char32_t character) {
    return character <= 0x10FFFF && (character < 0xD800 || character > 0xDFFF);
}

bool isCapital(char32_t c) {
    return (c >= U'A' && c <= U'Z') || (c >= U'À' && c <= U'Þ' && c != U'×') || (c >= U'А' && c <= U'Я');
}

std::string mapCharacters(std::string_view text, char32_t (*map)(char32_t)) {
    std::string result;
    result.reserve(text.size());
    while (!text.empty()) {
        appendCharacter(result, map(takeCharacter(text)));
    }
    return result;
}

std::string_view skipCharacters(std::string_view text, std::size_t count) {
    for (; count > 0 && !text.empty(); --count) {
        takeCharacter(text);
    }
    return text;
}

} // namespace

char32_t takeCharacter(std::string_view& text) {
    const auto lead = static_cast<unsigned char>(text.front());
    text.remove_prefix(1);
    if (lead < 0x80) {
        return lead;
    }
    const std::size_t following = lead >= 0xF0 ? 3 : lead >= 0xE0 ? 2 : 1;
    if (lead < 0xC0 || lead >= 0xF8 || text.size() < following) {
        return REPLACEMENT_CHARACTER;
    }
    char32_t character = lead & (0x3F >> following);
    for (const char byte : text.substr(0, following)) {
        if ((byte & 0xC0) != 0x80) {
            return REPLACEMENT_CHARACTER;
        }
        character = character << 6 | (byte & 0x3F);
    }
    constexpr char32_t SMALLEST[] = {0, 0x80, 0x800, 0x10000};
    if (character < SMALLEST[following] || !isScalar(character)) {
        return REPLACEMENT_CHARACTER;
    }
    text.remove_prefix(following);
    return character;
}

void appendCharacter(std::string& text, char32_t character) {
    if (character < 0x80) {
        text += static_cast<char>(character);
        return;
    }
    if (!isScalar(character)) {
        character = REPLACEMENT_CHARACTER;
    }
    int following = character >= 0x10000 ? 3 : character >= 0x800 ? 2 : 1;
    text += static_cast<char>(0xFF80 >> following | character >> 6 * following);
    while (following-- > 0) {
        text += static_cast<char>(0x80 | (character >> 6 * following & 0x3F));
    }
}

std::u32string decodeUtf8(std::string_view text) {
    std::u32string characters;
    while (!text.empty()) {
        characters += takeCharacter(text);
    }
    return characters;
}

std::string encodeUtf8(std::u32string_view characters) {
    std::string text;
    for (const char32_t character : characters) {
        appendCharacter(text, character);
    }
    return text;
}

std::size_t characterCount(std::string_view text) {
    std::size_t count = 0;
    for (; !text.empty(); ++count) {
        takeCharacter(text);
    }
    return count;
}

std::string_view substring(std::string_view text, std::size_t first, std::size_t count) {
    text = skipCharacters(text, first);
    return text.substr(0, text.size() - skipCharacters(text, count).size());
}

std::string toLowerCase(std::string_view text) {
    return mapCharacters(text, [](char32_t c) -> char32_t { return isCapital(c) ? c + CASE_DISTANCE : c; });
}

std::string toUpperCase(std::string_view text) {
    return mapCharacters(text,
                         [](char32_t c) -> char32_t { return isCapital(c - CASE_DISTANCE) ? c - CASE_DISTANCE : c; });
}

std::string_view trim(std::string_view text) {
    constexpr std::string_view SPACE = " \t\n\r\f\v";
    const std::size_t first = text.find_first_not_of(SPACE);
    return first == text.npos ? text.substr(0, 0) : text.substr(first, text.find_last_not_of(SPACE) + 1 - first);
}

std::vector<std::string_view> split(std::string_view text, std::string_view separator) {
    std::vector<std::string_view> pieces;
    for (std::size_t at = 0; !separator.empty() && (at = text.find(separator)) != text.npos;) {
        pieces.push_back(text.substr(0, at));
        text.remove_prefix(at + separator.size());
    }
    pieces.push_back(text);
    return pieces;
}

std::string join(const std::vector<std::string>& pieces, std::string_view separator) {
    std::string text;
    for (const std::string& piece : pieces) {
        text.append(&piece == pieces.data() ? "" : separator).append(piece);
    }
    return text;
}

std::string replaceAll(std::string_view text, std::string_view pattern, std::string_view replacement) {
    std::string result;
    for (std::size_t at = 0; !pattern.empty() && (at = text.find(pattern)) != text.npos;) {
        result.append(text.substr(0, at)).append(replacement);
        text.remove_prefix(at + pattern.size());
    }
    return result.append(text);
}

} // namespace quellan
