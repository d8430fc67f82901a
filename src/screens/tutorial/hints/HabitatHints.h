#pragma once

#include <string>

#include "enums/BuildingType.h"
#include "game/tutorial/BaseHint.h"

namespace quellan {

// The hints about the habitat's buildings and about research.

/// Holds while a building is missing, affordable, and could be begun now.
class HintBuildBuilding : public BaseHint {
public:
    HintBuildBuilding(Tutorial id, BuildingType building, int prio, Type type, TutorialClass tutorial);
    bool check() override;

private:
    BuildingType mBuildingType;
};

/// The base of the hints that suggest a building's next level.
class HintUpgradeBuilding : public BaseHint {
public:
    HintUpgradeBuilding(Tutorial id, BuildingType building, int prio, Type type, TutorialClass tutorial);

protected:
    /// The next level is affordable, and could be begun now.
    bool canUpgrade() const;

private:
    BuildingType mBuildingType;
};

class HintBuildYard : public HintBuildBuilding {
public:
    explicit HintBuildYard(int prio);
};

class HintBuildRefinery : public HintBuildBuilding {
public:
    explicit HintBuildRefinery(int prio);
};

class HintUpgradeHangar : public HintUpgradeBuilding {
public:
    explicit HintUpgradeHangar(int prio);
    bool check() override;
};

class HintUpgradeComCenter : public HintUpgradeBuilding {
public:
    explicit HintUpgradeComCenter(int prio);
    bool check() override;
};

class HintUpgradeBank : public HintUpgradeBuilding {
public:
    explicit HintUpgradeBank(int prio);
    bool check() override;
    TutorialClass tutorialClass() const override;
};

/// The bank is full. It leads to the bank's tutorial when that can be played.
class HintMoneyLimit : public BaseHint {
public:
    explicit HintMoneyLimit(int prio);
    bool check() override;
    std::string text() const override;
    TutorialClass tutorialClass() const override;

private:
    static bool bankCanGrow();
};

class HintCollectProduction : public BaseHint {
public:
    explicit HintCollectProduction(int prio);
    bool check() override;
};

class HintChangeProductionIntervall : public BaseHint {
public:
    explicit HintChangeProductionIntervall(int prio);
    bool check() override;
};

/// The points complete a tech, or are piling up. The tech is noted in `TutorialTargets`.
class HintAvailableResearchPoints : public BaseHint {
public:
    explicit HintAvailableResearchPoints(int prio);
    bool check() override;
};

class HintSaveMonyForHangar : public BaseHint {
public:
    explicit HintSaveMonyForHangar(int prio);
    bool check() override;
};

class HintBuildSomething : public BaseHint {
public:
    explicit HintBuildSomething(int prio);
    bool check() override;
};

class HintBuildingReadyIn : public BaseHint {
public:
    explicit HintBuildingReadyIn(int prio);
    bool check() override;
};

} // namespace quellan
