#pragma once

#include <string_view>

#include "game/chat/SocialDisplay.h"
#include "support/Hook.h"

namespace quellan {

/// Lets the chat and the news feed reach the overlay, for as long as it lives.
class OverlayLink : public SocialDisplay {
public:
    void openChat(ChatChannel& channel) override;
    void setSystemMessage(std::string_view text) override;

private:
    Hook<SocialDisplay> mHook{*this};
};

} // namespace quellan
