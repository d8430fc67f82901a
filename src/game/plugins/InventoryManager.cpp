#include "game/plugins/InventoryManager.h"

#include <algorithm>
#include <functional>
#include <iterator>
#include <tuple>

#include "game/Notices.h"
#include "game/plugins/PlayerItem.h"
#include "game/plugins/TransporterItem.h"
#include "system/network/CopyKeeper.h"
#include "system/network/NetRequest.h"

namespace quellan {
namespace {

constexpr int TRANSPORTER_SLOT_ITEM = 1000;

} // namespace

std::vector<int> InventoryManager::readSlots(const Value& inventory) {
    std::vector<int> ids;
    for (const Value& slot : inventory["slots"].items()) {
        ids.push_back(slot["item"].toInt());
    }
    return ids;
}

void InventoryManager::initData(const Value& table) {
    mInitialized = true;
    for (const Value& group : table.values()) {
        for (const Value& entry : group["items"].items()) {
            addEntry(ItemType{group["itemType"].toInt()}, entry);
        }
    }
}

void InventoryManager::addEntry(ItemType type, const Value& entry) {
    if (enumName(type).empty()) {
        return;
    }
    const int id = entry["item"]["id"].toInt();
    mRecords[id] = entry["item"];
    mRecords[id].set("itemType", type);
    if (type == ItemType::TRANSPORTER) {
        mPlugins[id] = mOwnedItems.emplace_back(std::make_unique<TransporterItem>(entry)).get();
    } else if (type == ItemType::PLAYER) {
        mPlugins[id] = mOwnedItems.emplace_back(std::make_unique<PlayerItem>(entry)).get();
    }
}

void InventoryManager::applyData(const Value& inventory) {
    mMissed = false;
    mSlots = readSlots(inventory);
    if (mInitialized) {
        indexSlots();
        sortItemList();
    }
    dispatchSimpleXEvent(UPDATE);
}

void InventoryManager::indexSlots() {
    mLookup.clear();
    for (int slot = 0; slot < std::ssize(mSlots); ++slot) {
        if (mSlots[slot] > 0) {
            mLookup[mSlots[slot]].push_back(slot);
        }
    }

    mItemList.clear();
    mPlayerItemList.clear();
    mNumPlayerItems = 0;
    for (const auto& [id, slots] : mLookup) {
        const Item* item = getItem(id);
        if (item && item->itemType() == ItemType::PLAYER) {
            mPlayerItemList.push_back(id);
            mNumPlayerItems += static_cast<int>(slots.size());
        } else if (item) {
            mItemList.push_back(id);
        }
    }
}

void InventoryManager::sortItemList() {
    const auto worth = [this](int id) {
        const Item& item = *mPlugins.at(id);
        return std::tuple(item.rarity(), item.level(), item.sellPrice(), id);
    };
    std::ranges::sort(mItemList, std::greater(), worth);
    std::ranges::sort(mPlayerItemList, std::greater(), worth);
}

void InventoryManager::updateData() {
    call(
        "player", {}, [this](NetRequest& request) { applyRecord(request.data()); }, &InventoryManager::miss);
}

void InventoryManager::deleteItem(int slot, IRequestHandler* requestHandler) {
    const auto onDestroyed = [this](NetRequest& request) { applyRecord(request.data()); };
    call("player/item/destroy", {{"fromSlot", slot}}, onDestroyed, Notices::failureToast(), {}, requestHandler);
}

void InventoryManager::applyRecord(const Value& player) {
    if (const Value& inventory = player["inventory"]; inventory.isObject()) {
        applyData(inventory);
    }
}

bool InventoryManager::isCurrent() const {
    return !mMissed && CopyKeeper::instance().settled(Copies::PLUGINS);
}

const Item* InventoryManager::getItem(int id) const {
    const auto found = mPlugins.find(id);
    return found == mPlugins.end() ? nullptr : found->second;
}

const Value& InventoryManager::getEntry(int id) const {
    static const Value NONE;
    const auto found = mRecords.find(id);
    return found == mRecords.end() ? NONE : found->second;
}

int InventoryManager::getItemSlot(int id) const {
    const auto found = mLookup.find(id);
    return found == mLookup.end() ? -1 : found->second.front();
}

int InventoryManager::findSlot(int id) const {
    const auto found = std::ranges::find(mSlots, id);
    return found == mSlots.end() ? -1 : static_cast<int>(found - mSlots.begin());
}

int InventoryManager::getItemAmount(int id) const {
    const auto found = mLookup.find(id);
    return found == mLookup.end() ? 0 : static_cast<int>(found->second.size());
}

int InventoryManager::numItems() const {
    return static_cast<int>(std::ssize(mSlots) - std::ranges::count(mSlots, 0));
}

bool InventoryManager::hasTransporterSlot() const {
    return findSlot(TRANSPORTER_SLOT_ITEM) >= 0;
}

const TransporterItem* InventoryManager::randomTransporterItem() const {
    for (const int id : mSlots) {
        if (const auto* item = dynamic_cast<const TransporterItem*>(getItem(id))) {
            return item;
        }
    }
    return nullptr;
}

} // namespace quellan
