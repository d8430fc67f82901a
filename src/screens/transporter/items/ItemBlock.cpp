/*
 * Fills a grid of 12 places with one page of the player's plugins and reports which one is
 * pressed. Redraws go through `refresh`, which clamps the shared page, cuts that page out of the
 * owned ids and gives each place its id, or 0 past the end. A press stores the id, redraws and
 * then dispatches SELECTED with the button's data; `unselected` takes the same path without data.
 */
#include "screens/transporter/items/ItemBlock.h"

#include <algorithm>
#include <iterator>
#include <string>
#include <vector>

#include "game/plugins/InventoryManager.h"
#include "game/plugins/Item.h"
#include "screens/location/EconomyDisplay.h"
#include "support/Numbered.h"
#include "system/UI/XButton.h"
#include "system/basic/Singleton.h"
#include "system/locale/Loca.h"

namespace quellan {

namespace {

constexpr double FOREIGN_TYPE_ALPHA = 0.5;

struct InventoryPage : BaseObject, Singleton<InventoryPage> {
    int index = 0;
};

} // namespace

ItemBlock::ItemBlock(XLibrary* context, ItemType type) : XContainer(context, templateLayout("tGroup")), mType(type) {}

void ItemBlock::setUp() {
    XContainer::setUp();
    registerXEventListener(InventoryManager::instance(), InventoryManager::UPDATE, &ItemBlock::refresh);
    onClick("uiBtItem", &ItemBlock::onItemPressed);
    refresh();
}

void ItemBlock::showItem(XDisplayObject& display, const Item& item) {
    display.setImage("uiImgBg", item.bg());
    display.setImage("uiImgIcon", item.icon());
    display.setText("uiTxtItemLevel", levelText(item.level()));
}

const std::vector<int>& ItemBlock::ownedItems() const {
    const InventoryManager& inventory = InventoryManager::instance();
    return mType == ItemType::TRANSPORTER ? inventory.itemList() : inventory.playerItemList();
}

int ItemBlock::page() {
    return InventoryPage::instance().index;
}

// 25 plugins on 12 places give 2.08, rounded up to 3 pages. An empty inventory still counts as 1
// page, which keeps the modulo in `changePage` from dividing by zero.
int ItemBlock::maxPage() const {
    return std::max(1, ceilToInt(static_cast<double>(ownedItems().size()) / NUM_SLOTS));
}

// Adding the page count keeps the sum from going negative: of 3 pages, stepping back from page 0
// gives (0 - 1 + 3) % 3 = 2, and stepping on from page 2 gives 6 % 3 = 0.
void ItemBlock::changePage(int step) {
    InventoryPage::instance().index = (page() + step + maxPage()) % maxPage();
    refresh();
}

void ItemBlock::refresh() {
    // The inventory may have shrunk, or a grid with more pages may have set the shared index. With
    // index 2 and 2 pages left it becomes 1.
    InventoryPage::instance().index = std::min(page(), maxPage() - 1);
    const std::vector<int>& items = ownedItems();
    for (int slot = 0; slot < NUM_SLOTS; ++slot) {
        const int position = page() * NUM_SLOTS + slot;
        addPluginEntry(slot, position < std::ssize(items) ? items[position] : 0);
    }
}

// Builds the frame on first use and finds it by name afterwards, so later refreshes only fill it
// anew. Place 4 is column 1 of row 1, hence x = y = 124.
XDisplayObject& ItemBlock::frameOf(int displaySlot) {
    const std::string name = numbered("uiSlot", displaySlot);
    XDisplayObject* frame = getChildByName(name);
    if (!frame) {
        const int row = displaySlot / PER_ROW;
        frame = addElement(*templateLayout("tInventorySlot"));
        frame->setName(name);
        frame->setX(displaySlot % PER_ROW * (WIDTH + MARGIN));
        frame->setY(row * (WIDTH + MARGIN));
    }
    return *frame;
}

void ItemBlock::addPluginEntry(int displaySlot, int itemId) {
    const InventoryManager& inventory = InventoryManager::instance();
    const Item* item = inventory.getItem(itemId);
    XDisplayObject& entry = frameOf(displaySlot).findSafe("uiEntry");
    XDisplayObject& button = entry.findSafe("uiBtItem");
    entry.setVisible(item != nullptr);
    // The data that a press passes on to the listeners of SELECTED; an empty place carries none.
    button.setData(item ? Value{{"item", itemId}, {"slot", inventory.getItemSlot(itemId)}} : Value());
    if (!item) {
        return;
    }
    const int amount = inventory.getItemAmount(itemId);
    showItem(entry, *item);
    // A plugin of another type stays visible but dimmed, and its button is disabled below.
    entry.setAlpha(item->itemType() == mType ? 1 : FOREIGN_TYPE_ALPHA);
    entry.setText("uiTxtItemAmount", "x" + Loca::number(amount));
    entry.setVisible("uiImgItemAmount", amount > 1);
    entry.setVisible("uiImgSelectionRing", itemId == mSelectedItem);
    entry.setEnabled("uiBtItem", item->itemType() == mType);
    button.setTooltip(item->name());
}

void ItemBlock::onItemPressed(XButton& button) {
    // NOLINTNEXTLINE(performance-unnecessary-copy-initialization): `refresh` may give the button other data.
    const Value selection = button.data();
    // Stored before the redraw, which compares it with each id to place the selection ring.
    mSelectedItem = selection["item"].toInt();
    refresh();
    dispatchSimpleXEvent(SELECTED, selection);
}

// Dispatches even if nothing was selected; `ItemScreen` uses that to bring its details into their
// empty state.
void ItemBlock::unselected() {
    mSelectedItem = 0;
    refresh();
    dispatchSimpleXEvent(SELECTED);
}

} // namespace quellan
