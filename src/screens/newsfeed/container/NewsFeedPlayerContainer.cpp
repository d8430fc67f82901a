/*
 * Builds the feed row for news addressed to one player, choosing layout, title, text and buttons
 * by the news subtype. The constructor picks the template, setUp() lets the base prepare the row
 * and sets a title, and one branch per kind then fills in the rest. Ids are read from the news by
 * position through idAt(), and what a position holds depends on the kind. The accept buttons ask
 * the manager concerned whether the matter is already settled before they send anything.
 */
#include "screens/newsfeed/container/NewsFeedPlayerContainer.h"

#include <fmt/core.h>

#include <string_view>

#include "enums/MessageTypePlayer.h"
#include "game/guild/GuildManager.h"
#include "game/manager/FriendManager.h"
#include "game/plugins/InventoryManager.h"
#include "game/plugins/Item.h"
#include "game/world/WorldScene.h"
#include "screens/Root.h"
#include "screens/guild/GuildInfo.h"
#include "system/UI/XButton.h"
#include "system/locale/Loca.h"

namespace quellan {

namespace {

constexpr double LEVEL_UP_HEIGHT = 180;
constexpr double BONUS_TEXT_HEIGHT = 70;
constexpr std::string_view COLONY_ICON = "bt_round_white_habitat";

// Runs in the constructor's initializer list, before the base exists, so it takes the news as an
// argument and can't read mNews. Kinds without a template of their own, such as mail and
// level-ups, share the default one.
std::string_view lookOf(const News& news) {
    switch (MessageTypePlayer{news.subtype()}) {
        case MessageTypePlayer::GUILD_INVITATION:
            return "tNewsFeedPlayerGuildInviteContainer";
        case MessageTypePlayer::FRIEND_REWARD:
            return "tNewsFeedPlayerRewardContainer";
        case MessageTypePlayer::FRIEND_REQUEST:
            return "tNewsFeedPlayerFriendRequestContainer";
        case MessageTypePlayer::FRIEND_CONFIRM:
            return "tNewsFeedPlayerFriendConfirmContainer";
        case MessageTypePlayer::GIFT:
            return "tNewsFeedContainer";
        default:
            return "tNewsFeedPlayerContainer";
    }
}

} // namespace

NewsFeedPlayerContainer::NewsFeedPlayerContainer(XLibrary* context, News& news)
    : NewsFeedContainer(context, news, lookOf(news)) {}

void NewsFeedPlayerContainer::setUp() {
    NewsFeedContainer::setUp();
    const MessageTypePlayer kind{mNews->subtype()};
    // The title key is built from the kind's name, so a kind without a name gets no title. A gift
    // is left out because showGift() sets its own.
    if (kind != MessageTypePlayer::GIFT && !enumName(kind).empty()) {
        setTitle(fmt::format("SID_MESSAGEPLAYER_{}_TITLE", enumName(kind)));
    }
    switch (kind) {
        case MessageTypePlayer::MAIL:
            return showMessage(Loca::translate(mNews->text()));
        case MessageTypePlayer::COLONY_POINTS:
            setIcon(COLONY_ICON);
            return showTranslated("SID_MESSAGEPLAYER_COLONY_POINTS_MESSAGE");
        case MessageTypePlayer::GUILD_INVITATION:
            return showInvitation();
        case MessageTypePlayer::COLONY_LEVELUP:
            return showLevelUp("SID_MESSAGEPLAYER_COLONY_LEVELUP", COLONY_ICON);
        case MessageTypePlayer::FACTORY_LEVELUP:
            return showLevelUp("SID_MESSAGEPLAYER_FACTORY_LEVELUP", "bt_round_white_production");
        case MessageTypePlayer::FRIEND_REWARD:
            // The id to show is at position 1 here, while friend requests and confirmations use
            // position 0.
            showAvatar(idAt(1));
            return showTranslated("SID_MESSAGEPLAYER_FRIEND_REWARD_MESSAGE");
        case MessageTypePlayer::FRIEND_REQUEST:
            linkToPlayer(idAt(0));
            onClick("uiBtAccept", [this](XButton& button) {
                // Checked at the click, not when the row is built, because the two may have become
                // friends in between.
                if (!FriendManager::instance().isFriend(idAt(0))) {
                    FriendManager::instance().confirm(idAt(0), &button);
                }
            });
            return showTranslated("SID_MESSAGEPLAYER_FRIEND_REQUEST_MESSAGE");
        case MessageTypePlayer::FRIEND_CONFIRM:
            linkToPlayer(idAt(0));
            return showTranslated("SID_MESSAGEPLAYER_FRIEND_CONFIRM_MESSAGE");
        case MessageTypePlayer::GIFT:
            return showGift();
        // The title set above is all that this kind adds.
        case MessageTypePlayer::FRIEND_UNFRIEND:
            return;
    }
}

void NewsFeedPlayerContainer::showInvitation() {
    // Copied into a local so that the click handlers capture the number by value.
    const int guildId = idAt(1);
    showTranslated("SID_MESSAGEPLAYER_GUILD_INVITATION_MESSAGE");
    showEmblem(guildId);
    for (const std::string_view name : {"uiBtNews", "uiBtGuildLogo"}) {
        onClick(name, [guildId] { Root::addScreen(make<GuildInfo>(guildId)); });
    }
    onClick("uiBtAccept", [guildId](XButton& button) {
        // Membership of this very guild makes the click do nothing; a member of another guild
        // still sends the acceptance.
        if (GuildManager::instance().guildId() != guildId) {
            GuildManager::instance().acceptInvitation(guildId, &button);
        }
    });
}

void NewsFeedPlayerContainer::showLevelUp(std::string_view messageKey, std::string_view icon) {
    setIcon(icon);
    showTranslated(messageKey);
    setHeight(LEVEL_UP_HEIGHT);
    // The id is read while the row is set up and kept in the handler. The map is forced first, as
    // the camera target belongs to the world scene.
    onClick("uiBtNews", [id = idAt(0)] {
        gameModes().forceMap();
        WorldScene::get().setCameraTarget(id);
    });
}

void NewsFeedPlayerContainer::showGift() {
    setTitle("SID_MESSAGE_GLOBAL_GIFT");
    setIcon(NOTICE_ICON);
    if (const Item* item = InventoryManager::instance().getItem(idAt(0))) {
        showMessage(item->name() + "\n" + item->bonusText());
        // Adds to the present height, unlike showLevelUp(), which sets a fixed one: a row of 100
        // becomes 170.
        setHeight(height() + BONUS_TEXT_HEIGHT);
    } else {
        showOtherGift();
    }
}

} // namespace quellan
