#pragma once

#include <string_view>

#include "game/newsfeed/News.h"
#include "system/UI/XContainer.h"

namespace quellan {

class Avatar;
class VeskText;

/// A row of the news feed: picture, title, date and message. It grows when the message needs more room. Declining a
/// request only takes its row off the list, since the server knows no refusal.
class NewsFeedContainer : public XContainer {
public:
    NewsFeedContainer(XLibrary* context, News& news, std::string_view look = "tNewsFeedContainer");
    ~NewsFeedContainer() override;

    void setIcon(std::string_view image) { setImage("uiImgIcon", image); }
    void setTitle(std::string_view text) { setText("uiTxtTitle", text); }
    /// Null for a kind of row without one.
    Avatar* avatar() const;

    void update() override;

protected:
    static constexpr std::string_view NOTICE_ICON = "bt_round_white_exclamation";

    void setUp() override;

    /// The id in one of the news's parameters.
    int idAt(int index) const { return mNews->vars()[index].toInt(); }
    /// Fills the text's placeholders from the news's parameters, and its names as they arrive.
    void showTranslated(std::string_view textOrKey);
    /// Replaces the message for good.
    void showMessage(std::string_view text);
    void showAvatar(int playerId);
    /// Shows the avatar, and makes the row lead to the profile.
    void linkToPlayer(int playerId);
    void showEmblem(int guildId);
    /// For a gift that is no plugin: a shop package or an amount of something.
    void showOtherGift();

    Ref<News> mNews;

private:
    Weak<XText> mTxtMessage;
    Weak<VeskText> mMessageText;
};

} // namespace quellan
