/*
 * Sets up the tutorials that lead over the map: connecting a location, investing in a factory,
 * opening the help and travelling by mini map and compass. The first three begin with the way to a
 * location and add their own steps from 4 on. The location or colony to visit is picked in
 * setUp(), while the targets are looked up on the current screen.
 */
#include "screens/tutorial/tutorials/MapTutorials.h"

#include <vector>

#include "game/manager/StateManager.h"
#include "game/profile/ProfileManager.h"
#include "game/world/data/TrackManager.h"
#include "game/world/entities/Colony.h"
#include "game/world/entities/EntityManager.h"
#include "screens/map/BaseSelector.h"
#include "screens/tutorial/TutorialTargets.h"
#include "screens/tutorial/steps/CommonSteps.h"
#include "support/Numbers.h"
#include "system/config/ConfigManager.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

// An exclusive limit: the search starts with it as the shortest distance, so a colony at exactly
// 10,000 is not taken.
constexpr double MAX_COLONY_DISTANCE = 10'000;

/// A neighbour of the player's network, or 0.
int pickLocationToConnect() {
    const TrackManager& tracks = TrackManager::instance();
    std::vector<int> candidates = tracks.availableLocations();
    std::erase_if(candidates, [&](int id) { return tracks.isUserLocation(id); });
    // The empty case must come first, because size() - 1 would wrap around at zero. Otherwise the
    // random number is scaled to the last index: with 5 candidates and 0.5 the index is 4 * 0.5 =
    // 2.
    return candidates.empty() ? 0
                              : candidates[roundToInt(static_cast<double>(candidates.size() - 1) * Utils::random())];
}

/// 0 when there is none.
int nearestOtherColony() {
    const Colony* home = Colony::find(ProfileManager::instance().homeColonyId());
    int nearest = 0;
    double shortest = MAX_COLONY_DISTANCE;
    for (const auto& [id, colony] : EntityManager::instance().colonies()) {
        // Without a home colony there is nothing to measure from, so each entry is skipped and the
        // result stays 0.
        if (!home || !colony || colony.get() == home) {
            continue;
        }
        if (const double distance = (colony->pos() - home->pos()).length(); distance < shortest) {
            shortest = distance;
            nearest = id;
        }
    }
    return nearest;
}

class ClickOnColonySelectorHelp : public TutorialStep {
public:
    explicit ClickOnColonySelectorHelp(int step) : TutorialStep(step, "uiBtHelp", LEFT) {}
    XDisplayObject* target() override { return visibleIn(visibleIn(&ui(), "uiColonySelector"), targetName()); }
};

/// Marks a colony's pin on the mini map.
class SelectColony : public TutorialStep {
public:
    SelectColony(int step, int colonyId) : TutorialStep(step), mColonyId(colonyId) {}

    std::vector<Value> textParams() const override { return {EntityManager::instance().getName(mColonyId)}; }

    XDisplayObject* target() override {
        if (const XDisplayObject* map = visibleIn(&ui(), "uiMap")) {
            for (const Ref<XDisplayObject>& pin : map->children()) {
                // A pin is recognised by its data, which has to equal the colony's id.
                if (pin->data() == Value(mColonyId)) {
                    return pin;
                }
            }
        }
        return nullptr;
    }

private:
    int mColonyId;
};

} // namespace

void TutorialConnectRandomLocation::setUp() {
    // The selector is reset before the way to the new location is added.
    BaseSelector::setSingletonScreen(nullptr);
    addWayToLocation(*this, pickLocationToConnect());
    addStep(4, "uiBtConnect");
}

bool TutorialInvest::canPay() {
    // The setting is handed to polynom() with the current phase, so the sum needed can differ
    // between phases. Having exactly that sum is enough.
    const Value& amount = ConfigManager::settings()["factory"]["investAmountPerEra"];
    return ProfileManager::instance().money() >= Utils::polynom(StateManager::instance().phase(), amount);
}

void TutorialInvest::setUp() {
    addWayToLocation(*this, TutorialTargets::instance().investLocationId);
    addStep(4, "uiBtInvest");
    addStep(5, "uiBtFactoryInvest");
}

void TutorialClickHelp::setUp() {
    addWayToLocation(*this, ProfileManager::instance().homeColonyId());
    addStep<ClickOnColonySelectorHelp>(4);
}

void TutorialUseMap::setUp() {
    addStep<StrictTutorialStep>(1, "uiBtMap");
    addStep<SelectColony>(2, nearestOtherColony());
    // The first press may only reset the zoom.
    addStep<StrictTutorialStep>(3, "uiBtCompass");
    addStep<StrictTutorialStep>(4, "uiBtCompass");
}

} // namespace quellan
