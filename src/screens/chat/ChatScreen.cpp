/*
 * Shows a list of channel tabs and the chat panel of the selected one. Before the layout has
 * loaded, channels and selection are only noted; onLoadComplete() then makes the tabs and restores
 * the selection. Every selection runs through setChannel(), which remembers the channel, marks its
 * tab and has showChat() build the panel.
 */
#include "screens/chat/ChatScreen.h"

#include <map>

#include "game/profile/ProfileManager.h"
#include "screens/TextFitting.h"
#include "screens/chat/Chat.h"
#include "screens/chat/ChatGuildChannelButton.h"
#include "system/UI/XList.h"

namespace quellan {

namespace {

constexpr double CHAT_WIDTH = 650;

/// The selections, which outlast the screens.
struct LastChannels : BaseObject, Singleton<LastChannels> {
    // By Kind. The pointers are weak, so remembering a channel does not keep it alive.
    std::map<int, Weak<ChatChannel>> byKind;
};

} // namespace

ChatScreen::ChatScreen(Kind kind, const Channels& channels)
    : VeskScreen({.closeable = false, .closeScreens = false}), mKind(kind), mChannels(channels) {}

void ChatScreen::setUp() {
    VeskScreen::setUp();
    disableTransitions();
    load("ChatScreen.xml");
    onClick("uiBtDelete", &ChatScreen::deleteChannel);
}

void ChatScreen::onLoadComplete() {
    VeskScreen::onLoadComplete();
    mChannelList = findList("uiListChannels");
    for (ChatChannel* channel : mChannels) {
        // The channel may have gone while the layout was loading.
        if (channel) {
            addButton(make<ChatChannelButton>(this, channel));
        }
    }
    setChannel(lastChannel());
    // The remembered channel may be gone or have no tab on this screen. Then no tab has been
    // selected, and the first one steps in.
    if (const auto buttons = mChannelList->rows<ChatChannelButton>(); !mSelectedConti && !buttons.empty()) {
        setChannel(buttons.front()->channel());
    }
}

ChatChannelButton* ChatScreen::addChannel(ChatChannel* channel) {
    // Without a list there is nowhere to put a tab; onLoadComplete() makes it from mChannels.
    if (!mChannelList) {
        mChannels.emplace_back(channel);
        return nullptr;
    }
    // The guild's tab needs the button that changes its channel when the player changes guilds.
    if (channel->name().starts_with("guild")) {
        return addButton(make<ChatGuildChannelButton>(this, channel));
    }
    return addButton(make<ChatChannelButton>(this, channel));
}

ChatChannelButton* ChatScreen::addButton(const Ref<ChatChannelButton>& button) {
    // Asks the button for its channel at the time of the click, since a guild button may have been
    // given another one meanwhile.
    registerXEventListener(button, ChatChannelButton::SELECTED_EVENT,
                           [this](XEvent& event) { setChannel(event.subjectAs<ChatChannelButton>()->channel()); });
    registerXEventListener(button, ChatChannelButton::NAMED_EVENT, &ChatScreen::showNames);
    return mChannelList->addContainer(button);
}

ChatChannel* ChatScreen::lastChannel() const {
    return LastChannels::instance().byKind[static_cast<int>(mKind)];
}

// Remembers the channel before anything else, so that a call during loading takes effect in
// onLoadComplete(). Null clears the memory but leaves the shown panel as it is.
void ChatScreen::setChannel(ChatChannel* channel) {
    LastChannels::instance().byKind[static_cast<int>(mKind)] = channel;
    if (!channel || !mChannelList) {
        return;
    }
    setVisible("uiChatOption", channel->isPrivate());
    for (ChatChannelButton* button : mChannelList->rows<ChatChannelButton>()) {
        // Visits each tab, so that the one selected before is unmarked as well.
        button->setSelected(button->channel() == channel);
        if (button->selected()) {
            mSelectedConti = button;
            showChat(*button);
        }
    }
}

void ChatScreen::showChat(const ChatChannelButton& button) {
    XDisplayObject& area = findSafe("uiChatContainer");
    // The panel is not reused: each selection makes a new one, which fills itself from the
    // channel's history.
    area.removeChildren();
    area.addChild(make<Chat>(this, button.channel(), CHAT_WIDTH));
    showNames();
}

void ChatScreen::showNames() {
    // The event may come from any tab, but the names are those of the selected one.
    if (const ChatChannelButton* button = mSelectedConti) {
        setPlainText("uiTxtMenu", button->chatName());
        setPlainText("uiTxtChatName", button->playerName());
        // The full texts have just been set again, so a shorter name does not inherit an earlier
        // cut.
        shortenToFit(findText("uiTxtMenu"));
        shortenToFit(findText("uiTxtChatName"));
    }
}

// The left block hears that the channel is gone, and closes.
void ChatScreen::deleteChannel() {
    if (ChatChannel* channel = lastChannel()) {
        // Unsubscribes first, while the channel still exists.
        channel->unsubscribe(ProfileManager::instance().id());
        channel->dispose();
    }
}

} // namespace quellan
