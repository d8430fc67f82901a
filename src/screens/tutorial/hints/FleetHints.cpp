/*
 * Decides from the fleet, the money, the era and the inventory which advice about transporters
 * holds right now. Each `check()` asks the managers afresh, mostly through the helpers at the top,
 * and answers with a plain yes or no. Three checks also leave something behind: the worn
 * transporter's icon, or in `TutorialTargets` the location or transporter concerned. Those values
 * are only as fresh as the last `check()`, so it has to run before they are read.
 */
#include "screens/tutorial/hints/FleetHints.h"

#include <algorithm>
#include <string>
#include <vector>

#include "game/habitat/HabitatBuilding.h"
#include "game/habitat/HabitatView.h"
#include "game/manager/ContainerManager.h"
#include "game/plugins/InventoryManager.h"
#include "game/research/ResearchManager.h"
#include "game/research/ResearchView.h"
#include "game/schedule/ScheduleManager.h"
#include "game/world/entities/Colony.h"
#include "game/world/entities/Factory.h"
#include "screens/tutorial/TutorialTargets.h"
#include "screens/tutorial/hints/HintInputs.h"
#include "screens/tutorial/tutorials/TutorialMiniSchedule.h"
#include "screens/tutorial/tutorials/TutorialSendTransporter.h"
#include "support/GameRules.h"
#include "support/Numbers.h"
#include "system/config/ConfigManager.h"
#include "system/utils/Utils.h"

namespace quellan::hints {

namespace {

/// From this loading wait on, investing in the factory is worth it.
constexpr double LONG_WAIT_SECONDS = 30;
// The limit itself is already too much: at exactly 0.5 the hint stays away.
constexpr double MAX_PROTECTION_TO_INVEST = 0.5;
// Stands in when the shop has no such offer, so that the hint then needs 10,000,000 the first time
// and 50,000,000 later.
constexpr double UNKNOWN_PLUGIN_PRICE = 10'000'000;
/// Once the player knows how, a plugin is suggested only to those who can pay for this many.
constexpr int PLUGINS_TO_AFFORD = 5;
constexpr int MAX_UNUSED_ITEMS = 3;

/// Null until it has been fetched.
const TransporterView* fleet() {
    // Callers have to test the result, as it is null both without a view and while the view is not
    // ready.
    const TransporterView* view = TransporterManager::instance().view();
    return view && view->ready() ? view : nullptr;
}

/// Of the eras from the second to the next; without any, the very first type.
int bestResearchedType() {
    const ResearchView* research = ResearchManager::instance().ownView();
    // Counts down, so the first hit is the highest researched type. Without research data the loop
    // is never entered.
    for (int type = lastTypeOfEra(era() + 1); research && type >= firstTypeOfEra(1); --type) {
        if (research->isTransporterResearched(type)) {
            return type;
        }
    }
    return 1;
}

double pluginPrice() {
    for (const Value& offer : ConfigManager::data("shop").items()) {
        if (offer["item"].toInt() == TutorialBuyPlugin::SHOP_ITEM) {
            return Utils::polynom(era(), offer["eraBasedCosts"][0]["factors"]);
        }
    }
    return UNKNOWN_PLUGIN_PRICE;
}

// Only the first stop counts. Asking for two stops also keeps `front()` off an empty route.
bool loadsAtSlowFactory(const Transporter& transporter) {
    const std::vector<ScheduleEntry>& stops = transporter.stops();
    const Factory* factory = stops.size() > 1 ? Factory::find(stops.front().locationId) : nullptr;
    return factory && factory->dataValid() && factory->isFinished() && factory->waitTime() >= LONG_WAIT_SECONDS;
}

bool drivesChain(const Transporter& transporter) {
    return std::ranges::any_of(transporter.stops(),
                               [](const ScheduleEntry& stop) { return stop.loads() && stop.unloads(); });
}

/// Without the licences, the chain's tutorial would end in a route that the server refuses.
bool canAffordChain() {
    // Adds up what a full load of each good would still cost for the first transporter. With a
    // capacity of 10, 4 containers used and 3 free, 6 are lacking and 3 must be bought. With 8
    // free the difference is -2, which `max` lifts to 0, so that a surplus of one good never pays
    // for the other.
    const Transporter* first = firstTransporter([](const Transporter&) { return true; });
    double costs = 0;
    for (const GoodType good : {GoodType::SALTS, GoodType::FOOD}) {
        const double lacking = first ? first->capacity() - first->getUsedContainersByType(good) : 0;
        const double missing = std::max(0.0, lacking - ContainerManager::instance().getFreeContainer(good));
        costs += missing * ContainerManager::getContainerPrice(good);
    }
    return toInt(costs) <= money();
}

} // namespace

bool HintNoShedule::check() {
    return firstTransporter(&Transporter::parking) != nullptr;
}

// Asked afresh by both `tutorialClass()` and `rewardId()`, so that the reward belongs to the
// tutorial that is played.
bool HintNoShedule::leadsToQuickSend() {
    const Colony* home = Colony::find(profile().homeColonyId());
    // In the midst of editing a route, that is what the player wants to see.
    return !ScheduleManager::instance().active() && timesSolved(Tutorial::MINI_SCHEDULE) < 2 && home &&
           std::ranges::any_of(home->primary(), TutorialMiniSchedule::canSend);
}

BaseHint::TutorialClass HintNoShedule::tutorialClass() const {
    return leadsToQuickSend() ? tutorialOf<TutorialMiniSchedule> : tutorialOf<TutorialSendTransporter>;
}

bool HintFreeSlot::check() {
    if (!fleet()) {
        return false;
    }
    const int owned = fleet()->numNormalTransporter();
    const HabitatBuilding* hangar = habitatView().getBuilding(BuildingType::STORAGE);
    // A beginner is shown the hangar first.
    if (owned == 1 && hangar && hangar->level() == 1 && !hangar->underConstruction()) {
        return false;
    }
    // Types count from 1, hence the `- 1` before the division. Were there 10 types per era, type
    // 20 would give 19 / 10 = 1 and stay in era 1, while 20 / 10 would push it into era 2.
    const int best = bestResearchedType();
    // The first time, any will do.
    const int wanted = neverSolved(id()) ? firstTypeOfEra((best - 1) / TYPES_PER_ERA) : best;
    return owned < TransporterManager::transporterLimit() && money() >= TransporterManager::getCosts(wanted);
}

std::string HintFreeSlot::icon() const {
    return TransporterManager::getTransporterIcon(firstTypeOfEra(era()));
}

bool HintBadCondition::check() {
    const Transporter* worn = TutorialBadCondition::wornTransporter();
    // Without a worn transporter the icon keeps its last value, which does not matter as the hint
    // then does not hold.
    if (worn) {
        mIcon = worn->icon();
    }
    return worn != nullptr;
}

bool HintUnusedItem::check() {
    return InventoryManager::instance().randomTransporterItem() && firstTransporter(&Transporter::hasFreeSlot);
}

bool HintBuyPlugin::check() {
    const int items = InventoryManager::instance().numItems();
    // At a price of 200, the player needs 200 the first time and 1,000 once the tutorial has been
    // solved.
    if (!fleet() || items >= MAX_UNUSED_ITEMS ||
        money() < pluginPrice() * (neverSolved(id()) ? 1 : PLUGINS_TO_AFFORD)) {
        return false;
    }
    // Counts transporters, not slots: one with two free slots counts once. Three such transporters
    // against two items give the hint, two against two do not.
    return std::ranges::count_if(fleet()->transporters(), [](const Ref<Transporter>& transporter) {
               return transporter->hasFreeSlot();
           }) > items;
}

bool HintInvest::check() {
    if (profile().noobFactor() >= MAX_PROTECTION_TO_INVEST || !neverSolved(id()) || !TutorialInvest::canPay()) {
        return false;
    }
    const Transporter* waiting = firstTransporter(loadsAtSlowFactory);
    // The first stop exists, since `loadsAtSlowFactory` passes only routes with at least two.
    if (waiting) {
        TutorialTargets::instance().investLocationId = waiting->stops().front().locationId;
    }
    return waiting != nullptr;
}

bool HintDeliveryChain::check() {
    const Colony* home = Colony::find(profile().homeColonyId());
    return neverSolved(id()) && home && home->isInputGood(GoodType::FOOD) && !firstTransporter(drivesChain) &&
           canAffordChain();
}

bool HintLowLoad::check() {
    const Transporter* found = firstTransporter([](const Transporter& transporter) {
        return transporter.lowLoad() && transporter.upgradeLicenseCost() < money();
    });
    // Written on failure too, so that no transporter of an earlier check remains as the target.
    TutorialTargets::instance().lowLoadTransporterId = found ? found->id() : -1;
    return found != nullptr;
}

bool HintSaveMonyForTransporter::check() {
    return money() < TransporterManager::getCosts(firstTypeOfEra(era())) && fleet() &&
           fleet()->numTransporter() < TransporterManager::transporterLimit();
}

} // namespace quellan::hints
