/*
 * Collects the items with a chance above zero once, shuffles them, and lets two buttons page
 * through them in a ring. All showing goes through leaf().
 */
#include "screens/mtx/LAFPreviewPlugin.h"

#include "game/plugins/InventoryManager.h"
#include "system/utils/Utils.h"

namespace quellan {

void LAFPreviewPlugin::setUp() {
    XContainer::setUp();
    for (const auto& [id, item] : InventoryManager::instance().getAllItems()) {
        if (item->chance() > 0) {
            mItems.push_back(item);
        }
    }
    Utils::shuffleArray(mItems);
    onClick("uiBtNext", [this] { leaf(1); });
    onClick("uiBtPrevious", [this] { leaf(-1); });
    // A step of 0 shows the first item without moving on.
    leaf(0);
}

void LAFPreviewPlugin::leaf(int step) {
    const int count = static_cast<int>(mItems.size());
    // Without this return an empty list would lead to a modulo by zero below.
    if (count == 0) {
        return;
    }
    // Adding count keeps the sum from going negative, where % would give a negative index: with 5
    // items, a step back from 0 gives (0 - 1 + 5) % 5 = 4.
    mIndex = (mIndex + step + count) % count;
    const Item& item = *mItems[mIndex];
    setImage("uiImgIconBg", item.bg());
    setImage("uiImgIcon", item.icon());
    setText("uiTxtPluginName", item.name());
    setText("uiTxtPluginStats", item.bonusText());
}

} // namespace quellan
