// The texts of durations and dates.
#include "system/locale/Loca.h"

#include <fmt/core.h>

#include <algorithm>
#include <cctype>
#include <cstddef>
#include <cstdint>

namespace quellan::Loca {
namespace {

constexpr int MINUTE = 60;
constexpr int HOUR = 60 * MINUTE;
constexpr int DAY = 24 * HOUR;
// Keeps the conversion to a 64-bit integer in range; converting a larger double would be
// undefined.
constexpr double LONGEST_DURATION = 1e15;

/// Writes the value over the first pair of the letter, or else over its first single use. False when there is neither.
bool fillDigits(std::string& text, char letter, std::int64_t value) {
    // The pair is tried first, or the search for a single letter would hit its first half and
    // leave the other standing.
    if (const std::size_t pair = text.find(std::string(2, letter)); pair != std::string::npos) {
        text.replace(pair, 2, fmt::format("{:02}", value));
        return true;
    }
    if (const std::size_t single = text.find(letter); single != std::string::npos) {
        text.replace(single, 1, std::to_string(value));
        return true;
    }
    return false;
}

// Capital letters take bare digits. Only when there are none is the small letter replaced by the
// unit's text with the value in it.
void fillDurationField(std::string& text, char letter, std::int64_t value, std::string_view unitKey) {
    if (fillDigits(text, letter, value)) {
        return;
    }
    if (const std::size_t at = text.find(static_cast<char>(std::tolower(letter))); at != std::string::npos) {
        text.replace(at, 1, translate(unitKey, {value}));
    }
}

std::tm localCalendar(std::time_t moment) {
    std::tm calendar{};
    // A moment that the calendar cannot express gives an all-zero calendar instead of an error.
    return localtime_r(&moment, &calendar) ? calendar : std::tm{};
}

} // namespace

std::string time(double seconds, std::string_view format) {
    // NaN fails the comparison and so becomes 0, like a negative duration.
    const auto total = static_cast<std::int64_t>(seconds > 0 ? std::min(seconds, LONGEST_DURATION) : 0);
    std::string text = translate(format);
    const bool showsDays = text.find_first_of("Dd") != std::string::npos;

    // Each step searches the text that the previous one left, unit texts included, so the order
    // matters: with seconds done first, an S in the hour's unit is not taken for a field. For
    // 90061 seconds, "HH:MM:SS" gives "25:01:01"; with a field for days it is 1 day and 1 hour.
    fillDurationField(text, 'S', total % MINUTE, "SID_SHORT_SECOND");
    fillDurationField(text, 'M', total % HOUR / MINUTE, "SID_SHORT_MINUTE");
    fillDurationField(text, 'H', (showsDays ? total % DAY : total) / HOUR, "SID_SHORT_HOUR");
    if (showsDays) {
        fillDurationField(text, 'D', total / DAY, "SID_SHORT_DAY");
    }
    return text;
}

std::string timeByDate(std::time_t moment, std::string_view format) {
    const std::tm calendar = localCalendar(moment);
    // Seconds since midnight by the local clock: 14:05:09 becomes 50709, which `time` splits
    // again.
    return time(calendar.tm_hour * HOUR + calendar.tm_min * MINUTE + calendar.tm_sec, format);
}

std::string dateByDate(std::time_t moment, std::string_view format) {
    constexpr std::int64_t FIRST_CALENDAR_YEAR = 1900;
    const std::tm calendar = localCalendar(moment);
    std::string text = translate(format);
    fillDigits(text, 'D', calendar.tm_mday);
    // Two digits are only the least width, so "YY" also receives the full year: a `tm_year` of 125
    // gives 2025. Months count from 0, hence the 1 added below.
    fillDigits(text, 'Y', FIRST_CALENDAR_YEAR + calendar.tm_year);
    fillDigits(text, 'M', calendar.tm_mon + 1);
    return text;
}

} // namespace quellan::Loca
