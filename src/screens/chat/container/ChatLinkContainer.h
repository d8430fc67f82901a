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

} // namespace quellan
