#pragma once

#include "screens/chat/ChatChannelButton.h"

namespace quellan {

/// The tab of the guild's channel, which follows the player into and out of guilds.
class ChatGuildChannelButton : public ChatChannelButton {
public:
    /// Takes the channel because the guild learns of a new one only after it has been announced.
    ChatGuildChannelButton(XLibrary* context, ChatChannel* channel) : ChatChannelButton(context, channel) {
        mChannelIcon = "guild";
    }

protected:
    void setUp() override;
    void updateDisplay() override;
};

} // namespace quellan
