/*
 * Replaces colour names in source text with hexadecimal digits. The constructor reads the table
 * once and stops at the first malformed or repeated entry; resolve() then looks names up in that
 * table and copies the rest of the text unchanged.
 */
#include "bake/toolbox/Palette.h"

#include <cctype>
#include <string_view>

namespace quellan::bake {

namespace {

bool isHexColor(const std::string& word) {
    return word.size() == 7 && word[0] == '#' &&
           word.find_first_not_of("0123456789ABCDEFabcdef", 1) == std::string::npos;
}

} // namespace

Palette::Palette(const Workbench& bench) {
    const Source source = bench.read(SOURCE);
    for (const auto& [number, words] : source.lines()) {
        if (words.size() != 2 || !isHexColor(words[1])) {
            source.fail(number, "expected a name and a colour like #58B7E0");
        }
        if (!mDigitsByName.emplace(words[0], words[1].substr(1)).second) {
            source.fail(number, "the colour " + words[0] + " is defined twice");
        }
    }
}

Source Palette::resolve(const Source& source, std::string_view prefix) const {
    const std::string& text = source.text;
    Source result{source.path, {}};
    size_t done = 0;
    for (size_t sign = text.find('$'); sign != std::string::npos; sign = text.find('$', sign + 1)) {
        size_t end = sign + 1;
        // A name consists of letters alone, so `$sky2` looks up `sky` and leaves the 2 behind it.
        // The cast is needed because std::isalpha is undefined for negative char values.
        while (end < text.size() && std::isalpha(static_cast<unsigned char>(text[end]))) {
            ++end;
        }
        const std::string name = text.substr(sign + 1, end - sign - 1);
        // `done` stays where it is, so a lone `$` is copied along with the next stretch of text.
        if (name.empty()) {
            continue;
        }
        const auto color = mDigitsByName.find(name);
        if (color == mDigitsByName.end()) {
            source.fail(source.lineAt(sign), "the palette has no colour $" + name);
        }
        result.text.append(text, done, sign - done).append(prefix).append(color->second);
        done = end;
    }
    result.text.append(text, done);
    return result;
}

} // namespace quellan::bake
