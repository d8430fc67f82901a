#pragma once

#include <string>
#include <string_view>

#include "system/UI/XContainer.h"

namespace quellan {

class Avatar;
class ChatChannel;

/// The tab of one channel, with its unread mark. A private channel's shows the partner.
class ChatChannelButton : public XContainer {
public:
    /// The subject is the button.
    static constexpr EventType SELECTED_EVENT = "ChatChannelButton:selected";
    /// The partner's name has arrived.
    static constexpr EventType NAMED_EVENT = "ChatChannelButton:named";

    ChatChannelButton(XLibrary* context, ChatChannel* channel);

    ChatChannel* channel() const;
    void setChannel(ChatChannel* channel);
    bool selected() const { return mSelected; }
    void setSelected(bool selected);
    void activate() { dispatchSimpleXEvent(SELECTED_EVENT, this); }

    /// Of a private channel's partner; empty until their card has arrived.
    std::string playerName() const;
    /// The channel's title, translated.
    std::string chatName() const;

protected:
    void setUp() override;
    virtual void updateDisplay();

private:
    void chooseIcon(const ChatChannel& channel);
    void onPartnerKnown();

    Weak<ChatChannel> mChannel;
    std::string_view mChannelIcon;
    std::string_view mFlag;
    Weak<Avatar> mAvatar;
    bool mSelected = false;
};

} // namespace quellan
