// The detail panel's choice among a producer's three intervals.

#include "game/habitat/HabitatBuilding.h"
#include "game/tutorial/TutorialManager.h"
#include "screens/habitat/BuildingProduction.h"
#include "screens/habitat/HabitatSelector.h"
#include "support/Numbered.h"
#include "system/locale/Loca.h"
#include "system/network/NetRequest.h"

namespace quellan {
namespace {

// The number of buttons filled here, whatever the length of the building's list. A fourth interval
// would get no button.
constexpr std::size_t INTERVAL_BUTTONS = 3;

// An interval without a length counts as yielding nothing, which avoids a division by zero.
double rewardPerSecond(const HabitatBuilding::Production& interval) {
    return interval.time > 0 ? interval.reward / interval.time : 0;
}

} // namespace

// The buttons are filled anew at each showing, so they follow the building's current list. Exactly
// one of the two blocks is visible after a call.
void HabitatSelector::showIntervalChoice(bool shown) {
    if (shown) {
        fillIntervalButtons();
    }
    setVisible("uiProductionIntervallSelectionBlock", shown);
    setVisible("uiProductionIntervallInfoBlock", !shown);
}

void HabitatSelector::fillIntervalButtons() {
    const auto intervals = mBuilding->productionList();
    for (std::size_t i = 0; i < INTERVAL_BUTTONS; ++i) {
        XDisplayObject& button = findSafe(numbered("uiBtInt", i + 1));
        // A building with fewer intervals leaves buttons over. They are hidden and skipped, since
        // reading on would run past the end of the list.
        button.setVisible(i < intervals.size());
        if (!button.visible()) {
            continue;
        }
        // The middle interval is the yardstick.
        const double base = rewardPerSecond(intervals[intervals.size() > 1 ? 1 : 0]);
        // Rates of 2, 1 and 0.5 per second show as 200, 100 and 50 percent. A single interval is
        // measured against itself, and a base of 0 gives 0 instead of dividing by it.
        const double efficiency = base > 0 ? rewardPerSecond(intervals[i]) / base : 0;
        button.setText("uiTxtSelectIntervallReward", productionText(*mBuilding, intervals[i].reward));
        button.setText("uiTxtSelectIntervallDuration", Loca::time(intervals[i].time, Loca::COUNTDOWN_HHMM));
        button.setText("uiTxtSelectIntervallEfficiency", Loca::percentage(100 * efficiency));
    }
}

// The choice closes only once the request has succeeded. After a failure it stays open, so the
// player can pick again.
void HabitatSelector::chooseInterval(std::size_t index) {
    const auto onAnswer = [this](NetRequest& request) {
        if (request.succeeded()) {
            showIntervalChoice(false);
        }
    };
    // An index without an interval does nothing at all, and the tutorial step stays unsolved too.
    if (const auto intervals = mBuilding->productionList(); index < intervals.size()) {
        TutorialManager::instance().solve(Tutorial::CHANGE_PRODUCTION_INTERVALL);
        mBuilding->changeIntervall(intervals[index].id, {this, onAnswer});
    }
}

} // namespace quellan
