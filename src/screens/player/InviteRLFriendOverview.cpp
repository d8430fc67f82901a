/*
 * Shows what inviting others earns, and the player's link. The rewards come from the settings and
 * need no answer from the server, while the link is filled in when its request has been answered.
 */
#include "screens/player/InviteRLFriendOverview.h"

#include "game/profile/ProfileManager.h"
#include "system/config/ConfigManager.h"
#include "system/locale/Loca.h"
#include "system/network/NetRequest.h"

#include <fmt/core.h>

#include <string>

namespace quellan {

void InviteRLFriendOverview::setUp() {
    VeskScreen::setUp();
    trackPageView();
    block();
    load("InviteRLFriendOverview.xml");
}

void InviteRLFriendOverview::onLoadComplete() {
    VeskScreen::onLoadComplete();
    call("friends/reflink", Value::object(), &InviteRLFriendOverview::showLink);
    showRewards();
}

void InviteRLFriendOverview::showRewards() {
    const Value& rewards = ConfigManager::settings()["friends"];
    // The setting is a fraction, so 0.05 becomes 5 for both texts below.
    const double percent = rewards["paymentRewardPercent"].toNumber() * 100;
    const std::string tritium = " " + translate("SID_MTX");
    setText("uiTextRewardTp1",
            Loca::number(rewards["registerPointsReward"].toNumber()) + " " + translate("SID_POINTS"));
    setText("uiTextRewardTritium1", Loca::number(rewards["activePlayerRewardMtx"].toNumber()) + tritium);
    setText("uiTextRewardTritium2", Loca::percentage(percent) + tritium);
    setText("uiTextRewardTritiumLabel2",
            translate("SID_RL_INVITE_REWARD_TRITIUM_2", {rewards["holdPayoutDays"], percent}));
}

void InviteRLFriendOverview::showLink(NetRequest& request) {
    // The colony is appended with "&", so the link from the server must already have a query part
    // for it to join.
    setPlainText("uiInputInviteLink", fmt::format("{}&colony={}", request.data()["link"].toText(),
                                                  ProfileManager::instance().homeColonyId()));
}

} // namespace quellan
