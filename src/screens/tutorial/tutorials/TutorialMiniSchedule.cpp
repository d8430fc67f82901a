/*
 * Sets up the quick send of a good from the home colony. One good that can be sent is picked at
 * random in setUp() and stays the same, while its button is searched anew at each call, because
 * the colony's order of goods can change.
 */
#include "screens/tutorial/tutorials/TutorialMiniSchedule.h"

#include <algorithm>
#include <vector>

#include "game/manager/ContainerManager.h"
#include "game/manager/LocationManager.h"
#include "game/profile/ProfileManager.h"
#include "game/utils/GoodUtils.h"
#include "game/world/entities/Colony.h"
#include "game/world/entities/Factory.h"
#include "screens/map/BaseSelector.h"
#include "screens/tutorial/steps/CommonSteps.h"
#include "support/Numbered.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

/// In the colony's order, which changes with its stock.
Location::Goods homeGoods() {
    const Colony* home = Colony::find(ProfileManager::instance().homeColonyId());
    return home ? home->primary() : Location::Goods{};
}

GoodType pickGood() {
    // The shuffle works on this copy, so the colony's own order is untouched.
    Location::Goods goods = homeGoods();
    const auto found = std::ranges::find_if(Utils::shuffleArray(goods), TutorialMiniSchedule::canSend);
    return found == goods.end() ? NO_GOOD : *found;
}

class SelectBestColonyGoodStep : public TutorialStep {
public:
    SelectBestColonyGoodStep(int step, GoodType good) : TutorialStep(step), mGood(good) {}

    std::vector<Value> textParams() const override { return {GoodUtils::getName(mGood)}; }

    XDisplayObject* target() override {
        const Location::Goods goods = homeGoods();
        const auto found = std::ranges::find(goods, mGood);
        if (found == goods.end()) {
            return nullptr;
        }
        // The first two goods get the marker on the left, the others on the right. Index 1 gives
        // button 2 and LEFT, index 2 gives button 3 and RIGHT.
        const auto position = found - goods.begin();
        setSideX(position < 2 ? LEFT : RIGHT);
        return visibleIn(visibleIn(&ui(), "uiColonySelector"), numbered("uiBtGoodIn", position + 1));
    }

private:
    GoodType mGood;
};

/// Any pop-up with two choices has a button of that name, such as the one that sells the transporter.
class BuyLicencesAnswerStep : public TutorialStep {
public:
    explicit BuyLicencesAnswerStep(int step) : TutorialStep(step, "uiBtB", RIGHT) {}
    XDisplayObject* target() override { return visibleIn(visibleIn(&ui(), "uiLicenceQuestion"), targetName()); }
};

} // namespace

bool TutorialMiniSchedule::canSend(GoodType good) {
    // Despite its name the call returns the factory, or null if there is none; a factory at level
    // 0 does not count as working.
    const Factory* producer = LocationManager::isGoodConnected(good);
    return producer && producer->level() > 0 && ContainerManager::instance().getFreeContainer(good) > 0;
}

void TutorialMiniSchedule::setUp() {
    // The selector is reset before the way to the home colony is added.
    BaseSelector::setSingletonScreen(nullptr);
    addWayToLocation(*this, ProfileManager::instance().homeColonyId());
    addStep<SelectBestColonyGoodStep>(4, pickGood());
    addStep(5, "uiBtTransportGood", TutorialStep::RIGHT);
    addStep(6, "uiBtMiniScheduleOk");
    addStep<BuyLicencesAnswerStep>(7);
}

} // namespace quellan
