#pragma once

#include <optional>

#include "screens/player/PlayerContainer.h"

namespace quellan {

/// A player's row in the ranking at the end of a round, with the rewards that the place earns.
class PlayerEndgameRankingContainer : public PooledRow<PlayerEndgameRankingContainer, PlayerContainer> {
public:
    explicit PlayerEndgameRankingContainer(XLibrary* context) : PooledRow(context, "tPlayerEndgameRankingContainer") {}

    static int metaPointsFor(int place);
    static int tritiumFor(int place);

    void setContainerData(const Value& entry);

protected:
    void showEntry(const Value& entry) override;
    void showCard(const VCardPlayerData& card) override;

private:
    void showPodium();

    std::optional<int> mHighlight;
};

} // namespace quellan
