/*
 * Gives each kind of guild news its layout, texts and reaction to a press. The layout is chosen
 * from the subtype at construction, and setUp() then fills it through three helpers:
 * showMemberNews() for news about a player, showTitled() for news with a title of its own, and
 * showMajority() for news about a location. Accepting an application waits until the guild data
 * has settled and then checks the member list before asking the server.
 */
#include "screens/newsfeed/container/NewsFeedGuildContainer.h"

#include <algorithm>
#include <string>
#include <string_view>

#include "enums/MessageTypeGuild.h"
#include "game/guild/GuildManager.h"
#include "game/world/WorldScene.h"
#include "game/world/entities/Location.h"
#include "screens/GameModes.h"
#include "system/UI/XButton.h"
#include "system/network/CopyKeeper.h"

namespace quellan {

namespace {

// Takes the news as an argument because it runs before the base class is constructed, when mNews
// does not exist yet. Only the layout for applications is chosen for its yes and no buttons;
// subtypes not named here share the ordinary one.
std::string_view lookOf(const News& news) {
    switch (MessageTypeGuild{news.subtype()}) {
        case MessageTypeGuild::APPLIED:
            return "tNewsFeedGuildYesNoContainer";
        case MessageTypeGuild::LOST_MAJORITY:
            return "tNewsFeedGuildLostMajorityContainer";
        case MessageTypeGuild::GOT_MAJORITY:
            return "tNewsFeedGuildGotMajorityContainer";
        default:
            return "tNewsFeedGuildContainer";
    }
}

} // namespace

NewsFeedGuildContainer::NewsFeedGuildContainer(XLibrary* context, News& news)
    : NewsFeedContainer(context, news, lookOf(news)) {}

void NewsFeedGuildContainer::setUp() {
    NewsFeedContainer::setUp();
    // A general title that showTitled() overwrites for some subtypes. A subtype without a case
    // below keeps it and gets no message.
    setTitle("SID_GUILD_NEWS");
    switch (MessageTypeGuild{mNews->subtype()}) {
        case MessageTypeGuild::APPLIED:
            onClick("uiBtAccept", [this](XButton& button) {
                // An earlier press may have been answered, and the new list of members still be on its way.
                CopyKeeper::instance().whenSettled(Copies::GUILD, {&button, [this, &button] { accept(button); }});
            });
            return showMemberNews("SID_MESSAGEGUILD_APPLIED", idAt(0));
        case MessageTypeGuild::APPLICATION_ACCEPTED:
            return showMemberNews("SID_MESSAGEGUILD_APPLICATION_ACCEPTED", idAt(0));
        case MessageTypeGuild::INVITED:
            // An invitation carries the player to show in parameter 1, unlike the other member
            // news, which use parameter 0.
            return showMemberNews("SID_MESSAGEGUILD_INVITED_MESSAGE", idAt(1));
        case MessageTypeGuild::INVITATION_ACCEPTED:
            return showMemberNews("SID_MESSAGEGUILD_INVITATION_ACCEPTED", idAt(0));
        case MessageTypeGuild::LEFT_GUILD:
            return showMemberNews("SID_MESSAGEGUILD_LEFT_GUILD", idAt(0));
        case MessageTypeGuild::GUILD_LEVELUP:
            // The emblem is that of the player's own guild, not of an id in the news.
            showEmblem(GuildManager::instance().guildId());
            return showTitled("SID_MESSAGEGUILD_GUILD_LEVELUP");
        case MessageTypeGuild::LOST_MAJORITY:
            return showMajority("SID_MESSAGEGUILD_GUILD_LOST_MAJORITY");
        case MessageTypeGuild::GOT_MAJORITY:
            return showMajority("SID_MESSAGEGUILD_GUILD_GOT_MAJORITY");
        case MessageTypeGuild::INACTIVE_CHAIR_REMOVED:
            // Only the picture is set here; unlike linkToPlayer(), this does not make the row open
            // the profile.
            showAvatar(idAt(0));
            return showTitled("SID_MESSAGEGUILD_INACTIVE_CHAIR_REMOVED");
        case MessageTypeGuild::NEW_CHAIR:
            showAvatar(idAt(0));
            return showTitled("SID_MESSAGEGUILD_NEW_CHAIR");
    }
}

void NewsFeedGuildContainer::accept(XButton& button) {
    GuildManager& guild = GuildManager::instance();
    // An applicant who is already in the member list is not accepted again, so a repeated press
    // sends nothing once the new list is there.
    if (std::ranges::count(guild.members(), idAt(0), &GuildMember::id) == 0) {
        guild.acceptPlayer(idAt(0), {}, &button);
    }
}

void NewsFeedGuildContainer::showMemberNews(std::string_view messageKey, int playerId) {
    showTranslated(messageKey);
    linkToPlayer(playerId);
}

// Builds both keys from one stem: SID_MESSAGEGUILD_NEW_CHAIR leads to
// SID_MESSAGEGUILD_NEW_CHAIR_TITLE and SID_MESSAGEGUILD_NEW_CHAIR_MESSAGE, so both texts must
// exist.
void NewsFeedGuildContainer::showTitled(const std::string& keyStem) {
    setTitle(keyStem + "_TITLE");
    showTranslated(keyStem + "_MESSAGE");
}

void NewsFeedGuildContainer::showMajority(const std::string& keyStem) {
    showTitled(keyStem);
    setIcon("icon_white_factory");
    // The handler keeps the id and looks the location up at the press, as it may no longer exist
    // by then; in that case nothing happens.
    onClick("uiBtNews", [id = idAt(0)] {
        if (Location* location = Location::find(id)) {
            // The map has to be the active mode before the camera is moved and the selector opened
            // on it.
            gameModes().forceMap();
            WorldScene::get().setCameraTarget(id);
            location->openSelector();
        }
    });
}

} // namespace quellan
