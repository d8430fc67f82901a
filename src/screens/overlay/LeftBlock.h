#pragma once

#include <string_view>
#include <vector>

#include "screens/overlay/SideBlock.h"

namespace quellan {

class ChatChannel;

/// The block at the left edge, which shows one social panel at a time: a chat, the news or the friends. It keeps the
/// two lists of channels that the chat screens show, and carries the era's card below its tabs.
class LeftBlock : public SideBlock {
public:
    enum ComState { STATE_NONE, STATE_GLOBAL_CHAT, STATE_PERSONAL_CHAT, STATE_NEWSFEED, STATE_FRIENDS };
    using Channels = std::vector<Weak<ChatChannel>>;

    LeftBlock();

    std::string_view className() const override { return "screens.overlay::LeftBlock"; }

    ComState comState() const { return static_cast<ComState>(openTab()); }
    /// Opens the panel; `STATE_NONE`, or the one that is open, closes the block.
    void setComState(ComState state) { toggleTab(state); }
    /// Opens the chat that lists the channel, and shows it there.
    void openChat(ChatChannel* channel);

    const Channels& globalChannels() const { return mGlobalChannels; }
    const Channels& personalChannels() const { return mPersonalChannels; }
    void addChannel(ChatChannel* channel, bool global = true);
    /// Always closes the block.
    void removeChannel(ChatChannel* channel);

    /// Shows or hides a panel's button; the global chat's always stays.
    void enableOption(ComState panel, bool enable = true);
    void rearrange() override;

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void addFirstChannels();
    void listen();
    void updateChatButtons();
    void updateFriendsButton();
    void updateNewsButton();
    void onNewChannel(XEvent& event);
    void onHomeColonyChange();
    void onNewNews(XEvent& event);
    void onReadNews();

    Weak<XDisplayObject> mPhaseBlock;
    Weak<ChatChannel> mColonyChatChannel;
    Channels mGlobalChannels;
    Channels mPersonalChannels;
};

} // namespace quellan
