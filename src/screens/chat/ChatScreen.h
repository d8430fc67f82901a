#pragma once

#include <string_view>
#include <vector>

#include "screens/VeskScreen.h"

namespace quellan {

class ChatChannel;
class ChatChannelButton;

/// A row of channel tabs above the panel of the selected channel. Each kind of screen remembers its selection.
class ChatScreen : public VeskScreen {
public:
    using Channels = std::vector<Weak<ChatChannel>>;

    /// Gives the channel's tab, or null while the layout is loading.
    ChatChannelButton* addChannel(ChatChannel* channel);
    /// Shows the channel, at once or when the layout has loaded.
    void setChannel(ChatChannel* channel);
    ChatChannel* lastChannel() const;

protected:
    enum class Kind { GLOBAL, PERSONAL };

    ChatScreen(Kind kind, const Channels& channels);

    void setUp() override;
    void onLoadComplete() override;

private:
    ChatChannelButton* addButton(const Ref<ChatChannelButton>& button);
    void showChat(const ChatChannelButton& button);
    void showNames();
    void deleteChannel();

    Kind mKind;
    Channels mChannels; ///< those that get a tab when the layout has loaded
    Weak<XList> mChannelList;
    Weak<ChatChannelButton> mSelectedConti;
};

/// The public channels: those of the languages, and the home colony's.
class GlobalChatScreen : public ChatScreen {
public:
    explicit GlobalChatScreen(const Channels& channels) : ChatScreen(Kind::GLOBAL, channels) {}

    std::string_view className() const override { return "screens.chat::GlobalChatScreen"; }
};

/// The guild's channel and the private ones.
class PersonalChatScreen : public ChatScreen {
public:
    explicit PersonalChatScreen(const Channels& channels) : ChatScreen(Kind::PERSONAL, channels) {}

    std::string_view className() const override { return "screens.chat::PersonalChatScreen"; }
};

} // namespace quellan
