/*
 * Connects one plugin slot of a receiver with the inventory grid. A press in the grid arrives as
 * SELECTED and fills the details; the buttons then hand the choice to the receiver or to the
 * inventory. Both ways out pass `checkInventory` first and look the inventory slot up by item id
 * at the last moment. They finish by unselecting in the grid, which comes back through the same
 * event and clears `mSelected`.
 */
#include "screens/transporter/items/ItemScreen.h"

#include <algorithm>
#include <iterator>

#include "game/Notices.h"
#include "game/plugins/InventoryManager.h"
#include "game/plugins/Item.h"
#include "screens/ChatLink.h"
#include "screens/PopUp.h"
#include "screens/Root.h"
#include "screens/transporter/items/ItemBlock.h"
#include "system/UI/XButton.h"
#include "system/locale/Loca.h"

namespace quellan {

namespace {

/// Says so if a slot may hold something else by now, and asks again, since the last refresh may have failed.
bool checkInventory() {
    InventoryManager& inventory = InventoryManager::instance();
    if (!inventory.isCurrent()) {
        Notices::toast("SID_SI_INVENTORY_UPDATING");
        inventory.updateData();
    }
    // Read again after the request, so the caller goes on if the data is current by now.
    return inventory.isCurrent();
}

} // namespace

// The player's own screen stands alone; a transporter's lives within its panel.
ItemScreen::ItemScreen(IItemReceiver* receiver, ItemType type, int targetSlot)
    : VeskScreen({.closeable = type == ItemType::PLAYER, .closeScreens = type == ItemType::PLAYER}),
      mReceiver(receiver),
      mType(type),
      mTargetSlot(targetSlot) {}

void ItemScreen::setUp() {
    VeskScreen::setUp();
    trackPageView();
    onClick("uiBtItem", &ItemScreen::takeOff); // The grid hears its own; this is the item in the slot.
    onClick("uiBtRemove", &ItemScreen::takeOff);
    onClick("uiBtUsePlugin", &ItemScreen::useSelected);
    onClick("uiBtDeletePlugin", &ItemScreen::askToDelete);
    onClick("uiBtArrowPrevious", [this] { turnPage(-1); });
    onClick("uiBtArrowNext", [this] { turnPage(1); });
}

void ItemScreen::onLoadComplete() {
    VeskScreen::onLoadComplete();
    // The grid can be added only now, since its parent comes with the layout.
    mGrid = findSafe("uiInventory").addChild(make<ItemBlock>(this, mType));
    registerXEventListener(mGrid, ItemBlock::SELECTED, &ItemScreen::onSelected);
    registerXEventListener(InventoryManager::instance(), InventoryManager::UPDATE, &ItemScreen::showPage);
    // Dispatches SELECTED without data, so `onSelected` draws the empty details. The listener
    // above must be in place by then.
    mGrid->unselected();
    showPage();
    showCurrentItem();
}

void ItemScreen::setReceiver(IItemReceiver* receiver) {
    mReceiver = receiver;
    showCurrentItem();
}

void ItemScreen::showCurrentItem() {
    // A receiver that is gone, or that has fewer slots than the target needs, is shown like an
    // empty slot. With target 0 and no slots, 0 < 0 fails and no item is looked up.
    const bool hasSlot = mReceiver && mTargetSlot < std::ssize(mReceiver->slots());
    const Item* item = hasSlot ? InventoryManager::instance().getItem(mReceiver->slots()[mTargetSlot]) : nullptr;
    XDisplayObject& block = findSafe("uiCurrentItemBlock");
    block.setVisible("uiCurrentItem", item != nullptr);
    block.setVisible("uiBtRemove", item != nullptr);
    block.setVisible("uiTxtEmptySlot", item == nullptr);
    block.setVisible("uiItemTexts", item != nullptr);
    block.setText("uiTxtItem", item ? item->name() : "SID_NA");
    block.setText("uiTxtBonus", item ? item->bonusText() : "SID_NA");
    block.findSafe("uiTxtItem").setData(item ? chatLink(ChatDataTypes::PLUGIN, item->id()) : Value());
    if (item) {
        ItemBlock::showItem(block, *item);
    }
}

void ItemScreen::onSelected(XEvent& event) {
    // Without data the id reads as 0, which the grid also uses for an empty place, so the
    // selection is cleared and the details are hidden.
    mSelected = InventoryManager::instance().getItem(event.data["item"].toInt());
    setText("uiTxtSelectedPlugin", mSelected ? mSelected->name() : "SID_NA");
    setText("uiSelectedBonusText", mSelected ? mSelected->bonusText() : "SID_NA");
    setVisible("uiTxtNoSelection", mSelected == nullptr);
    setVisible("uiSelectedTexts", mSelected != nullptr);
    setVisible("uiSelectedItem", mSelected != nullptr);
    setVisible("uiBtDeletePlugin", mSelected != nullptr);
    setEnabled("uiBtUsePlugin", mSelected != nullptr);
    if (mSelected) {
        ItemBlock::showItem(findSafe("uiSelectedItem"), *mSelected);
        setText("uiTxtDeletePlugin", Loca::translate("SID_DELETE_PLUGIN", {mSelected->name(), mSelected->sellPrice()}));
    }
}

void ItemScreen::showPage() {
    setVisible("uiNoPlugins", mGrid->empty());
    setVisible("uiSelectionHint", !mGrid->empty());
    const int pages = mGrid->maxPage();
    // The shared page may not be clamped yet, as the grid does that in its own listener for the
    // same update. Index 2 with 2 pages left would read 3 of 2; the minimum makes it 2 of 2.
    setText("uiTxtPage", Loca::translate("SID_PAGE_X_OF_Y", {std::min(ItemBlock::page() + 1, pages), pages}));
}

void ItemScreen::turnPage(int step) {
    mGrid->changePage(step);
    showPage();
}

void ItemScreen::takeOff(XButton& button) {
    // The receiver is held weakly and may be gone by the time of the press.
    if (mReceiver) {
        mReceiver->removeItem(mTargetSlot, &button);
    }
}

// If the inventory is not current, this returns with the selection kept, so the player can press
// again once the update is in.
void ItemScreen::useSelected() {
    if (!checkInventory()) {
        return;
    }
    // Looked up now, since the inventory may have changed under the selection.
    const int slot = mSelected ? InventoryManager::instance().getItemSlot(mSelected->id()) : -1;
    // -1 stands for no selection here, and a negative slot sends nothing.
    if (slot >= 0 && mReceiver) {
        mReceiver->useItem(slot, mTargetSlot);
    }
    // Runs whether or not anything was sent, and resets `mSelected` and the buttons by way of
    // `onSelected`.
    mGrid->unselected();
}

// A plugin of normal rarity is deleted at once; any other needs a confirmation. The callback
// captures the id and not the selection, which may change while the pop-up is open.
void ItemScreen::askToDelete() {
    if (!mSelected) {
        return;
    }
    if (mSelected->rarity() == ItemRarity::NORMAL) {
        deleteItem(mSelected->id());
        return;
    }
    Root::addScreen(PopUp::createOkPopUp(
        "SID_DELETE_PLUGIN_TITLE", Loca::translate("SID_DELETE_PLUGIN_MESSAGE", {mSelected->name()}),
        PopUp::whenConfirmed({this, [this, id = mSelected->id()] { deleteItem(id); }}), mSelected->icon()));
}

// The check belongs here and not in `askToDelete`, because the inventory may go out of date while
// the player is still deciding. If the id has no slot any more, nothing is sent and the selection
// is just cleared.
void ItemScreen::deleteItem(int itemId) {
    if (!checkInventory()) {
        return;
    }
    if (const int slot = InventoryManager::instance().getItemSlot(itemId); slot >= 0) {
        InventoryManager::instance().deleteItem(slot, findButton("uiBtDeletePlugin"));
    }
    mGrid->unselected();
}

} // namespace quellan
