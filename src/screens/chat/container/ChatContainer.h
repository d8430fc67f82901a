#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "game/chat/ChatMessage.h"
#include "screens/chat/container/ChatRow.h"

namespace quellan {

/// A message's row, and the base of the link rows: the time of day, the sender and the text. A tap on the text leads
/// to the web address in it, or else to the sender; one on the time copies the text.
class ChatContainer : public ChatRow {
public:
    static constexpr std::uint32_t TEXT_COLOR0 = 0xDFC463;
    static constexpr std::uint32_t TEXT_COLOR1 = 0xFFFFFF;
    static constexpr std::uint32_t TEXT_COLOR_MOD = 0xFFFF00;

    ChatContainer(XLibrary* context, ChatMessage* message, std::string_view look = "tChatContainer")
        : ChatRow(context, look), mMessage(message) {}

    /// Fills the clipboard, and says so.
    static void copyText(const std::string& text);

    int playerId() const { return mMessage->playerId(); }
    std::string timeString() const;
    /// Shows the text behind the sender's name.
    void setMessage(std::string_view text);
    void setCol(std::uint32_t color);
    /// Colours the row by its number, unless a moderator wrote it.
    void setIdx(int index);

protected:
    void setUp() override;
    void setTime(int secondsFromNow);

    Ref<ChatMessage> mMessage;

private:
    void openAddressOrSender();

    Weak<XText> mTxtTime;
    std::string mRaw;
    std::string mURL;
};

} // namespace quellan
