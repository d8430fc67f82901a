#pragma once

#include "screens/chat/container/ChatLinkContainer.h"

namespace quellan {

/// A link to a transporter, whose details it fetches. Its button shows the owner's fleet.
class ChatContainerTransporter : public ChatLinkContainer {
public:
    ChatContainerTransporter(XLibrary* context, ChatMessage* message)
        : ChatLinkContainer(context, message, "tChatContainerTransporter") {}

protected:
    void setUp() override;

private:
    void onDetails(NetRequest& request);
    void watchOwner();

    int mOwnerId = 0;
};

} // namespace quellan
