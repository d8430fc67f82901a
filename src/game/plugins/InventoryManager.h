#pragma once

#include <map>
#include <memory>
#include <vector>

#include "game/plugins/Item.h"
#include "system/basic/Singleton.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

class TransporterItem;

/// The item catalogue, and the player's inventory of numbered slots. Pointers to items last as long as the manager.
class InventoryManager : public XEventDispatcher, public Singleton<InventoryManager> {
public:
    /// After every `applyData`.
    static constexpr EventType UPDATE = "inventoryManagerUpdateEvent";

    /// The item ids of an inventory record's `slots`, the player's or a transporter's.
    static std::vector<int> readSlots(const Value& inventory);

    /// Takes in the catalogue. The lists and amounts follow with the next `applyData`.
    void initData(const Value& table);
    /// Takes the inventory of a player record; one without it says nothing about it.
    void applyRecord(const Value& player);
    void applyData(const Value& inventory);
    void updateData();
    /// A player record could not be fetched.
    void miss() { mMissed = true; }
    void deleteItem(int slot, IRequestHandler* requestHandler = nullptr);
    void sortItemList();

    /// The server is told slots, not items, and a move can put another item into a slot. So nothing may be used or
    /// recycled while one is under way, or after the inventory could not be fetched.
    bool isCurrent() const;

    /// A transporter or player plugin, or null.
    const Item* getItem(int id) const;
    /// The catalogue's record of an item of any type, resources and packages too; absent when there is none.
    const Value& getEntry(int id) const;
    /// Every plugin, by id.
    const std::map<int, const Item*>& getAllItems() const { return mPlugins; }

    /// The ids of the transporter plugins held, each once, the most precious first.
    const std::vector<int>& itemList() const { return mItemList; }
    const std::vector<int>& playerItemList() const { return mPlayerItemList; }

    /// The first slot that holds the item, or -1.
    int getItemSlot(int id) const;
    /// The same, but it also works before the catalogue is there, and finds an empty slot by the id 0.
    int findSlot(int id) const;
    int getItemAmount(int id) const;
    int numItems() const;

    int numPlayerItems() const { return mNumPlayerItems; }
    bool hasPlayerItems() const { return mNumPlayerItems > 0; }
    bool hasTransporterItems() const { return !mItemList.empty(); }
    /// The inventory holds the item that grants one more transporter.
    bool hasTransporterSlot() const;
    /// The first one in slot order, or null.
    const TransporterItem* randomTransporterItem() const;

private:
    void addEntry(ItemType type, const Value& entry);
    void indexSlots();

    bool mInitialized = false;
    /// Also keeps the items that a later catalogue replaced, since screens may still show them.
    std::vector<std::unique_ptr<const Item>> mOwnedItems;
    std::map<int, const Item*> mPlugins;
    std::map<int, Value> mRecords;

    bool mMissed = false;

    std::vector<int> mSlots;
    /// By item id, the slots that hold it, ascending.
    std::map<int, std::vector<int>> mLookup;
    std::vector<int> mItemList;
    std::vector<int> mPlayerItemList;
    int mNumPlayerItems = 0;
};

} // namespace quellan
