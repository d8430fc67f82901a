#pragma once

#include "screens/player/PlayerContainer.h"

namespace quellan {

/// A player's row in a ranking: place, points and revenue. Its template is in LibraryRanking.xml.
class PlayerRankingContainer : public PooledRow<PlayerRankingContainer, PlayerContainer> {
public:
    explicit PlayerRankingContainer(XLibrary* context) : PooledRow(context, "tPlayerRankingContainer") {}

protected:
    void showEntry(const Value& entry) override;
    void showCard(const VCardPlayerData& card) override;

private:
    void showProfit(const Value& perHour);
};

} // namespace quellan
