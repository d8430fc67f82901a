#pragma once

// The chat, which runs over the event channel. A guild's or a private chat is closed to everybody else.

#include <string>

#include "standin/game/Routes.h"

namespace quellan::standin::chats {

/// Takes a frame of a connection that has logged in. Throws a `Refusal` for a bad one.
void receive(Realm& realm, Connection& connection, Event event, const Params& data);
/// Adds a line, and pushes it to all who follow the chat, the speaker included.
void say(Realm& realm, const std::string& name, ChatLine line);

/// Asks a player who has just logged in back into their private chats.
void renewInvitations(Realm& realm, const Connection& connection);
void leaveAll(Realm& realm, Connection& connection);

} // namespace quellan::standin::chats
