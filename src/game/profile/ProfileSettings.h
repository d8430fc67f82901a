#pragma once

#include <string_view>

/// The keys of the client settings, which the game server keeps for the player.
namespace quellan::ProfileSettings {

/// A toast for each message in the global chat.
inline constexpr std::string_view CHAT_NOTIFICATION = "GLOBAL_CHAT_NOTIFICATION";
/// Premium currency is spent without asking.
inline constexpr std::string_view NO_MTX_POPUP = "NO_MTX_POPUP";
/// The overlay starts with the fleet list open.
inline constexpr std::string_view SHOW_TRANSPORTER_LIST = "SHOW_TRANSPORTER_LIST";
inline constexpr std::string_view TRANSPORTER_LIST_SORT_IDX = "TRANSPORTER_LIST_SORT_IDX";
inline constexpr std::string_view CONTAINER_LIST_SORT_IDX = "CONTAINER_LIST_SORT_IDX";
/// The players who are ignored in the chat: an object from player id to player id.
inline constexpr std::string_view IGNORE_LIST = "IGNORE_LIST";
/// Hides the guide figure.
inline constexpr std::string_view HIDE_TED = "HIDE_TED";
inline constexpr std::string_view SEASON_EVENT = "SEASON_EVENT";
inline constexpr std::string_view NEWSFEED_FILTER = "NEWSFEED_FILTER";
inline constexpr std::string_view SHOW_WELCOME = "SHOW_WELCOME";

} // namespace quellan::ProfileSettings
