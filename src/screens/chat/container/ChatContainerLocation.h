#pragma once

#include "screens/chat/container/ChatLinkContainer.h"

namespace quellan {

/// A link to a colony or a factory. A tap takes the camera there.
class ChatContainerLocation : public ChatLinkContainer {
public:
    ChatContainerLocation(XLibrary* context, ChatMessage* message)
        : ChatLinkContainer(context, message, "tChatContainerLocation") {}

protected:
    void setUp() override;
};

} // namespace quellan
