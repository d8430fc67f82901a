#include "screens/overlay/LeftBlock.h"

#include <fmt/core.h>

#include <algorithm>

#include "enums/MessageTypePlayer.h"
#include "game/chat/ChatManager.h"
#include "game/guild/GuildManager.h"
#include "game/newsfeed/NewsFeedManager.h"
#include "game/profile/ProfileManager.h"
#include "game/world/entities/Colony.h"
#include "game/world/entities/Factory.h"
#include "screens/chat/ChatScreen.h"
#include "screens/newsfeed/NewsFeed.h"
#include "screens/overlay/PhaseBlock.h"
#include "screens/player/FriendList.h"
#include "system/locale/LocalisationManager.h"

namespace quellan {

namespace {

constexpr double BLOCK_WIDTH = 700;

bool lists(const LeftBlock::Channels& channels, const ChatChannel* channel) {
    return std::ranges::any_of(channels, [&](const auto& listed) { return listed.get() == channel; });
}

bool hasUnread(const LeftBlock::Channels& channels) {
    return std::ranges::any_of(channels, [](ChatChannel* channel) { return channel && channel->hasUnreadMessages(); });
}

Location* levelledUpLocation(const News& news) {
    const int id = news.vars()[0].toInt();
    switch (news.type() == MessageType::PLAYER ? MessageTypePlayer{news.subtype()} : MessageTypePlayer{}) {
        case MessageTypePlayer::COLONY_LEVELUP:
            return Colony::find(id);
        case MessageTypePlayer::FACTORY_LEVELUP:
            return Factory::find(id);
        default:
            return nullptr;
    }
}

} // namespace

LeftBlock::LeftBlock() : SideBlock(BLOCK_WIDTH, "ui_closelist_left") {}

void LeftBlock::setUp() {
    SideBlock::setUp();
    ChatManager::instance().colonyChannel(); // subscribes while the layout loads
    load("LeftBlock.xml");
    addTab(STATE_GLOBAL_CHAT, "uiBtChatButton", "ui_chatlist",
           [this] { return make<GlobalChatScreen>(mGlobalChannels); });
    addTab(STATE_PERSONAL_CHAT, "uiBtPersonalChatButton", "ui_chatlist_personal",
           [this] { return make<PersonalChatScreen>(mPersonalChannels); });
    addTab(STATE_FRIENDS, "uiBtFriendlist", "ui_chatlist_friends", [] { return make<FriendList>(); });
    addTab(STATE_NEWSFEED, "uiBtRssButton", "ui_timelinelist", [] { return make<NewsFeed>(); });
}

void LeftBlock::onLoadComplete() {
    setHost("uiLeftBlockContent");
    mPhaseBlock = findSafe("uiLeftblock").addChild(make<PhaseBlock>());
    SideBlock::onLoadComplete();
    addFirstChannels();
    listen();
    updateFriendsButton();
    updateNewsButton();
    rearrange();
}

void LeftBlock::addFirstChannels() {
    ChatManager& chat = ChatManager::instance();
    const bool german = LocalisationManager::instance().language() == Languages::GERMAN;
    addChannel(&chat.getChannel(german ? ChatManager::CHANNEL_GLOBAL_DE : ChatManager::CHANNEL_GLOBAL));
    addChannel(&chat.getChannel(german ? ChatManager::CHANNEL_GLOBAL : ChatManager::CHANNEL_GLOBAL_DE));
    mColonyChatChannel = &chat.colonyChannel();
    addChannel(mColonyChatChannel);

    addChannel(GuildManager::instance().chatChannel(), false);
    for (const auto& [name, channel] : chat.channels()) {
        if (channel->isPrivate()) {
            addChannel(channel, false);
        }
    }
}

void LeftBlock::listen() {
    NewsFeedManager& news = NewsFeedManager::instance();
    registerXEventListener(news, NewsFeedManager::NEW_NEWS, &LeftBlock::onNewNews);
    registerXEventListener(news, NewsFeedManager::READ_NEWS, &LeftBlock::onReadNews);
    registerXEventListener(news, NewsFeedManager::NEWS_UPDATE, &LeftBlock::updateNewsButton);
    registerXEventListener(GuildManager::instance(), GuildManager::EVENT_JOIN_GUILD,
                           [this] { addChannel(GuildManager::instance().chatChannel(), false); });
    registerXEventListener(ChatManager::instance(), ChatManager::NEW_CHANNEL, &LeftBlock::onNewChannel);
    registerXEventListener(ChatManager::instance(), ChatManager::REMOVE_CHANNEL,
                           [this](XEvent& event) { removeChannel(event.subjectAs<ChatChannel>()); });
    ProfileManager& profile = ProfileManager::instance();
    registerXEventListener(profile, ProfileManager::REGISTER_EVENT, &LeftBlock::updateFriendsButton);
    registerXEventListener(profile, ProfileManager::HOME_COLONY_CHANGE, &LeftBlock::onHomeColonyChange);
}

void LeftBlock::openChat(ChatChannel* channel) {
    const ComState chat = lists(mGlobalChannels, channel)     ? STATE_GLOBAL_CHAT
                          : lists(mPersonalChannels, channel) ? STATE_PERSONAL_CHAT
                                                              : comState();
    if (chat != comState()) {
        setComState(chat);
    }
    if (auto* screen = as<ChatScreen>(panel())) {
        screen->setChannel(channel);
    }
}

void LeftBlock::addChannel(ChatChannel* channel, bool global) {
    if (!channel) {
        return;
    }
    registerXEventListener(channel, ChatChannel::CHAT_UNREAD_MESSAGE_CHANGE, &LeftBlock::updateChatButtons);
    if (Channels& channels = global ? mGlobalChannels : mPersonalChannels; !lists(channels, channel)) {
        channels.emplace_back(channel);
        if (comState() == (global ? STATE_GLOBAL_CHAT : STATE_PERSONAL_CHAT)) {
            as<ChatScreen>(panel())->addChannel(channel);
        }
    }
    updateChatButtons();
}

void LeftBlock::removeChannel(ChatChannel* channel) {
    releaseXEventListeners(channel);
    for (Channels* channels : {&mGlobalChannels, &mPersonalChannels}) {
        std::erase_if(*channels, [&](const auto& listed) { return !listed || listed.get() == channel; });
    }
    updateChatButtons();
    setComState(STATE_NONE);
}

void LeftBlock::onNewChannel(XEvent& event) {
    auto* channel = event.subjectAs<ChatChannel>();
    // By its name, because the guild learns of its channel only after this announcement.
    if (channel->isPrivate() || channel->name() == fmt::format("guild-{}", GuildManager::instance().guildId())) {
        addChannel(channel, false);
    }
}

void LeftBlock::onHomeColonyChange() {
    removeChannel(mColonyChatChannel);
    mColonyChatChannel = &ChatManager::instance().colonyChannel();
    addChannel(mColonyChatChannel);
    openChat(mColonyChatChannel);
}

void LeftBlock::updateChatButtons() {
    enableOption(STATE_PERSONAL_CHAT, !mPersonalChannels.empty());
    setVisible("uiChatNotification", hasUnread(mGlobalChannels));
    setVisible("uiImgPersonalChatNotification", hasUnread(mPersonalChannels));
}

void LeftBlock::onNewNews(XEvent& event) {
    setVisible("uiNewsFeedNotification", true);
    if (Location* location = levelledUpLocation(*event.subjectAs<News>())) {
        location->updateData();
    }
}

void LeftBlock::onReadNews() {
    setVisible("uiNewsFeedNotification", NewsFeedManager::instance().numUnreadNewsfeedTypes() > 0);
}

void LeftBlock::updateNewsButton() {
    enableOption(STATE_NEWSFEED, NewsFeedManager::instance().numPersonalNews() > 0);
}

void LeftBlock::updateFriendsButton() {
    enableOption(STATE_FRIENDS, ProfileManager::instance().registered());
}

void LeftBlock::enableOption(ComState panel, bool enable) {
    if (panel > STATE_GLOBAL_CHAT) {
        showTab(panel, enable);
    }
}

void LeftBlock::rearrange() {
    const double end = stack();
    if (mPhaseBlock) {
        mPhaseBlock->setY(end);
    }
}

} // namespace quellan
