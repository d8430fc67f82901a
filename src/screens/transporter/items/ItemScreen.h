#pragma once

#include "enums/ItemType.h"
#include "game/plugins/IItemReceiver.h"
#include "screens/VeskScreen.h"

namespace quellan {

class Item;
class ItemBlock;

/// The base of the screens that show one plugin slot beside the inventory: equip, take off, or recycle.
class ItemScreen : public VeskScreen {
public:
    /// Redraws the slot.
    void setReceiver(IItemReceiver* receiver);

protected:
    ItemScreen(IItemReceiver* receiver, ItemType type, int targetSlot);

    void setUp() override;
    void onLoadComplete() override;
    IItemReceiver* receiver() const { return mReceiver; }
    void showCurrentItem();

private:
    void onSelected(XEvent& event);
    void showPage();
    void turnPage(int step);
    void takeOff(XButton& button);
    void useSelected();
    void askToDelete();
    void deleteItem(int itemId);

    Weak<IItemReceiver> mReceiver;
    ItemType mType;
    int mTargetSlot;
    Weak<ItemBlock> mGrid;
    const Item* mSelected = nullptr;
};

} // namespace quellan
