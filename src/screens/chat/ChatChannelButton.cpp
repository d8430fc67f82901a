/*
 * Shows one channel as a tab with icon, flag, tooltip and unread mark. The icon is chosen once
 * during setup; after that, updateDisplay() redraws everything from the current state whenever the
 * selection, the channel or its unread messages change. A private channel's title depends on the
 * partner's name, which the avatar delivers later and NAMED_EVENT passes on.
 */
#include "screens/chat/ChatChannelButton.h"

#include <fmt/core.h>

#include <string>

#include "game/chat/ChatManager.h"
#include "screens/player/Avatar.h"
#include "support/Text.h"

namespace quellan {

ChatChannelButton::ChatChannelButton(XLibrary* context, ChatChannel* channel)
    : XContainer(context, templateLayout("tChatChannelButton")), mChannel(channel) {}

void ChatChannelButton::setUp() {
    XContainer::setUp();
    // Must come before setChannel(), whose updateDisplay() builds the image name from the icon.
    chooseIcon(*mChannel);
    setChannel(mChannel);
    onClick("uiBtChannel", &ChatChannelButton::activate);
}

// The order decides: a channel that is neither global, nor the colony's, nor private is taken for
// the guild's.
void ChatChannelButton::chooseIcon(const ChatChannel& channel) {
    if (channel.name() == ChatManager::CHANNEL_GLOBAL || channel.name() == ChatManager::CHANNEL_GLOBAL_DE) {
        mChannelIcon = "global";
        mFlag = channel.name() == ChatManager::CHANNEL_GLOBAL ? "en-US" : "de-DE";
    } else if (channel.name() == ChatManager::instance().colonyChannelName()) {
        mChannelIcon = "Colony";
    } else if (channel.isPrivate()) {
        mChannelIcon = "private";
        mAvatar = findSafe("uiImgBg").addChild(make<Avatar>(&context(), templateLayout("tChatPartner")));
        // Registered before the player is set, so the event is heard even if the data should be
        // there at once.
        registerXEventListener(mAvatar, Avatar::PLAYER_DATA_EVENT, &ChatChannelButton::onPartnerKnown);
        mAvatar->setPlayerId(channel.partnerId());
    } else {
        mChannelIcon = "guild";
    }
}

void ChatChannelButton::onPartnerKnown() {
    updateDisplay();
    dispatchSimpleXEvent(NAMED_EVENT);
}

ChatChannel* ChatChannelButton::channel() const {
    return mChannel;
}

void ChatChannelButton::setChannel(ChatChannel* channel) {
    // Lets go of the old channel first, or its unread messages would go on redrawing this tab.
    releaseXEventListeners(mChannel);
    mChannel = channel;
    registerXEventListener(mChannel, ChatChannel::CHAT_UNREAD_MESSAGE_CHANGE, &ChatChannelButton::updateDisplay);
    updateDisplay();
}

void ChatChannelButton::setSelected(bool selected) {
    mSelected = selected;
    updateDisplay();
}

void ChatChannelButton::updateDisplay() {
    // A selected global channel gives "ui_chatlist_global_blue", an unselected one
    // "ui_chatlist_global".
    setImage("uiImgBg", fmt::format("ui_chatlist_{}{}", mChannelIcon, mSelected ? "_blue" : ""));
    setTooltip(chatName());
    if (!mFlag.empty()) {
        setImage("uiImgCountry", fmt::format("flag_{}", mFlag));
    }
    setVisible("uiImgCountry", !mFlag.empty());
    setVisible("uiImgNotification", mChannel && mChannel->hasUnreadMessages());
}

std::string ChatChannelButton::playerName() const {
    return mAvatar ? mAvatar->playerName() : "";
}

std::string ChatChannelButton::chatName() const {
    const std::string partner = playerName();
    // Without a partner's name the icon supplies the key: "guild" gives "SID_CHAT_GUILD". A
    // private channel is "SID_CHAT_PRIVATE" until the name arrives.
    return partner.empty() ? translate("SID_CHAT_" + toUpperCase(mChannelIcon))
                           : translate("SID_CHAT_PRIVATE_WITH", {partner});
}

} // namespace quellan
