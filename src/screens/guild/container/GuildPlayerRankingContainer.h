#pragma once

#include <string>
#include <string_view>

#include "screens/player/PlayerContainer.h"

namespace quellan {

/// A member's row: the player, with their rank in the guild, their points and what they have collected for it.
class GuildPlayerRankingContainer : public PlayerContainer {
public:
    explicit GuildPlayerRankingContainer(XLibrary* context, std::string_view look = "tPlayerRankingContainer")
        : PlayerContainer(context, templateLayout(look)) {}

    /// By rank, and within a rank the most points first.
    std::string getSortValue(std::string_view tag) const override;

protected:
    void showEntry(const Value& member) override;

private:
    int mRank = 0;
    int mScore = 0;
};

} // namespace quellan
