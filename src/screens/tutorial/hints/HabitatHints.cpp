/*
 * Decides which advice about buildings and research holds, from the habitat's buildings, the
 * player's money and points, and the limits set by the bonuses. The helpers separate two
 * questions: whether a building can grow at all, and whether a construction could start now. Only
 * the research check stores a result, the chosen tech in `TutorialTargets`; the others just
 * answer, and texts and tutorials are worked out again when asked for.
 */
#include "screens/tutorial/hints/HabitatHints.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "game/habitat/HabitatBuilding.h"
#include "game/habitat/HabitatManager.h"
#include "game/habitat/HabitatView.h"
#include "game/profile/BonusManager.h"
#include "game/research/ResearchManager.h"
#include "game/research/ResearchView.h"
#include "game/research/Tech.h"
#include "screens/tutorial/TutorialTargets.h"
#include "screens/tutorial/steps/HabitatSteps.h"
#include "support/Bounds.h"
#include "system/config/ConfigManager.h"

namespace quellan::hints {

namespace {

/// With this share of the limit in store, research points should be spent even if they complete nothing.
constexpr double NEAR_RESEARCH_LIMIT = 0.4;

template <class Test>
bool anyBuilding(const HabitatView& view, Test passes) {
    return std::ranges::any_of(view.getBuildings(),
                               [&](const Ref<HabitatBuilding>& building) { return passes(*building); });
}

/// Whatever it costs.
bool canGrow(const HabitatBuilding* building) {
    // Null gives false, so a result of `getBuilding()` can be passed on untested.
    return building && !building->maxed() && !building->underConstruction();
}

int freeParallelUpgrades(const HabitatView& view) {
    // With a plus account, a setting of 2 and one construction running, 2 - 1 = 1 is free; without
    // the account it is 1 - 1 = 0.
    const int withPlus = readCount(ConfigManager::settings()["plusAccount"]["numberOfParallelUpgrades"]);
    return (profile().plusAccout() ? withPlus : 1) - view.currentConstructions();
}

bool isOpen(const Tech& tech) {
    return tech.phase() == era() && tech.researchable() && !tech.researched();
}

/// The open tech that follows the one last researched, or null.
const Tech* nextTech(const ResearchView& view) {
    // Takes the first match in the view's order. Techs without a predecessor are passed over.
    for (const Ref<Tech>& tech : view.techs()) {
        if (tech->id() > view.lastTechId() && !tech->previous().empty() && isOpen(*tech)) {
            return tech;
        }
    }
    return nullptr;
}

/// Where the player's points should go now, or null.
const Tech* techToResearch(const ResearchView& view) {
    // With a limit of 1,000, the player is near it from 400 points on, and the last tech goes
    // first if it is still open. With 150 points, a next tech that needs 500 is chosen once 350
    // are invested, as 350 + 150 completes it; at 300 the result is null. Fractions are cut off
    // first, so 399.9 is not near.
    const double points = std::trunc(profile().research());
    const bool nearLimit = points >= NEAR_RESEARCH_LIMIT * BonusManager::instance().researchLimit();
    if (const Tech* last = view.getTech(view.lastTechId()); last && isOpen(*last) && nearLimit) {
        return last;
    }
    const Tech* next = nextTech(view);
    return next && (nearLimit || next->invested() + points >= next->needed()) ? next : nullptr;
}

} // namespace

bool HintBuildBuilding::check() {
    const HabitatBuilding* building = habitatView().getBuilding(mBuildingType);
    const bool missing = !building || (building->level() == 0 && !building->underConstruction());
    return missing && wholeMoney() >= HabitatManager::getPrice(mBuildingType) && habitatView().freeConstructionSlot();
}

// The exact price is enough, but only in whole money: 499.8 does not pay for 500.
bool HintUpgradeBuilding::canUpgrade() const {
    const HabitatBuilding* building = habitatView().getBuilding(mBuildingType);
    return canGrow(building) && building->price() <= wholeMoney() && habitatView().freeConstructionSlot();
}

BaseHint::TutorialClass HintUpgradeBank::tutorialClass() const {
    return canUpgrade() ? BaseHint::tutorialClass() : nullptr;
}

bool HintMoneyLimit::check() {
    return money() > BonusManager::instance().moneyLimit();
}

bool HintMoneyLimit::bankCanGrow() {
    const HabitatBuilding* bank = habitatView().getBuilding(BuildingType::BANK);
    return canGrow(bank) && bank->price() < money();
}

std::string HintMoneyLimit::text() const {
    return bankCanGrow() ? BaseHint::text() : "SID_HINT_EXCEED_MONEY_LIMIT_NO_BANK";
}

// Stricter than `text()`, which ignores the slots: while all are busy, the usual text appears
// without a tutorial.
BaseHint::TutorialClass HintMoneyLimit::tutorialClass() const {
    return bankCanGrow() && habitatView().freeConstructionSlot() ? BaseHint::tutorialClass() : nullptr;
}

// Shares its test with the step that marks the building, so that both agree on what can be
// collected.
bool HintCollectProduction::check() {
    return anyBuilding(habitatView(), CollectBuildingStep::canCollect);
}

bool HintAvailableResearchPoints::check() {
    const ResearchView* view = ResearchManager::instance().ownView();
    const Tech* tech = view ? techToResearch(*view) : nullptr;
    if (tech) {
        TutorialTargets::instance().researchTechId = tech->id();
    }
    return tech != nullptr;
}

bool HintSaveMonyForHangar::check() {
    const HabitatBuilding* hangar = habitatView().getBuilding(BuildingType::STORAGE);
    return freeParallelUpgrades(habitatView()) > 0 && canGrow(hangar) && hangar->price() > money();
}

bool HintBuildSomething::check() {
    return freeParallelUpgrades(habitatView()) > 0 &&
           anyBuilding(habitatView(), [](const HabitatBuilding& building) { return building.price() <= wholeMoney(); });
}

bool HintBuildingReadyIn::check() {
    return habitatView().currentConstructions() > 0;
}

} // namespace quellan::hints
