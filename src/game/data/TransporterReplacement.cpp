#include "game/data/TransporterReplacement.h"

#include <algorithm>
#include <cstddef>
#include <utility>

#include "game/manager/TransporterManager.h"
#include "game/plugins/InventoryManager.h"
#include "game/world/data/TrackManager.h"
#include "game/world/entities/Colony.h"
#include "game/world/entities/Factory.h"
#include "game/world/entities/Transporter.h"
#include "system/astar/AStar.h"
#include "system/network/CopyKeeper.h"
#include "system/network/NetRequest.h"

namespace quellan {

namespace {

/// Counted in tracks. Of two colonies that are equally near, the one that was connected first wins.
int nearestColony(Factory& factory, int fallback) {
    int nearest = fallback;
    std::size_t shortest = SIZE_MAX;
    for (const int id : TrackManager::instance().getUserLocations()) {
        Colony* colony = Colony::find(id);
        if (!colony) {
            continue;
        }
        const AStar::Path way =
            AStar::instance().search(factory.astarNode(), colony->astarNode(), TrackManager::OWN_TRACKS);
        if (!way.empty() && way.size() < shortest) {
            shortest = way.size();
            nearest = id;
        }
    }
    return nearest;
}

} // namespace

void TransporterReplacement::start(Transporter& old, int newType, int colonyId) {
    if (mRunning || !old.valid()) {
        return;
    }
    mRunning = true;
    mType = newType;
    mLegacy = {.customName = old.hasCustomName() ? old.name() : std::string(),
               .boost = old.boost(),
               .itemId = old.slots().front(),
               .stops = ScheduleEntry::writeWorkingStops(old.stops())};
    Factory* firstStop = Factory::find(mLegacy.stops[0]["locationId"].toInt());
    mColonyId = firstStop ? nearestColony(*firstStop, colonyId) : colonyId;

    // A transporter that goes in another way takes the open sale along, which then never answers.
    const auto giveUp = [this, seller = Weak<Transporter>(&old)] {
        releaseXEventListeners(seller);
        finish();
    };
    const auto goOn = [this, seller = Weak<Transporter>(&old)] {
        releaseXEventListeners(seller);
        // As no button's request, since it must not be taken for the purchase of another of that type.
        const auto purchase =
            TransporterManager::instance().buy(mType, mColonyId, nullptr, {this, &TransporterReplacement::onBought});
        registerXEventListener(purchase, NetRequest::RESPONSE_EVENT, &TransporterReplacement::finish);
    };
    registerXEventListener(old, WorldEntity::REMOVED, giveUp);
    old.sell({this, goOn}, {this, giveUp});
}

void TransporterReplacement::finish() {
    mRunning = false;
    dispatchSimpleXEvent(FINISHED_EVENT, std::exchange(mHasBought, false));
}

void TransporterReplacement::onBought(Transporter& bought) {
    mHasBought = true;
    if (!mLegacy.customName.empty()) {
        bought.rename(mLegacy.customName);
    }
    if (mLegacy.boost) {
        bought.toggleBoost();
    }
    const auto depart = [&bought, stops = mLegacy.stops] {
        bought.sendSchedule(stops);
        bought.openSelector();
    };
    // The plugin goes first, since it may change how many licences the route takes. Should it fail, the route remains.
    const auto equip = [&bought, depart, itemId = mLegacy.itemId] {
        const InventoryManager& inventory = InventoryManager::instance();
        const int slot = itemId > 0 && inventory.isCurrent() ? inventory.findSlot(itemId) : -1;
        if (slot >= 0) {
            bought.useItem(slot);
        }
        CopyKeeper::instance().whenSettled(Copies::STOCK, {&bought, depart});
    };
    CopyKeeper::instance().whenSettled(Copies::STOCK, {&bought, equip});
}

} // namespace quellan
