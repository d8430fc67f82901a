/*
 * Declares the habitat's hints, most of which only hand their id, priority, type, tutorial and
 * icon to `BaseHint` and answer `check()`. Two bases carry a building type: one has the complete
 * check for a missing building, the other offers `canUpgrade()` and leaves the check to its
 * subclasses. A hint given a null tutorial is advice only. Where a tutorial can become unplayable,
 * `tutorialClass()` is overridden to return null for that time.
 */
#pragma once

#include <string>

#include "enums/BuildingType.h"
#include "screens/tutorial/hints/HintInputs.h"
#include "screens/tutorial/tutorials/HabitatTutorials.h"
#include "screens/tutorial/tutorials/TutorialResearch.h"

namespace quellan::hints {

// The hints about the habitat's buildings and about research.

/// Holds while a building is missing, affordable, and could be begun now.
class HintBuildBuilding : public BaseHint {
public:
    HintBuildBuilding(Tutorial id, BuildingType building, int prio, Type type, TutorialClass tutorial)
        : BaseHint(id, prio, type, tutorial, "icon_white_upgrade_shadow"), mBuildingType(building) {}

    // A building at level 0 that is not under construction counts as missing too, so the hint ends
    // as soon as construction begins.
    bool check() override;

private:
    BuildingType mBuildingType;
};

/// The base of the hints that suggest a building's next level.
class HintUpgradeBuilding : public BaseHint {
public:
    // Subclasses have to supply their own `check()`, because they differ in whether the advice
    // returns after the tutorial has been solved.
    HintUpgradeBuilding(Tutorial id, BuildingType building, int prio, Type type, TutorialClass tutorial)
        : BaseHint(id, prio, type, tutorial, "icon_white_upgrade_shadow"), mBuildingType(building) {}

protected:
    /// The next level is affordable, and could be begun now.
    bool canUpgrade() const;

private:
    BuildingType mBuildingType;
};

// Needs no check of its own: the building type passed here is all that the inherited one depends
// on.
class HintBuildYard : public HintBuildBuilding {
public:
    explicit HintBuildYard(int prio)
        : HintBuildBuilding(Tutorial::BUILD_YARD, BuildingType::CONSTRUCTIONYARD, prio, HINT_NORMAL,
                            tutorialOf<TutorialBuildYard>) {}
};

class HintBuildRefinery : public HintBuildBuilding {
public:
    explicit HintBuildRefinery(int prio)
        : HintBuildBuilding(Tutorial::BUILD_REFINERY, BuildingType::REFINERY, prio, HINT_NORMAL,
                            tutorialOf<TutorialBuildRefinery>) {}
};

// Comes back for each further level, since it does not ask whether the tutorial has been solved.
class HintUpgradeHangar : public HintUpgradeBuilding {
public:
    explicit HintUpgradeHangar(int prio)
        : HintUpgradeBuilding(Tutorial::UPGRADE_HANGAR, BuildingType::STORAGE, prio, HINT_ESSENTIAL,
                              tutorialOf<TutorialUpgradeHangar>) {}

    bool check() override { return canUpgrade(); }
};

// Appears until its tutorial has been solved once, and later levels are left to the player.
class HintUpgradeComCenter : public HintUpgradeBuilding {
public:
    explicit HintUpgradeComCenter(int prio)
        : HintUpgradeBuilding(Tutorial::UPGRADE_COM_CENTER, BuildingType::COM, prio, HINT_ESSENTIAL,
                              tutorialOf<TutorialUpgradeComCenter>) {}

    bool check() override { return neverSolved(id()) && canUpgrade(); }
};

class HintUpgradeBank : public HintUpgradeBuilding {
public:
    explicit HintUpgradeBank(int prio)
        : HintUpgradeBuilding(Tutorial::UPGRADE_BANK, BuildingType::BANK, prio, HINT_ESSENTIAL,
                              tutorialOf<TutorialUpgradeBank>) {}

    bool check() override { return neverSolved(id()) && canUpgrade(); }
    // Null once the upgrade is no longer possible, for instance because the money has been spent
    // since the check.
    TutorialClass tutorialClass() const override;
};

/// The bank is full. It leads to the bank's tutorial when that can be played.
class HintMoneyLimit : public BaseHint {
public:
    explicit HintMoneyLimit(int prio)
        : BaseHint(Tutorial::EXCEED_MONEY_LIMIT, prio, HINT_ESSENTIAL, tutorialOf<TutorialUpgradeBank>, "nice_money") {}

    // Looks at the money alone. Whether the bank can help changes only the text and the tutorial,
    // so the warning appears even with a bank at its highest level.
    bool check() override;
    std::string text() const override;
    TutorialClass tutorialClass() const override;

private:
    // Leaves out the construction slots, which only `tutorialClass()` asks for.
    static bool bankCanGrow();
};

class HintCollectProduction : public BaseHint {
public:
    explicit HintCollectProduction(int prio)
        : BaseHint(Tutorial::COLLECT_PRODUCTION, prio, HINT_ESSENTIAL, tutorialOf<TutorialCollectProduction>,
                   "bt_round_grab") {}

    bool check() override;
};

// Depends on nothing but its own tutorial: it holds from the start and ends for good with the
// first solution.
class HintChangeProductionIntervall : public BaseHint {
public:
    explicit HintChangeProductionIntervall(int prio)
        : BaseHint(Tutorial::CHANGE_PRODUCTION_INTERVALL, prio, HINT_NORMAL,
                   tutorialOf<TutorialChangeProductionIntervall>, "bt_round_clock") {}

    bool check() override { return neverSolved(id()); }
};

/// The points complete a tech, or are piling up. The tech is noted in `TutorialTargets`.
class HintAvailableResearchPoints : public BaseHint {
public:
    explicit HintAvailableResearchPoints(int prio)
        : BaseHint(Tutorial::AVAILABLE_RESEARCH_POINTS, prio, HINT_ESSENTIAL, tutorialOf<TutorialResearch>,
                   "nice_research") {}

    bool check() override;
};

// The counterpart of `HintUpgradeHangar`: the hangar could grow, but its price is still above the
// player's money.
class HintSaveMonyForHangar : public BaseHint {
public:
    explicit HintSaveMonyForHangar(int prio)
        : BaseHint(Tutorial::SAVE_MONEY_FOR_HANGAR, prio, HINT_LOW, nullptr, "nice_money") {}

    bool check() override;
};

// Asks for a free parallel upgrade and for any building whose price the whole money covers.
class HintBuildSomething : public BaseHint {
public:
    explicit HintBuildSomething(int prio)
        : BaseHint(Tutorial::BUILD_SOMETHING, prio, HINT_LOW, nullptr, "icon_white_upgrade_shadow") {}

    bool check() override;
};

class HintBuildingReadyIn : public BaseHint {
public:
    explicit HintBuildingReadyIn(int prio)
        : BaseHint(Tutorial::BUILDING_READY_IN, prio, HINT_LOW, nullptr, "icon_white_upgrade_shadow") {}

    bool check() override;
};

} // namespace quellan::hints
