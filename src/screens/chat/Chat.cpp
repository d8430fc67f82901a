/*
 * Turns the channel's messages and the answers to commands into rows of a list, and typed lines
 * and dropped objects into messages. A message does not become a row at once: addChatMessage()
 * filters and numbers it, enqueue() lets it wait, and update() makes and places a few rows per
 * frame. In the other direction, texts and links go out through deliver(). A sent text stays in
 * mUnheard until the player's own message with the same words comes back, or until a disconnection
 * returns it to the input.
 */
#include "screens/chat/Chat.h"

#include <algorithm>
#include <iterator>
#include <string>
#include <string_view>
#include <utility>

#include "game/Notices.h"
#include "game/chat/ChatManager.h"
#include "game/manager/ServerEventManager.h"
#include "game/profile/ProfileManager.h"
#include "screens/chat/container/ChatContainerSystem.h"
#include "screens/chat/container/ChatLinkContainers.h"
#include "system/UI/XList.h"
#include "system/UI/XTextInput.h"
#include "system/UI/XUIManager.h"
#include "system/UI/events/XDropEvent.h"
#include "system/config/ConfigManager.h"
#include "system/gfx/RenderManager.h"
#include "system/input/InputManager.h"

namespace quellan {

namespace {

// Spreads the cost of making rows: a waiting history of 100 messages appears over 34 frames.
constexpr int ROWS_PER_FRAME = 3;

// At least 1, because with 0 enqueue() would pop from an empty queue and place() would ask an
// empty list for its first row.
int historyLength() {
    return std::max(1, ConfigManager::settings()["chat"]["historyLength"].toInt());
}

} // namespace

Chat::Chat(XLibrary* context, ChatChannel* channel, double width)
    : XControlListener(context, templateLayout("tChat")), mChatChannel(channel), mChatWidth(width) {}

void Chat::setUp() {
    XControlListener::setUp();
    mList = findList("uiList");
    mInput = findInput("uiInput");
    onClick("uiBtOk", &Chat::send);
    onClick("uiBtCopy", &Chat::copyRows);
    registerXEventListener(mInput, XTextInput::ENTER_EVENT, &Chat::send);
    registerXEventListener(XUIManager::instance(), DROP_EVENT, &Chat::onDrop);
    registerXEventListener(ChatManager::instance(), ChatManager::IGNORE_PLAYER, &Chat::removeIgnored);
    registerXEventListener(ServerEventManager::instance(), ServerEventManager::DISCONNECTED, &Chat::takeBackUnheard);
    // Comes after the list has been found, since onSubscription() uses mList unchecked.
    mChatChannel->addChatListener(this);
    onSubscription();
}

// Starts over from the channel's history. List and queue are both emptied, or messages would
// appear twice, and the numbering begins again at 1. mUnheard is kept, so a replayed history that
// contains the line settles it too.
void Chat::onSubscription() {
    mList->clearList(true);
    mContiBuffer.clear();
    mCount = 0;
    for (ChatMessage* message : mChatChannel->history()) {
        addChatMessage(*message);
    }
}

void Chat::addChatMessage(ChatMessage& message) {
    // Tested before the filter below, so that the line counts as heard even when no row can be
    // made for it.
    if (message.playerId() == ProfileManager::instance().id() && message.message() == mUnheard) {
        mUnheard.clear();
    }
    if (ChatManager::instance().isIgnored(message.playerId()) || !RenderManager::instance().isContextValid()) {
        return;
    }
    // Only texts take a number, so links between them do not disturb the alternating colours. A
    // link of a kind without a field is dropped here, as makeLinkRow() would take it for a
    // transporter.
    if (!message.data().isSet()) {
        enqueue({&message, ++mCount});
    } else if (!linkField(ChatDataTypes{message.data()["id"].toInt()}).empty()) {
        enqueue({&message});
    }
}

void Chat::enqueue(QueuedRow row) {
    // A loop, because the limit is read afresh and may have shrunk. With a limit of 50 and 50 rows
    // waiting, the oldest goes and the new one becomes the 50th.
    while (std::ssize(mContiBuffer) >= historyLength()) {
        mContiBuffer.pop_front();
    }
    mContiBuffer.push_back(std::move(row));
}

void Chat::update() {
    for (int placed = 0; placed < ROWS_PER_FRAME && mList && !mContiBuffer.empty(); ++placed) {
        // Moved out before the pop destroys the entry. The copy holds the message until its row is
        // made.
        const QueuedRow queued = std::move(mContiBuffer.front());
        mContiBuffer.pop_front();
        place(makeRow(queued));
    }
    XControlListener::update();
}

// Tells three cases apart: a message with data is a link, one without is a text, and no message at
// all means the answer to a command. Link rows return early, without the panel's text width.
Ref<ChatRow> Chat::makeRow(const QueuedRow& queued) {
    if (queued.message && queued.message->data().isSet()) {
        return makeLinkRow(*queued.message);
    }
    Ref<ChatRow> row;
    if (queued.message) {
        const auto text = make<ChatContainer>(&context(), queued.message);
        text->setIdx(queued.number);
        row = text;
    } else {
        row = make<ChatContainerSystem>(&context(), queued.answer);
    }
    row->setWidth(mChatWidth);
    row->calcHeight();
    return row;
}

Ref<ChatRow> Chat::makeLinkRow(ChatMessage& message) {
    switch (ChatDataTypes{message.data()["id"].toInt()}) {
        case ChatDataTypes::PLUGIN:
            return make<ChatContainerItem>(&context(), &message);
        case ChatDataTypes::PLAYER:
            return make<ChatContainerPlayer>(&context(), &message);
        case ChatDataTypes::LOCATION:
            return make<ChatContainerLocation>(&context(), &message);
        default:
            return make<ChatContainerTransporter>(&context(), &message);
    }
}

void Chat::place(const Ref<ChatRow>& row) {
    // Asked before the new row changes the list. Only a reader who was at the end is taken along;
    // one who has scrolled up is not pulled down.
    const bool atEnd = mList->down();
    if (mList->length() >= historyLength()) {
        mList->getContainerAt(0)->dispose();
    }
    mList->addContainer(row);
    mList->rearrange();
    if (atEnd) {
        mList->scrollDown();
    }
}

void Chat::send() {
    if (mInput->isInitialText()) {
        if (!InputManager::instance().soonAfterLastRelease()) { // The first of two quick taps has sent the line.
            Notices::refuse("SID_SI_NO_TEXT");
        }
        return;
    }
    // A copy, since the input is cleared before the line is used, and runCommand() only views it.
    const std::string line = mInput->enteredText();
    if (line.starts_with('/')) {
        mInput->setPlainText("");
        runCommand(line);
    } else if (deliver(line)) {
        mInput->setPlainText("");
        mUnheard = line;
    }
}

// Shows the refusal itself, so callers need the result only to decide what becomes of the text. A
// channel that no longer exists counts as offline.
bool Chat::deliver(std::string_view text, const Value& link) {
    const bool sent = mChatChannel && mChatChannel->send(text, link);
    if (!sent) {
        Notices::refuse("SID_SI_CHAT_OFFLINE");
    }
    return sent;
}

/// A line may be on its way while the connection breaks.
void Chat::takeBackUnheard() {
    // Whatever the player has begun to type since then is not overwritten.
    if (!mUnheard.empty() && mInput->isInitialText()) {
        // The exchange empties mUnheard, so a second disconnection does not bring the same line
        // back.
        mInput->setPlainText(std::exchange(mUnheard, {}));
        Notices::refuse("SID_SI_CHAT_OFFLINE");
    }
}

// In the link, "id" holds the kind, and the field named by linkField() holds the id of the thing
// itself. addChatMessage() and makeLinkRow() read the kind from there.
void Chat::sendLink(ChatDataTypes kind, const Value& id) {
    if (const std::string_view field = linkField(kind); !field.empty()) {
        Value link = {{"id", kind}};
        link.set(field, id);
        deliver("", link);
    }
}

void Chat::onDrop(XDropEvent& event) {
    // The event comes from the UI manager and not from this panel, so drops that land elsewhere
    // must be sorted out.
    if (event.drag && event.drop && isDeepChild(event.drop)) {
        const Value& data = event.drag->data();
        const ChatDataTypes kind{data["type"].toInt()};
        sendLink(kind, data[linkField(kind)]);
    }
}

// Takes the rows in the list; those still waiting in mContiBuffer are left out.
void Chat::copyRows() {
    std::string text;
    for (const ChatContainer* row : mList->rows<ChatContainer>()) {
        text += row->timeString() + " " + row->message() + "\n";
    }
    ChatContainer::copyText(text);
}

void Chat::removeIgnored() {
    for (ChatContainer* row : mList->rows<ChatContainer>()) {
        if (ChatManager::instance().isIgnored(row->playerId())) {
            row->dispose();
        }
    }
    mList->rearrange();
}

} // namespace quellan
