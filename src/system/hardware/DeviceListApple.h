/*
 * Holds the Apple display names and the table that leads from a model identifier to one of them.
 * `Device` takes the last word of the system string, lowers its case and looks it up here. Several
 * identifiers can share one name, and the two "older" names also mark the devices that count as
 * low profile.
 */
#pragma once

#include <string_view>
#include <utility>

/// The names of Apple devices, by their model identifier in lower case.
namespace quellan::DeviceListApple {

// Every identifier missing from the table ends up here, and so does a desktop system, since all
// but Android take the Apple path. Unlike on Android, the raw identifier is not kept.
inline constexpr std::string_view UNKNOWN = "unknown IOS";
// Giving an identifier this name or `APPLE_IPAD_OLD` also makes `Device::isLowProfile` true for
// it.
inline constexpr std::string_view APPLE_IPHONE_OLD = "older IPhone";
inline constexpr std::string_view APPLE_IPHONE3GS = "IPhone3GS";
inline constexpr std::string_view APPLE_IPHONE4 = "IPhone4";
inline constexpr std::string_view APPLE_IPHONE4S = "IPhone4S";
inline constexpr std::string_view APPLE_IPHONE5 = "IPhone5";
inline constexpr std::string_view APPLE_IPHONE5S = "IPhone5S";
inline constexpr std::string_view APPLE_IPHONE5C = "IPhone5C";
inline constexpr std::string_view APPLE_IPHONE6 = "IPhone6";
inline constexpr std::string_view APPLE_IPHONE6_PLUS = "IPhone6 Plus";
inline constexpr std::string_view APPLE_IPAD_OLD = "older IPad";
inline constexpr std::string_view APPLE_IPAD_MINI = "IPad Mini";
inline constexpr std::string_view APPLE_IPAD_MINI2 = "IPad Mini2";
inline constexpr std::string_view APPLE_IPAD_MINI3 = "IPad Mini3";
inline constexpr std::string_view APPLE_IPAD3 = "IPad New";
inline constexpr std::string_view APPLE_IPAD4 = "IPad4";
inline constexpr std::string_view APPLE_IPAD_AIR = "IPad Air";
inline constexpr std::string_view APPLE_IPAD_AIR2 = "IPad Air2";

// Keys must be in lower case, or the lowered identifier can never match. Rows hold whole
// identifiers because the leading number does not settle the name: "ipad4,1" is an IPad Air,
// "ipad4,4" an IPad Mini2 and "ipad4,7" an IPad Mini3.
inline constexpr std::pair<std::string_view, std::string_view> MODEL_MAP[] = {
    {"iphone1,1", APPLE_IPHONE_OLD}, {"iphone1,2", APPLE_IPHONE_OLD}, {"iphone2,1", APPLE_IPHONE_OLD},
    {"iphone3,1", APPLE_IPHONE_OLD}, {"iphone3,2", APPLE_IPHONE_OLD}, {"iphone3,3", APPLE_IPHONE_OLD},
    {"iphone4,1", APPLE_IPHONE_OLD}, {"iphone5,1", APPLE_IPHONE_OLD}, {"iphone5,2", APPLE_IPHONE_OLD},
    {"iphone5,3", APPLE_IPHONE_OLD}, {"iphone5,4", APPLE_IPHONE_OLD}, {"iphone6,1", APPLE_IPHONE5S},
    {"iphone6,2", APPLE_IPHONE5S},   {"iphone7,2", APPLE_IPHONE6},    {"iphone7,1", APPLE_IPHONE6_PLUS},
    {"ipad1,1", APPLE_IPAD_OLD},     {"ipad2,1", APPLE_IPAD_OLD},     {"ipad2,2", APPLE_IPAD_OLD},
    {"ipad2,3", APPLE_IPAD_OLD},     {"ipad2,4", APPLE_IPAD_OLD},     {"ipad2,5", APPLE_IPAD_OLD},
    {"ipad2,6", APPLE_IPAD_OLD},     {"ipad2,7", APPLE_IPAD_OLD},     {"ipad4,3", APPLE_IPAD_MINI2},
    {"ipad4,4", APPLE_IPAD_MINI2},   {"ipad4,7", APPLE_IPAD_MINI3},   {"ipad4,9", APPLE_IPAD_MINI3},
    {"ipad3,1", APPLE_IPAD3},        {"ipad3,2", APPLE_IPAD3},        {"ipad3,3", APPLE_IPAD3},
    {"ipad3,4", APPLE_IPAD4},        {"ipad3,5", APPLE_IPAD4},        {"ipad3,6", APPLE_IPAD4},
    {"ipad4,1", APPLE_IPAD_AIR},     {"ipad4,2", APPLE_IPAD_AIR},     {"ipad5,3", APPLE_IPAD_AIR2},
    {"ipad5,4", APPLE_IPAD_AIR2},
};

} // namespace quellan::DeviceListApple
