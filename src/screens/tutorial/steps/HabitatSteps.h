#pragma once

#include <string>
#include <utility>

#include "enums/BuildingType.h"
#include "screens/tutorial/TutorialStep.h"

namespace quellan {

// The steps within the habitat. Those that mark a build site turn the camera to it.

class HabitatBuilding;

/// Marks the invitation to build on the given site, or on another if that one is taken.
class SelectEmptyHotspotStep : public TutorialStep {
public:
    static constexpr int ANY_HOTSPOT = -1;

    explicit SelectEmptyHotspotStep(int step, int hotspotId = ANY_HOTSPOT)
        : TutorialStep(step, "uiBtInfo"), mHotspotId(hotspotId) {}
    XDisplayObject* target() override;

private:
    int mHotspotId;
};

/// Marks an element of a building's mini info, or without a target name the info itself.
class SelectBuildingStep : public TutorialStep {
public:
    SelectBuildingStep(int step, BuildingType type, std::string targetName = {})
        : TutorialStep(step, std::move(targetName)), mType(type) {}
    XDisplayObject* target() override;

private:
    BuildingType mType;
};

/// Marks the first production that can be collected.
class CollectBuildingStep : public TutorialStep {
public:
    explicit CollectBuildingStep(int step) : TutorialStep(step, "uiBtCollect", AUTOMATIC, {0, 30}) {}
    /// It is ready, and no money that a full bank would refuse.
    static bool canCollect(const HabitatBuilding& building);
    XDisplayObject* target() override;
};

/// Marks the upgrade button, on that building's panel only.
class UpgradeBuildingStep : public TutorialStep {
public:
    UpgradeBuildingStep(int step, BuildingType type) : TutorialStep(step, "uiBtBuild", RIGHT), mType(type) {}
    XDisplayObject* target() override;

private:
    BuildingType mType;
};

/// Marks a building's buy button in the choice of buildings.
class SelectNewBuildingStep : public TutorialStep {
public:
    SelectNewBuildingStep(int step, BuildingType type) : TutorialStep(step, "uiBtMoneyBuy"), mType(type) {}
    XDisplayObject* target() override;

private:
    BuildingType mType;
};

} // namespace quellan
