/*
 * Holds the Android display names and the table that leads from a build model to one of them.
 * `Device` looks the model up once, stores the name, and later compares that stored text with
 * these constants to decide on device-specific behaviour. A changed constant therefore changes
 * both what is shown and what is compared.
 */
#pragma once

#include <string_view>
#include <utility>

/// The names of Android devices, by the model in their build properties.
namespace quellan::DeviceListAndroid {

// Used when the build properties or their model line are missing. A model that is merely absent
// from the table keeps its own text instead.
inline constexpr std::string_view UNKNOWN = "unknown android";
// This name and the three after it switch on the landscape orientation check in `Device`.
inline constexpr std::string_view AMAZON_KINDLE_FIRE_HD7 = "Kindle Fire HD 7";
inline constexpr std::string_view AMAZON_KINDLE_FIRE_HD8_9 = "Kindle Fire HD 8.9";
inline constexpr std::string_view AMAZON_KINDLE_FIRE_HDX8_9 = "Kindle Fire HDX 8.9";
inline constexpr std::string_view AMAZON_KINDLE_FIRE_HDX7 = "Kindle Fire HDX 7";
inline constexpr std::string_view AMAZON_FIRE_TV = "Amazon Fire TV";
inline constexpr std::string_view AMAZON_FIRE_TV_STICK = "Amazon Fire TV Stick";
inline constexpr std::string_view LG_G2 = "LG G2";
inline constexpr std::string_view SAMSUNG_GALAXY_S2 = "Samsung Galaxy S2";
inline constexpr std::string_view SAMSUNG_GALAXY_S3 = "Samsung Galaxy S3";
inline constexpr std::string_view SAMSUNG_GALAXY_S4 = "Samsung Galaxy S4";
inline constexpr std::string_view SAMSUNG_GALAXY_S5 = "Samsung Galaxy S5";
inline constexpr std::string_view SAMSUNG_GALAXY_NOTE3 = "Samsung Galaxy Note3";
inline constexpr std::string_view SAMSUNG_GALAXY_NOTE4 = "Samsung Galaxy Note4";
inline constexpr std::string_view TEGRA_3 = "Tegra 3";
inline constexpr std::string_view TEGRA_4 = "Tegra 4";
inline constexpr std::string_view TEGRA_K1 = "Tegra K1";

// Keys must match the build model exactly, including case: "KFTHWI" gives "Kindle Fire HDX 7",
// while "kfthwi" would count as unlisted. Several models may share a name, but a key should appear
// once, because the search stops at the first match.
inline constexpr std::pair<std::string_view, std::string_view> MODEL_MAP[] = {
    {"KFSOWI", AMAZON_KINDLE_FIRE_HD7},
    {"KFAPWA", AMAZON_KINDLE_FIRE_HD8_9},
    {"KFAPWI", AMAZON_KINDLE_FIRE_HDX8_9},
    {"KFTHWA", AMAZON_KINDLE_FIRE_HDX7},
    {"KFTHWI", AMAZON_KINDLE_FIRE_HDX7},
    {"AFTB", AMAZON_FIRE_TV},
    {"AFTM", AMAZON_FIRE_TV_STICK},
    {"LG-D800", LG_G2},
    {"LG-D801", LG_G2},
    {"LG-D802", LG_G2},
    {"GT-I9100", SAMSUNG_GALAXY_S2},
    {"GT-I9300", SAMSUNG_GALAXY_S3},
    {"GT-I9301", SAMSUNG_GALAXY_S3},
    {"GT-I9305", SAMSUNG_GALAXY_S3},
    {"SHG-Ii747M", SAMSUNG_GALAXY_S3},
    {"GT-I9500", SAMSUNG_GALAXY_S4},
    {"GT-I9505", SAMSUNG_GALAXY_S4},
    {"GT-I9506", SAMSUNG_GALAXY_S4},
    {"GT-I9600", SAMSUNG_GALAXY_S5},
    {"SM-N900", SAMSUNG_GALAXY_NOTE3},
    {"SM-N9005", SAMSUNG_GALAXY_NOTE3},
    {"SM-N910F", SAMSUNG_GALAXY_NOTE4},
    {"KAL", TEGRA_3},
    {"KAL-EL", TEGRA_3},
    {"WAYNE", TEGRA_4},
    {"LOGAN", TEGRA_K1},
};

} // namespace quellan::DeviceListAndroid
