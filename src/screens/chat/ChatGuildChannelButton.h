#pragma once

#include "screens/chat/ChatChannelButton.h"

namespace quellan {

/// The tab of the guild's channel, which follows the player into and out of guilds.
class ChatGuildChannelButton : public ChatChannelButton {
public:
    using ChatChannelButton::ChatChannelButton;

protected:
    void setUp() override;
    void updateDisplay() override;
};

} // namespace quellan
