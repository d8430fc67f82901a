#pragma once

#include <ctime>
#include <string>
#include <string_view>
#include <vector>

#include "support/Value.h"

/// Everything that the player reads, in the current language: texts by key, numbers, durations and dates.
///
/// A text's placeholders are a tag and the two-digit index of a parameter, such as "_MONEY01". The tag says how the
/// parameter is written.
namespace quellan::Loca {

using Params = std::vector<Value>;

inline constexpr std::string_view TAG_VALUE = "_VALUE";           ///< a whole number
inline constexpr std::string_view TAG_STRING = "_STRING";         ///< as it is
inline constexpr std::string_view TAG_MONEY = "_MONEY";           ///< a whole amount of money
inline constexpr std::string_view TAG_NUMBER = "_NUMBER";         ///< with two decimals
inline constexpr std::string_view TAG_ENUM = "_ENUM";             ///< an ordinal
inline constexpr std::string_view TAG_PERCENTAGE = "_PERCENTAGE"; ///< with one decimal

inline constexpr std::string_view COUNTDOWN = "SID_COUNTDOWN";
inline constexpr std::string_view COUNTDOWN_MMSS = "SID_COUNTDOWN_MMSS";
inline constexpr std::string_view COUNTDOWN_HHMM = "SID_COUNTDOWN_SHORT";

/// The text of the key with its placeholders filled. A key without a text stands for itself.
std::string translate(std::string_view key, const Params& params = {});
/// Fills the placeholders of a text. One without a parameter stays.
std::string replace(std::string_view text, const Params& params);

/// With thousands separators and `precision` decimals; a negative number always without decimals. NaN and infinity
/// give the empty text.
std::string number(double value, int precision = 0);
std::string amount(double tons, int precision = 0);
std::string amountPerHour(double tons, int precision = 0);
std::string percentage(double percent, int precision = 0);
/// Money. It begins with "~", which the game's fonts draw as the money sign.
std::string currency(double value, int precision = 0);
/// Premium currency.
std::string mtx(double value, int precision = 0);
std::string speed(double kilometresPerHour, int precision = 0);
std::string distance(double kilometres, int precision = 0);
std::string ordinal(int place);

/// A duration. In the format (a text key or the format itself) "HH" gives two digits, "H" the plain number and "h" the
/// number with its unit; so do D, M and S. Without a field for days, the hours hold them. A negative duration is 0.
std::string time(double seconds, std::string_view format = COUNTDOWN);
/// The local time of day of a moment.
std::string timeByDate(std::time_t moment, std::string_view format = COUNTDOWN);
/// The local date of a moment; the format's fields are D, M and Y.
std::string dateByDate(std::time_t moment, std::string_view format = "SID_DATE");

} // namespace quellan::Loca
