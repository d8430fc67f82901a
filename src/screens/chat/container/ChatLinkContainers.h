#pragma once

#include <string_view>

#include "game/chat/ChatDataTypes.h"
#include "screens/chat/container/ChatContainer.h"

namespace quellan {

/// The base of the rows that show a linked thing. They keep the height of their template.
class ChatLinkContainer : public ChatContainer {
protected:
    ChatLinkContainer(XLibrary* context, ChatMessage* message, std::string_view look)
        : ChatContainer(context, message, look) {
        mAutoAdjust = false;
    }

    /// Whatever the sender wrote: it need not be the id of anything.
    int linkedId() const { return mMessage->data()[linkField(ChatDataTypes{mMessage->data()["id"].toInt()})].toInt(); }
};

/// A link to an item of the catalogue.
class ChatContainerItem : public ChatLinkContainer {
public:
    ChatContainerItem(XLibrary* context, ChatMessage* message)
        : ChatLinkContainer(context, message, "tChatContainerItem") {}

protected:
    void setUp() override;
};

/// A link to a colony or a factory. A tap takes the camera there.
class ChatContainerLocation : public ChatLinkContainer {
public:
    ChatContainerLocation(XLibrary* context, ChatMessage* message)
        : ChatLinkContainer(context, message, "tChatContainerLocation") {}

protected:
    void setUp() override;
};

/// A link to a player, shown as the usual player row.
class ChatContainerPlayer : public ChatLinkContainer {
public:
    ChatContainerPlayer(XLibrary* context, ChatMessage* message)
        : ChatLinkContainer(context, message, "tChatContainerPlayer") {}

protected:
    void setUp() override;
};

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
