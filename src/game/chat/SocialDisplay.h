#pragma once

#include <string_view>

namespace quellan {

class ChatChannel;

/// What the chat and the news feed need of the in-game overlay.
class SocialDisplay {
public:
    virtual ~SocialDisplay() = default;

    /// Switches to the personal chat, with this channel selected.
    virtual void openChat(ChatChannel& /*channel*/) {}
    /// Puts an announcement on the ticker. It may be a text key.
    virtual void setSystemMessage(std::string_view /*text*/) {}
};

} // namespace quellan
