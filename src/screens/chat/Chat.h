#pragma once

#include <deque>
#include <string>
#include <string_view>

#include "game/chat/ChatChannel.h"
#include "game/chat/ChatDataTypes.h"
#include "system/UI/XControlListener.h"

namespace quellan {

class ChatRow;
struct XDropEvent;

/// The panel of one channel: its messages, and a line for texts and slash commands. What is dragged onto it is sent as
/// a link. It fills its parent, whose layout must import LibraryChat.xml.
///
/// The commands are in ChatCommands.cpp.
class Chat : public XControlListener, public IChatListener {
public:
    static constexpr double DEFAULT_WIDTH = 680;

    /// The width is that of the text rows.
    Chat(XLibrary* context, ChatChannel* channel, double width = DEFAULT_WIDTH);

    void addChatMessage(ChatMessage& message) override;
    void onSubscription() override;
    void update() override;

protected:
    void setUp() override;

private:
    /// A row to come. It is made only when its turn has come, so a flood of messages costs no more than a history.
    struct QueuedRow {
        Ref<ChatMessage> message; ///< empty for the answer to a command
        int number = 0;           ///< of a text
        std::string answer{};
    };

    void enqueue(QueuedRow row);
    Ref<ChatRow> makeRow(const QueuedRow& queued);
    Ref<ChatRow> makeLinkRow(ChatMessage& message);
    void place(const Ref<ChatRow>& row);
    void send();
    bool deliver(std::string_view text, const Value& link = nullptr);
    void takeBackUnheard();
    void sendLink(ChatDataTypes kind, const Value& id);
    void onDrop(XDropEvent& event);
    void copyRows();
    void removeIgnored();

    void runCommand(std::string_view line);
    void runLinkCommand(std::string_view command, std::string_view id);
    void answer(std::string text);

    Weak<ChatChannel> mChatChannel;
    double mChatWidth;
    Weak<XList> mList;
    Weak<XTextInput> mInput;
    /// The last line sent, until the server has sent it round.
    std::string mUnheard;
    int mCount = 0;
    std::deque<QueuedRow> mContiBuffer;
};

} // namespace quellan
