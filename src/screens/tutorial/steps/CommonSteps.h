#pragma once

#include <string>
#include <vector>

#include "enums/Tutorial.h"
#include "screens/tutorial/TutorialStep.h"

namespace quellan {

// The steps that lead to where a task begins: out of another scene, to a location, or into the fleet's list.

class CloseResearchStep : public TutorialStep {
public:
    explicit CloseResearchStep(int step) : TutorialStep(step, "uiBtClose") {}
    XDisplayObject* target() override;
};

class CloseHabitatStep : public TutorialStep {
public:
    explicit CloseHabitatStep(int step) : TutorialStep(step, "uiBtOpenMap") {}
};

/// Any tutorial's last resort, as its step 0: leads out of the research view, or out of another player's habitat.
class LeaveSceneStep : public TutorialStep {
public:
    explicit LeaveSceneStep(Tutorial tutorial) : TutorialStep(0), mTutorial(tutorial) {}
    std::string text() const override;
    XDisplayObject* target() override;

private:
    Tutorial mTutorial;
};

/// Marks the location's map marker. The text takes the location's name.
class ChooseLocationStep : public TutorialStep {
public:
    ChooseLocationStep(int step, int locationId) : TutorialStep(step, "uiBtSelect"), mLocationId(locationId) {}
    std::vector<Value> textParams() const override;
    XDisplayObject* target() override;

private:
    int mLocationId;
};

/// Offered while the list is closed.
class OpenTransporterListStep : public TutorialStep {
public:
    explicit OpenTransporterListStep(int step) : TutorialStep(step, "uiBtTransporterList") {}
    XDisplayObject* target() override;
};

/// The three steps from any scene to the panel of a location, to which it also moves the map's camera.
void addWayToLocation(BaseTutorial& tutorial, int locationId);

} // namespace quellan
