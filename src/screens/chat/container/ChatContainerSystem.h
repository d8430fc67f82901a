#pragma once

#include <string>
#include <utility>

#include "screens/chat/container/ChatRow.h"

namespace quellan {

/// The answer to a slash command, which only this player sees.
class ChatContainerSystem : public ChatRow {
public:
    ChatContainerSystem(XLibrary* context, std::string text)
        : ChatRow(context, "tChatContainerSystem"), mText(std::move(text)) {}

protected:
    void setUp() override {
        ChatRow::setUp();
        setPlainText("uiTxtMessage", mText);
    }

private:
    std::string mText;
};

} // namespace quellan
