#pragma once

#include <string_view>

/// The interface sounds that are built into the client, for `SoundManager::createEmbeddedSound`.
namespace quellan::EmbeddedSounds {

inline constexpr std::string_view CLICK = "sounds/click1.mp3";
inline constexpr std::string_view NOTIFY = "sounds/notify.mp3";
inline constexpr std::string_view CHAT_NOTIFY = "sounds/chat_notify.mp3";
inline constexpr std::string_view ERROR = "sounds/error.mp3";
inline constexpr std::string_view TRANSPORT = "sounds/transport.mp3";

} // namespace quellan::EmbeddedSounds
