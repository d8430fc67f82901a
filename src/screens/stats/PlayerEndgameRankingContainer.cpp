/*
 * Shows a player's place in the endgame ranking with the rewards for it, and colours the row for
 * the podium. Rewards are worked out from the place by a falling curve, not read from the entry.
 * showEntry stores the highlight and showPodium applies it, after the base class has done its
 * part.
 */
#include "screens/stats/PlayerEndgameRankingContainer.h"

#include <cmath>
#include <iterator>
#include <optional>
#include <string_view>

#include "game/profile/ProfileManager.h"
#include "support/Bounds.h"
#include "system/locale/Loca.h"

namespace quellan {

namespace {

constexpr double FIRST_PRIZE = 1000;
constexpr double STEP_PER_PLACE = 0.1;
constexpr double META_POINTS_FALLOFF = 1.2;
constexpr double TRITIUM_FALLOFF = 2;

// Place 1 gets the full 1000. At place 11 the base is 1 + 0.1 * 10 = 2, which gives 435 meta
// points and 250 tritium. Places count from 1; a 0 would yield more than the first prize.
int reward(int place, double falloff) {
    return roundToInt(FIRST_PRIZE / std::pow(1 + STEP_PER_PLACE * (place - 1), falloff));
}

// Highlights 1 to 3 pick gold, silver and bronze; any other number gives blue.
std::string_view podiumTemplate(int highlight) {
    constexpr std::string_view PODIUM[] = {"tContainerBoxGold", "tContainerBoxSilver", "tContainerBoxBronze"};
    return highlight >= 1 && highlight <= std::ssize(PODIUM) ? PODIUM[highlight - 1] : "tContainerBoxBlue";
}

} // namespace

int PlayerEndgameRankingContainer::metaPointsFor(int place) {
    return reward(place, META_POINTS_FALLOFF);
}

int PlayerEndgameRankingContainer::tritiumFor(int place) {
    return reward(place, TRITIUM_FALLOFF);
}

void PlayerEndgameRankingContainer::setContainerData(const Value& entry) {
    PlayerContainer::setContainerData(entry);
    showPodium();
}

void PlayerEndgameRankingContainer::showEntry(const Value& entry) {
    const int place = readCount(entry["rank"]);
    setText("uiTxtRank", Loca::number(entry["rank"].toNumber()));
    setText("uiTxtTerraPoints", Loca::number(entry["score"].toNumber()));
    setText("uiTxtMetaPoints", translate("SID_META", {metaPointsFor(place)}));
    setText("uiTxtMTX", translate("SID_MTX_ENDGAME", {tritiumFor(place)}));
    // A place within one colony earns nothing.
    const bool rewarded = entry.has("rank") && !entry.has("colonyFilter");
    setVisible("uiTxtMetaPoints", rewarded);
    setVisible("uiTxtMTX", rewarded);
    // An entry without a highlight clears the one before it, and showPodium then leaves the row's
    // look alone.
    mHighlight = entry.has("highlight") ? std::optional(entry["highlight"].toInt()) : std::nullopt;
}

void PlayerEndgameRankingContainer::showCard(const VCardPlayerData& card) {
    PlayerContainer::showCard(card);
    // The player's own row keeps the look that the base class gives it here.
    if (playerId() != ProfileManager::instance().id()) {
        showPodium();
    }
}

void PlayerEndgameRankingContainer::showPodium() {
    if (mHighlight) {
        findSafe("uiImgLeft").applyTemplate(podiumTemplate(*mHighlight));
    }
}

} // namespace quellan
