/*
 * Fills a ranking row from two sources: the ranking entry gives place, points and profit, and the
 * player's card may later replace the profit with its own.
 */
#include "screens/stats/PlayerRankingContainer.h"

#include "game/manager/VCardPlayerData.h"
#include "system/locale/Loca.h"

namespace quellan {

namespace {

/// The last full hour, or the running one when that earned nothing.
Value latestProfit(const Value& profits) {
    // Index 1 is the last full hour, index 0 the running one: [50, 70] gives 70, [50, 0] gives 50.
    const int lastHour = profits[1].toInt();
    return lastHour != 0 ? Value(lastHour) : profits[0];
}

} // namespace

void PlayerRankingContainer::showEntry(const Value& entry) {
    setText("uiTxtRank", Loca::number(entry["rank"].toNumber()));
    setText("uiTxtTerraPoints", Loca::number(entry["score"].toNumber()));
    showProfit(entry.has("profit") ? entry["profit"] : latestProfit(entry["profits"]));
}

void PlayerRankingContainer::showCard(const VCardPlayerData& card) {
    // A card without profits leaves the entry's figure standing.
    if (!card.profits().empty()) {
        showProfit(latestProfit(card.profits()));
    }
    PlayerContainer::showCard(card);
}

void PlayerRankingContainer::showProfit(const Value& perHour) {
    // An unset profit clears the text instead of showing a zero.
    setText("uiTxtProfit", perHour.isSet() ? translate("SID_X_PER_HOUR", {Loca::currency(perHour.toNumber(0))}) : "");
}

} // namespace quellan
