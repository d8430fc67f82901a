#pragma once

#include <string>
#include <string_view>

#include "enums/GuildRank.h"
#include "screens/VeskScreen.h"
#include "system/network/IRequestHandler.h"

namespace quellan {

/// A player's profile, with all that one player can do about another.
class PlayerInfo : public VeskScreen, public IRequestHandler {
public:
    explicit PlayerInfo(int playerId) : VeskScreen({.closeScreens = false}), mPlayerId(playerId) {}

    std::string_view className() const override { return "screens.player::PlayerInfo"; }

    /// Shows an item as the first (0) or second plugin; an unknown id empties the place.
    void setPlugin(int index, int itemId);

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    static constexpr int UNKNOWN = -1;

    bool isOwn() const;
    bool isInOwnGuild() const;
    bool isFriendOrAsked() const;

    void requestDetails();
    void showDetails(NetRequest& request);
    void showGuild();
    void showFigure(std::string_view button, std::string_view value, std::string_view label);
    void showGuildActions();
    void showFriendActions();
    void showIgnoreAction();

    void wireActions();
    void toggleIgnore();
    void addFriend(XButton& button);
    void removeFriend(XButton& button);
    void promote();
    void demote();
    /// Asks first about a player of that rank, for whom the step is a grave one.
    void changeRank(const Callback<>& send, GuildRank askedFrom, std::string_view title, std::string_view question,
                    std::string_view icon);
    void onRequestStart(NetRequest& request) override;
    void onRequestFinished(NetRequest& request) override;
    void invite(XButton& button);
    void openGuild();

    int mPlayerId;
    int mGuildId = UNKNOWN;
    int mColonyId = UNKNOWN;
    GuildRank mGuildRank{UNKNOWN};
    std::string mPlayerName;
    bool mRankIsCurrent = false;
};

} // namespace quellan
