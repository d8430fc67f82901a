/*
 * Keeps the guild's tab in step with membership: joining or leaving swaps the channel, and
 * setChannel() then redraws, which also updates the greying.
 */
#include "screens/chat/ChatGuildChannelButton.h"

#include "game/guild/GuildManager.h"

namespace quellan {

namespace {

constexpr double GREYED_ALPHA = 0.5;

} // namespace

void ChatGuildChannelButton::setUp() {
    // Already reaches the updateDisplay() below, so the tab starts out correctly greyed.
    ChatChannelButton::setUp();
    for (const EventType change : {GuildManager::EVENT_JOIN_GUILD, GuildManager::EVENT_LEAVE_GUILD}) {
        registerXEventListener(GuildManager::instance(), change,
                               [this] { setChannel(GuildManager::instance().chatChannel()); });
    }
}

void ChatGuildChannelButton::updateDisplay() {
    // A guild id of 0 means that the player is in no guild.
    const bool member = GuildManager::instance().guildId() != 0;
    findSafe("uiBtChannel").setClickable(member);
    setAlpha(member ? 1 : GREYED_ALPHA);
    ChatChannelButton::updateDisplay();
}

} // namespace quellan
