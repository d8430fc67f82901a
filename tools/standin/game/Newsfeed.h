#pragma once

// The messages of the news feed. Each receiver keeps a copy, and is told to fetch the list anew.

#include "standin/game/Routes.h"

namespace quellan::standin::newsfeed {

void send(Realm& realm, int playerId, Message message);
void sendToGuild(Realm& realm, int guildId, const Message& message);
void sendToAll(Realm& realm, const Message& message);

void addRoutes(Routes& routes);

} // namespace quellan::standin::newsfeed
