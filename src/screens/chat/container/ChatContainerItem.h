#pragma once

#include "screens/chat/container/ChatLinkContainer.h"

namespace quellan {

/// A link to an item of the catalogue.
class ChatContainerItem : public ChatLinkContainer {
public:
    ChatContainerItem(XLibrary* context, ChatMessage* message)
        : ChatLinkContainer(context, message, "tChatContainerItem") {}

protected:
    void setUp() override;
};

} // namespace quellan
