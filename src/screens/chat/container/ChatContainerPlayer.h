#pragma once

#include "screens/chat/container/ChatLinkContainer.h"

namespace quellan {

/// A link to a player, shown as the usual player row.
class ChatContainerPlayer : public ChatLinkContainer {
public:
    ChatContainerPlayer(XLibrary* context, ChatMessage* message)
        : ChatLinkContainer(context, message, "tChatContainerPlayer") {}

protected:
    void setUp() override;
};

} // namespace quellan
