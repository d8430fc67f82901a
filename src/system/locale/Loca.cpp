/*
 * Builds the player's texts from the string table. `translate` looks up a key and `replace` fills
 * its placeholders through the tag table, whose writers call back into the number functions here.
 * Those in turn translate separators, signs and units, so texts and numbers depend on each other.
 */
#include "system/locale/Loca.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>
#include <cstddef>

#include "support/Numbered.h"
#include "support/Numbers.h"
#include "support/Text.h"
#include "system/locale/LocalisationManager.h"

namespace quellan::Loca {
namespace {

struct Tag {
    std::string_view name;
    std::string (*write)(const Value& param);
};

constexpr Tag TAGS[] = {
    {TAG_VALUE, [](const Value& param) { return number(param.toNumber()); }},
    {TAG_STRING, [](const Value& param) { return param.toText(); }},
    {TAG_MONEY, [](const Value& param) { return currency(param.toNumber()); }},
    {TAG_NUMBER, [](const Value& param) { return number(param.toNumber(), 2); }},
    {TAG_ENUM, [](const Value& param) { return ordinal(param.toInt()); }},
    {TAG_PERCENTAGE, [](const Value& param) { return percentage(param.toNumber(), 1); }},
};

// Puts a separator wherever the digits left are a multiple of three: "1234567" gets one before the
// 2 and one before the 5. Three digits or fewer need no lookup.
std::string groupThousands(std::string_view digits) {
    constexpr std::size_t GROUP = 3;
    const std::string separator = digits.size() > GROUP ? translate("SID_THOUSAND_SEP") : std::string();
    std::string text;
    for (std::size_t i = 0; i < digits.size(); ++i) {
        if (i > 0 && (digits.size() - i) % GROUP == 0) {
            text += separator;
        }
        text += digits[i];
    }
    return text;
}

} // namespace

std::string translate(std::string_view key, const Params& params) {
    return replace(LocalisationManager::instance().text(key), params);
}

std::string replace(std::string_view text, const Params& params) {
    std::string result(text);
    for (std::size_t index = 0; index < params.size(); ++index) {
        for (const Tag& tag : TAGS) {
            // Skips tags the text does not use before building a placeholder. An unset parameter
            // leaves its "_STRING" placeholder standing, while the other tags write it as a
            // number.
            if (!contains(result, tag.name) || (tag.name == TAG_STRING && !params[index].isSet())) {
                continue;
            }
            const std::string placeholder = fmt::format("{}{:02}", tag.name, index);
            if (contains(result, placeholder)) {
                result = replaceAll(result, placeholder, tag.write(params[index]));
            }
        }
    }
    return result;
}

std::string number(double value, int precision) {
    const auto decimals = static_cast<std::size_t>(std::max(precision, 0));
    const double scaled = roundHalfUp(value * std::pow(10.0, decimals));
    // Tested after scaling, so a finite value that overflows here, such as 1e308 with two
    // decimals, also gives the empty text.
    if (!std::isfinite(scaled)) {
        return {};
    }
    if (value < 0) {
        // The text receives the positive value, so formatting it does not come back to this
        // branch.
        return translate("SID_NEG", {-value});
    }
    // Zero has no decimals at any precision. Without decimals, everything below 1 is "0", so 0.7
    // is not rounded up.
    if (value == 0 || (decimals == 0 && value < 1)) {
        return "0";
    }
    // Padded to at least one whole digit: 0.05 with two decimals scales to 5 and becomes "005",
    // split into "0" and "05".
    const std::string digits = fmt::format("{:0{}.0f}", scaled, decimals + 1);
    const std::size_t wholeDigits = digits.size() - decimals;
    const std::string whole = groupThousands(std::string_view(digits).substr(0, wholeDigits));
    return decimals == 0 ? whole : whole + translate("SID_DECIMAL_SEP") + digits.substr(wholeDigits);
}

std::string amount(double tons, int precision) {
    // Nothing is put between number and unit, so the unit's text has to bring its own space.
    return number(tons, precision) + translate("SID_TONS");
}

std::string amountPerHour(double tons, int precision) {
    return number(tons, precision) + translate("SID_TONS_PER_HOUR");
}

std::string percentage(double percent, int precision) {
    // The number goes in as finished text, which keeps its precision. The table's text must not
    // use the percentage tag for it, since that tag calls this function again.
    return translate("SID_PERCENTAGE", {number(percent, precision)});
}

std::string currency(double value, int precision) {
    return "~" + number(value, precision);
}

std::string mtx(double value, int precision) {
    return translate("SID_MTX_VALUE", {number(value, precision)});
}

std::string speed(double kilometresPerHour, int precision) {
    return number(kilometresPerHour, precision) + translate("SID_KMH");
}

std::string distance(double kilometres, int precision) {
    return number(kilometres, precision) + translate("SID_KM");
}

// German has one form for all places; English picks form 1 to 4, so place 2 takes the second and 7
// the fourth. Other languages show the bare number. The forms must not use "_ENUM00", whose writer
// would call this function without end.
std::string ordinal(int place) {
    constexpr int ENGLISH_FORMS = 4; // first, second, third and the rest
    const std::string& language = LocalisationManager::instance().language();
    if (language == Languages::GERMAN) {
        return translate("SID_ENUM1", {place});
    }
    if (language == Languages::ENGLISH) {
        return translate(numbered("SID_ENUM", std::clamp(place, 1, ENGLISH_FORMS)), {place});
    }
    return std::to_string(place);
}

} // namespace quellan::Loca
