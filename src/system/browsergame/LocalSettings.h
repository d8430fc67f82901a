#pragma once

#include <string_view>

/// The keys of the settings that belong to the device and are kept in the local record.
namespace quellan::LocalSettings {

/// Depth of field.
inline constexpr std::string_view DOF = "DOF";
inline constexpr std::string_view WEATHER = "WEATHER";
/// Vegetation, ground sprites and the habitat's small things.
inline constexpr std::string_view GROUNDDETAIL = "GROUNDDETAIL";
/// Both volumes run from 0 to 100.
inline constexpr std::string_view SOUND_VOLUME = "SOUND_VOLUME";
inline constexpr std::string_view MUSIC_VOLUME = "MUSIC_VOLUME";
inline constexpr std::string_view DELIVERY_ANIMATION = "DELIVERY_ANIMATION";
/// Location markers open in their tactic view.
inline constexpr std::string_view ENABLE_TACTIC_MODE = "ENABLE_TACTIC_MODE";
/// The camera tilts with the device.
inline constexpr std::string_view MOBILE_GYRO = "MOBILE_GYRO";

inline constexpr int DEFAULT_VOLUME = 70;

} // namespace quellan::LocalSettings
