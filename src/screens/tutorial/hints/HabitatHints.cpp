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
#include "screens/tutorial/hints/HintInputs.h"
#include "screens/tutorial/tutorials/HabitatTutorials.h"
#include "screens/tutorial/tutorials/TutorialResearch.h"
#include "support/Bounds.h"
#include "system/config/ConfigManager.h"

namespace quellan {

using namespace hints;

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
    return building && !building->maxed() && !building->underConstruction();
}

int freeParallelUpgrades(const HabitatView& view) {
    const int withPlus = readCount(ConfigManager::settings()["plusAccount"]["numberOfParallelUpgrades"]);
    return (profile().plusAccout() ? withPlus : 1) - view.currentConstructions();
}

bool isOpen(const Tech& tech) {
    return tech.phase() == era() && tech.researchable() && !tech.researched();
}

/// The open tech that follows the one last researched, or null.
const Tech* nextTech(const ResearchView& view) {
    for (const Ref<Tech>& tech : view.techs()) {
        if (tech->id() > view.lastTechId() && !tech->previous().empty() && isOpen(*tech)) {
            return tech;
        }
    }
    return nullptr;
}

/// Where the player's points should go now, or null.
const Tech* techToResearch(const ResearchView& view) {
    const double points = std::trunc(profile().research());
    const bool nearLimit = points >= NEAR_RESEARCH_LIMIT * BonusManager::instance().researchLimit();
    if (const Tech* last = view.getTech(view.lastTechId()); last && isOpen(*last) && nearLimit) {
        return last;
    }
    const Tech* next = nextTech(view);
    return next && (nearLimit || next->invested() + points >= next->needed()) ? next : nullptr;
}

} // namespace

HintBuildBuilding::HintBuildBuilding(Tutorial id, BuildingType building, int prio, Type type, TutorialClass tutorial)
    : BaseHint(id, prio, type, tutorial, "icon_white_upgrade_shadow"), mBuildingType(building) {}

bool HintBuildBuilding::check() {
    const HabitatBuilding* building = habitatView().getBuilding(mBuildingType);
    const bool missing = !building || (building->level() == 0 && !building->underConstruction());
    return missing && wholeMoney() >= HabitatManager::getPrice(mBuildingType) && habitatView().freeConstructionSlot();
}

HintUpgradeBuilding::HintUpgradeBuilding(Tutorial id, BuildingType building, int prio, Type type,
                                         TutorialClass tutorial)
    : BaseHint(id, prio, type, tutorial, "icon_white_upgrade_shadow"), mBuildingType(building) {}

bool HintUpgradeBuilding::canUpgrade() const {
    const HabitatBuilding* building = habitatView().getBuilding(mBuildingType);
    return canGrow(building) && building->price() <= wholeMoney() && habitatView().freeConstructionSlot();
}

HintBuildYard::HintBuildYard(int prio)
    : HintBuildBuilding(Tutorial::BUILD_YARD, BuildingType::CONSTRUCTIONYARD, prio, HINT_NORMAL,
                        tutorialOf<TutorialBuildYard>) {}

HintBuildRefinery::HintBuildRefinery(int prio)
    : HintBuildBuilding(Tutorial::BUILD_REFINERY, BuildingType::REFINERY, prio, HINT_NORMAL,
                        tutorialOf<TutorialBuildRefinery>) {}

HintUpgradeHangar::HintUpgradeHangar(int prio)
    : HintUpgradeBuilding(Tutorial::UPGRADE_HANGAR, BuildingType::STORAGE, prio, HINT_ESSENTIAL,
                          tutorialOf<TutorialUpgradeHangar>) {}

bool HintUpgradeHangar::check() {
    return canUpgrade();
}

HintUpgradeComCenter::HintUpgradeComCenter(int prio)
    : HintUpgradeBuilding(Tutorial::UPGRADE_COM_CENTER, BuildingType::COM, prio, HINT_ESSENTIAL,
                          tutorialOf<TutorialUpgradeComCenter>) {}

bool HintUpgradeComCenter::check() {
    return neverSolved(id()) && canUpgrade();
}

HintUpgradeBank::HintUpgradeBank(int prio)
    : HintUpgradeBuilding(Tutorial::UPGRADE_BANK, BuildingType::BANK, prio, HINT_ESSENTIAL,
                          tutorialOf<TutorialUpgradeBank>) {}

bool HintUpgradeBank::check() {
    return neverSolved(id()) && canUpgrade();
}

BaseHint::TutorialClass HintUpgradeBank::tutorialClass() const {
    return canUpgrade() ? BaseHint::tutorialClass() : nullptr;
}

HintMoneyLimit::HintMoneyLimit(int prio)
    : BaseHint(Tutorial::EXCEED_MONEY_LIMIT, prio, HINT_ESSENTIAL, tutorialOf<TutorialUpgradeBank>, "nice_money") {}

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

BaseHint::TutorialClass HintMoneyLimit::tutorialClass() const {
    return bankCanGrow() && habitatView().freeConstructionSlot() ? BaseHint::tutorialClass() : nullptr;
}

HintCollectProduction::HintCollectProduction(int prio)
    : BaseHint(Tutorial::COLLECT_PRODUCTION, prio, HINT_ESSENTIAL, tutorialOf<TutorialCollectProduction>,
               "bt_round_grab") {}

bool HintCollectProduction::check() {
    return anyBuilding(habitatView(), [](const HabitatBuilding& building) {
        return building.producer() && building.readyForCollect();
    });
}

HintChangeProductionIntervall::HintChangeProductionIntervall(int prio)
    : BaseHint(Tutorial::CHANGE_PRODUCTION_INTERVALL, prio, HINT_NORMAL, tutorialOf<TutorialChangeProductionIntervall>,
               "bt_round_clock") {}

bool HintChangeProductionIntervall::check() {
    return neverSolved(id());
}

HintAvailableResearchPoints::HintAvailableResearchPoints(int prio)
    : BaseHint(Tutorial::AVAILABLE_RESEARCH_POINTS, prio, HINT_ESSENTIAL, tutorialOf<TutorialResearch>,
               "nice_research") {}

bool HintAvailableResearchPoints::check() {
    const ResearchView* view = ResearchManager::instance().ownView();
    const Tech* tech = view ? techToResearch(*view) : nullptr;
    if (tech) {
        TutorialTargets::instance().researchTechId = tech->id();
    }
    return tech != nullptr;
}

HintSaveMonyForHangar::HintSaveMonyForHangar(int prio)
    : BaseHint(Tutorial::SAVE_MONEY_FOR_HANGAR, prio, HINT_LOW, nullptr, "nice_money") {}

bool HintSaveMonyForHangar::check() {
    const HabitatBuilding* hangar = habitatView().getBuilding(BuildingType::STORAGE);
    return freeParallelUpgrades(habitatView()) > 0 && canGrow(hangar) && hangar->price() > money();
}

HintBuildSomething::HintBuildSomething(int prio)
    : BaseHint(Tutorial::BUILD_SOMETHING, prio, HINT_LOW, nullptr, "icon_white_upgrade_shadow") {}

bool HintBuildSomething::check() {
    return freeParallelUpgrades(habitatView()) > 0 &&
           anyBuilding(habitatView(), [](const HabitatBuilding& building) { return building.price() <= wholeMoney(); });
}

HintBuildingReadyIn::HintBuildingReadyIn(int prio)
    : BaseHint(Tutorial::BUILDING_READY_IN, prio, HINT_LOW, nullptr, "icon_white_upgrade_shadow") {}

bool HintBuildingReadyIn::check() {
    return habitatView().currentConstructions() > 0;
}

} // namespace quellan
